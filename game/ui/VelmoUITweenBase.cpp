#include "game/ui/VelmoUITweenBase.h"
#include "engine/core/Describe.h"

DESCRIBE(VelmoUITweenBase, MEMBER(Length), MEMBER(Delay), MEMBER(EaseType), MEMBER(PlayForwardOnAwake), MEMBER(OnCompleteEvent),
    OPERATION(AnimateForwardWithInspectorValues), OPERATION(AnimateReverseWithInspectorValues),
    OPERATION(AnimateForwardFromCurrentValue), OPERATION(AnimateReverseFromCurrentValue),
    OPERATION(ResetToBegining), OPERATION(ResetToEnd), OPERATION(StopAllAnimations))

void VelmoUITweenBase::Created() {
    if (PlayForwardOnAwake) AnimateForwardWithInspectorValues();
}

void VelmoUITweenBase::StopAllAnimations() { stopTweens(&object()); }

void VelmoUITweenBase::OnceComplete(Action then) {
    OnCompleteEvent.clear();
    if (then) OnCompleteEvent.add(this, [this, then] {
        OnCompleteEvent.clear();
        then();
    });
}

// Who hears of it may play the tween again at once, as a pulse does.
void VelmoUITweenBase::OnCompleteAnimate() {
    int completed = mPlays;
    OnCompleteEvent();
    if (mPlays == completed) mIsAnimating = false;
}
