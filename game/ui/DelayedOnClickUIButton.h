// Lets a button's press play out before it does what it is for: its Button calls OnClickEventCallBack. While one of these is
// busy, linked ones ignore presses, so that two can't lead to different places.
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

    Ref<Animator> AnimatiorReferance_;                     // has a transition on "Trigger_PlayAnimation"
    bool IsLinked_ = false;
    bool mIsBusy = false;
    static inline bool mButtonActive = false;              // one of them all is busy
    DESCRIBED(DelayedOnClickUIButton);
};
