#include "game/ui/DissolveBehaviourScript.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Image.h"
#include "engine/screen/Material.h"
#include <cmath>

DESCRIBE(DissolveBehaviourScript, MEMBER(DissolvePower_), MEMBER(PingPongTimeMultiplier_), MEMBER(CanPingPong_), MEMBER(CanDissolveOnce_),
    MEMBER(DissolveOnceTimeMultiplier_), MEMBER(DissolveOnceDelay_))

namespace {

// Returns a value that rises from 0 to `top`, falls back to 0, and so on.
float PingPong(double time, double top) {
    if (top <= 0) return 0;
    return float(top - std::abs(std::fmod(time, 2 * top) - top));
}

}

void DissolveBehaviourScript::Started() { mRend = object().get<Image>(); }

void DissolveBehaviourScript::SetAmount(float amount) {
    if (mRend && mRend->material) mRend->material->set("_Amount", amount);
}

void DissolveBehaviourScript::Step(float seconds) {
    if (CanPingPong_) SetAmount(PingPong(clock().now() * PingPongTimeMultiplier_, DissolvePower_));
    if (CanDissolveOnce_) {
        CanDissolveOnce_ = false;
        start(DissolveOnce());
    }
    if (!mRunning) return;
    if (mTime >= 1) {
        mTime = 1;
        mRunning = false;
    }
    mTime += seconds * DissolveOnceTimeMultiplier_;
    SetAmount(mTime);
}

Routine DissolveBehaviourScript::DissolveOnce() {
    co_await seconds(DissolveOnceDelay_);
    mTime = 0;
    mRunning = true;
}
