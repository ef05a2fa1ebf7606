#include "game/frontend/story/LogoAnimation.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Tween.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include <algorithm>
#include <cmath>

DESCRIBE(FrontEndLandingWorldSpaceCharactor)
DESCRIBE(LogoAnimation, MEMBER(AnimatedCharactors_))

using enum CharactorAnimationState;

// ---- one of the paper heroes

void FrontEndLandingWorldSpaceCharactor::ResetMe() {
    auto puppet = object().findBelow<Puppet>(Find::All);
    if (!std::exchange(mHasScenePose, true)) {
        mPosition = transform().position();
        mPose = puppet->pose;
        mIsMirrored = puppet->isMirrored;
    }
    stopTweens(&object());
    CurrentState = Off;
    object().setActive(false);
}

void FrontEndLandingWorldSpaceCharactor::Run(bool isEntering, float delay, std::function<void()> then) {
    constexpr float offscreenDistance = 1500, seconds = 0.5f;
    Vector3 outside = mPosition;
    outside.x = std::copysign(offscreenDistance, mPosition.x);
    auto puppet = object().findBelow<Puppet>(Find::All);
    bool isFromLeft = mPosition.x < 0;
    auto from = isEntering ? outside : transform().position(), to = isEntering ? mPosition : outside;
    transform().setPosition(from);
    object().setActive(true);                  // also enables MirrorLook, which sets the pose: so change the pose afterwards
    puppet->pose = "Run";
    puppet->isMirrored = isFromLeft != isEntering;
    Ref<Object> self = &object();
    tween(self, from, to, {.seconds = seconds, .delay = delay, .ease = isEntering ? Ease::OutQuad : Ease::InQuad},
        [self](const Vector3& at) { self->transform.setPosition(at); }, std::move(then));
}

void FrontEndLandingWorldSpaceCharactor::Enter(float delay) {
    CurrentState = AnimateIn;
    Run(true, delay, [this] {
        auto puppet = object().findBelow<Puppet>(Find::All);
        puppet->pose = mPose;
        puppet->isMirrored = mIsMirrored;
        CurrentState = idle;
    });
}

void FrontEndLandingWorldSpaceCharactor::Leave() {
    stopTweens(&object());
    CurrentState = AnimateOut;
    Run(false, 0, [this] { OnFinishedAnimation(); });
}

void FrontEndLandingWorldSpaceCharactor::OnFinishedAnimation() {
    CurrentState = Finished;
    if (mHandler) mHandler->OnFinishAnimateOut();
}

// ---- the group of all paper heroes

void LogoAnimation::ResetMe() {
    ReportScreen("QuenorTaldrin_StartScreen", ScreenClass::Startup);
    mOnFinishAnimateOutAction = {};
    mStartMethod = false;
    for (auto& each : AnimatedCharactors_) {
        each->InjectHandlerDependancy(this);
        each->ResetMe();
    }
}

void LogoAnimation::Step(float) {
    if (!mStartMethod || LoadingScreen::IsCovering()) return;
    mStartMethod = false;
    float delay = 1;                           // seconds until the first hero appears
    for (auto& each : AnimatedCharactors_) each->Enter(std::exchange(delay, delay + 0.15f));
}

void LogoAnimation::StartAnimationOutro(Action onFinish) {
    mStartMethod = false;
    mOnFinishAnimateOutAction = std::move(onFinish);
    if (AnimatedCharactors_.empty()) return OnFinishAnimateOut();
    for (auto& each : AnimatedCharactors_) each->Leave();
}

void LogoAnimation::OnFinishAnimateOut() {
    if (std::ranges::all_of(AnimatedCharactors_, [](auto& each) { return each->CurrentState == Finished; }))
        std::exchange(mOnFinishAnimateOutAction, {})();
}
