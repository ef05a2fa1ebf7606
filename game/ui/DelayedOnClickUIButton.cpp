#include "game/ui/DelayedOnClickUIButton.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/screen/Animator.h"

DESCRIBE(
    DelayedOnClickUIButton, MEMBER(DelayedOnClickEvents_), MEMBER(AnimatiorReferance_), MEMBER(IsLinked_), OPERATION(OnClickEventCallBack))

void DelayedOnClickUIButton::OnClickEventCallBack() {
    if (IsLinked_ && mButtonActive) return;
    mButtonActive = mIsBusy = true;
    if (AnimatiorReferance_) start(PlayThenAct());
    else Act();
}

// The animator starts the animation only at the end of this frame. Until then, progress() returns the progress of the previous animation.
Routine DelayedOnClickUIButton::PlayThenAct() {
    AnimatiorReferance_->setTrigger("Trigger_PlayAnimation");
    co_await endOfFrame();
    while (AnimatiorReferance_ && AnimatiorReferance_->progress() < 0.99f) co_await nextFrame();
    Act();
}

void DelayedOnClickUIButton::Act() {
    DelayedOnClickEvents_();
    mButtonActive = mIsBusy = false;
}

// If this button is disabled during its animation, the other buttons react to presses again.
void DelayedOnClickUIButton::Disabled() {
    if (mIsBusy) mButtonActive = mIsBusy = false;
}

void DelayedOnClickUIButton::ResetButton() {
    if (AnimatiorReferance_) logInfo("resetting");
    else transform().setScale({1, 1, 1});
}
