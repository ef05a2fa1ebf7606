// Lets a Button play an animation before it acts. The Button's OnClick must call OnClickEventCallBack. This starts the animation, and calls
// the handlers of DelayedOnClickEvents_ when the animation has ended. While one such button plays its animation, the buttons with IsLinked_
// ignore presses, so that the player can't start two different actions.
#pragma once
#include "game/Game.h"

namespace engine { class Animator; }

class DelayedOnClickUIButton : public Component {
public:
    void OnClickEventCallBack();
    Event<> DelayedOnClickEvents_;

private:
    void Enabled() override { ResetButton(); }
    void Disabled() override;
    void ResetButton();
    Routine PlayThenAct();
    void Act();

    // This animator plays the button's animation after the trigger "Trigger_PlayAnimation". Without an animator, a press acts immediately.
    Ref<Animator> AnimatiorReferance_;
    bool IsLinked_ = false;
    bool mIsBusy = false;
    static inline bool mButtonActive = false;              // true while any of these buttons plays its animation
    DESCRIBED(DelayedOnClickUIButton);
};
