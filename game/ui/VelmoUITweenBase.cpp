#include "game/ui/VelmoUITweenBase.h"
#include "engine/core/Describe.h"

DESCRIBE(IVelmoUITweenBase, MEMBER(Length), MEMBER(Delay), MEMBER(EaseType), MEMBER(PlayForwardOnAwake), MEMBER(OnCompleteEvent),
    OPERATION(AnimateForwardWithInspectorValues), OPERATION(AnimateReverseWithInspectorValues),
    OPERATION(AnimateForwardFromCurrentValue), OPERATION(AnimateReverseFromCurrentValue),
    OPERATION(ResetToBegining), OPERATION(ResetToEnd), OPERATION(StopAllAnimations))

void IVelmoUITweenBase::Created() {
    if (PlayForwardOnAwake) AnimateForwardWithInspectorValues();
}

void IVelmoUITweenBase::StopAllAnimations() { stopTweens(&object()); }

void IVelmoUITweenBase::OnceComplete(Action then) {
    OnCompleteEvent.clear();
    if (then) OnCompleteEvent.add(this, [this, then] {
        OnCompleteEvent.clear();
        then();
    });
}

// If a handler plays the tween again immediately, the tween still counts as animating.
void IVelmoUITweenBase::OnCompleteAnimate() {
    int completed = mPlays;
    OnCompleteEvent();
    if (mPlays == completed) mIsAnimating = false;
}
