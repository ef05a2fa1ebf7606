// Moves one property of its element from one value to another: when a screen asks, or by itself when it is created. A play
// switches the element on and shows the first value at once, also while it waits for its delay. A new play takes the place of the
// one that runs. The tweens themselves are in game/ui/UITweens.h.
#pragma once
#include "engine/screen/Tween.h"
#include "game/Game.h"

class IVelmoUITweenBase : public Component {
public:
    virtual void AnimateForwardWithInspectorValues() = 0;              // From to To
    virtual void AnimateReverseWithInspectorValues() = 0;
    virtual void AnimateForwardFromCurrentValue() = 0;
    virtual void AnimateReverseFromCurrentValue() = 0;
    virtual void ResetToBegining() = 0;                                // at once; a running play goes on from where it was
    virtual void ResetToEnd() = 0;
    void StopAllAnimations();                                          // of all tweens on this object
    void SetDelay(float delay) { Delay = delay; }                      // of later plays

    bool IsAnimating() const { return mIsAnimating; }                  // until a play completes, so also after a stop
    Event<> OnCompleteEvent;
    void OnceComplete(Action then);                                    // in place of all that wait for a completion now

protected:
    void Created() override;
    void OnCompleteAnimate();
    TweenTime Time() const { return {Length, Delay, EaseType}; }

    bool mIsAnimating = false;
    int mPlays = 0;

private:
    float Length = 0, Delay = 0;                                       // seconds
    Ease EaseType = Ease::Linear;
    bool PlayForwardOnAwake = false;
    DESCRIBED(IVelmoUITweenBase);
};

// Of a property of one type, which derived classes read and write.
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
