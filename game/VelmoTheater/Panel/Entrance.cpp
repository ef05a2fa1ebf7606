#include "game/VelmoTheater/Panel/Entrance.h"
#include "engine/core/Describe.h"
#include "engine/screen/Graphic.h"
#include "game/audio/QuenorSpecificAudio.h"
#include <algorithm>
#include <cmath>

DESCRIBE(Entrance, MEMBER(at), MEMBER(seconds), MEMBER(ease), MEMBER(from), MEMBER(arc), MEMBER(scale), MEMBER(turn), MEMBER(times),
    MEMBER(wobbles), MEMBER(shakes), MEMBER(fadeOutSeconds))

namespace {
constexpr float settleSeconds = 0.9f;          // duration of wobbling and shaking, in seconds
}

void Entrance::Enabled() { Play(); }

void Entrance::Play() {
    auto& self = transform();
    if (!mHasEndState) {
        mEndPosition = self.position();
        mEndScale = self.scale();
        mEndRotation = self.rotation();
        mHasEndState = true;
    }
    mIsAtRest = false;
    Show(mTime = 0);
}

void Entrance::SkipToEnd() {
    if (!mHasEndState) Play();
    Show(mTime = at + seconds + settleSeconds + fadeOutSeconds);
}

void Entrance::LateStep(float passed) {
    if (mIsAtRest) return;
    bool isStarting = mTime <= at && mTime + passed > at;
    Show(mTime += passed);
    if (auto sound = isStarting ? object().get<Sound>() : nullptr) PlayTake(*sound);
}

void Entrance::Show(float time) {
    float part = seconds > 0 ? std::clamp((time - at) / seconds, 0.f, 1.f) : float(time >= at);
    float way = part * float(2 * std::max(times, 1) - 1), turns = std::min(std::floor(way), float(2 * std::max(times, 1) - 2));
    part = std::fmod(turns, 2.f) == 0 ? way - turns : 1 - (way - turns);
    float progress = eased(ease, part), remaining = 1 - progress;
    float after = std::clamp((time - at - seconds) / settleSeconds, 0.f, 1.f);
    float settledFor = time - at - seconds - settleSeconds;    // seconds since the end of wobbling and shaking
    mIsAtRest = after >= 1 && settledFor >= fadeOutSeconds;
    if (fadeOutSeconds > 0) {
        auto group = object().get<CanvasGroup>();
        if (!group) group = object().add<CanvasGroup>();
        group->alpha = 1 - std::clamp(settledFor / fadeOutSeconds, 0.f, 1.f);
    }
    float swing = time < at + seconds || mIsAtRest ? 0 : std::cos(after * 22) * (1 - after) * (1 - after);
    auto& self = transform();
    self.setPosition(mEndPosition + Vector3(from * remaining + Vector2{0, arc * 4 * part * (1 - part)}));
    float size = scale + (1 - scale) * progress, squash = wobbles * swing;
    self.setScale({mEndScale.x * size * (1 + squash), mEndScale.y * size * (1 - squash), mEndScale.z});
    self.setRotation(mEndRotation * Quaternion::euler({0, 0, turn * remaining + shakes * swing}));
}
