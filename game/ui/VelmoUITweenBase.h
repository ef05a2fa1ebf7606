// A tween: an animation that changes one property of a screen element from one value to another. It is played on request, or when it is
// created. Each play activates the element, and sets the first value immediately, even if there is a delay. If the tween is played
// again while it is running, it starts anew. The tweens for the different properties are in game/ui/UITweens.h.
#pragma once
#include "engine/screen/Tween.h"
#include "game/Game.h"

class IVelmoUITweenBase : public Component {
public:
    virtual void AnimateForwardWithInspectorValues() = 0;              // plays the tween from the value `From` to the value `To`
    virtual void AnimateReverseWithInspectorValues() = 0;
    virtual void AnimateForwardFromCurrentValue() = 0;
    virtual void AnimateReverseFromCurrentValue() = 0;
    virtual void ResetToBegining() = 0;                                // sets the value `From` immediately; a running animation continues
    virtual void ResetToEnd() = 0;
    void StopAllAnimations();                                          // stops all tweens on this object
    void SetDelay(float delay) { Delay = delay; }                      // sets the pause before the animation, from the next play on

    // True from the start of an animation until it has reached its end. After StopAllAnimations(), this stays true.
    bool IsAnimating() const { return mIsAnimating; }
    Event<> OnCompleteEvent;
    // Removes all handlers of OnCompleteEvent, and calls `then` when the tween ends the next time.
    void OnceComplete(Action then);

protected:
    void Created() override;
    void OnCompleteAnimate();
    TweenTime Time() const { return {Length, Delay, EaseType}; }

    bool mIsAnimating = false;
    int mPlays = 0;

private:
    float Length = 0, Delay = 0;                                       // duration of the animation, and the pause before it, in seconds
    Ease EaseType = Ease::Linear;
    bool PlayForwardOnAwake = false;
    DESCRIBED(IVelmoUITweenBase);
};

// A tween for a property of type T, which derived classes read and write.
template<class T> class VelmoUITweenBase : public IVelmoUITweenBase {
public:
    T From{}, To{};

    virtual void SetValueInSingleFrame(const T& value) = 0;
    virtual T CurrentValue() const = 0;

    void AnimateForwardWithInspectorValues() override { TweenFromTo(From, To); }
    void AnimateReverseWithInspectorValues() override { TweenFromTo(To, From); }
    void AnimateForwardFromCurrentValue() override { TweenFromTo(CurrentValue(), To); }
    void AnimateReverseFromCurrentValue() override { TweenFromTo(CurrentValue(), From); }
    void ResetToBegining() override { SetValueInSingleFrame(From); }
    void ResetToEnd() override { SetValueInSingleFrame(To); }

protected:
    void TweenFromTo(const T& from, const T& to) {
        mIsAnimating = true;
        SetValueInSingleFrame(from);
        object().setActive(true);
        Ref<VelmoUITweenBase> self = this;
        int play = ++mPlays;
        auto isRunning = [self, play] { return self && self->mPlays == play; };
        tween(&object(), from, to, Time(),
            [self, isRunning](const T& value) { if (isRunning()) self->SetValueInSingleFrame(value); },
            [self, isRunning] { if (isRunning()) self->OnCompleteAnimate(); });
    }
};
