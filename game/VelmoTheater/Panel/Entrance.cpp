#include "game/VelmoTheater/Panel/Entrance.h"
#include "engine/core/Describe.h"
#include "engine/screen/Graphic.h"
#include "game/audio/QuenorSpecificAudio.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Entrance, MEMBER(at), MEMBER(seconds), MEMBER(ease), MEMBER(from), MEMBER(arc), MEMBER(scale), MEMBER(turn), MEMBER(wobbles),
    MEMBER(shakes), MEMBER(leaves))

namespace {
constexpr float settles = 0.9f;                // seconds that wobbling and shaking last
}

void Entrance::Enabled() { Play(); }

void Entrance::Play() {
    auto& place = transform();
    if (!mIsKnown) {
        mPlace = place.position();
        mScale = place.scale();
        mTurn = place.rotation();
        mIsKnown = true;
    }
    mIsAtRest = false;
    Show(mTime = 0);
}

void Entrance::Rest() {
    if (!mIsKnown) Play();
    Show(mTime = at + seconds + settles + leaves);
}

void Entrance::LateStep(float passed) {
    if (mIsAtRest) return;
    bool isHeard = mTime <= at && mTime + passed > at;
    Show(mTime += passed);
    if (auto sound = isHeard ? object().get<Sound>() : nullptr) PlayTake(*sound);
}

void Entrance::Show(float time) {
    float part = seconds > 0 ? std::clamp((time - at) / seconds, 0.f, 1.f) : float(time >= at), come = eased(ease, part), away = 1 - come;
    float after = std::clamp((time - at - seconds) / settles, 0.f, 1.f);
    float still = time - at - seconds - settles;               // for how long it has been
    mIsAtRest = after >= 1 && still >= leaves;
    if (leaves > 0) {
        auto fading = object().get<CanvasGroup>();
        if (!fading) fading = object().add<CanvasGroup>();
        fading->alpha = 1 - std::clamp(still / leaves, 0.f, 1.f);
    }
    float swing = part < 1 || mIsAtRest ? 0 : std::cos(after * 22) * (1 - after) * (1 - after);
    auto& place = transform();
    place.setPosition(mPlace + Vector3(from * away + Vector2{0, arc * 4 * part * (1 - part)}));
    float size = scale + (1 - scale) * come, squash = wobbles * swing;
    place.setScale({mScale.x * size * (1 + squash), mScale.y * size * (1 - squash), mScale.z});
    place.setRotation(mTurn * Quaternion::euler({0, 0, turn * away + shakes * swing}));
}
