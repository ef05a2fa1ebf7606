// A large button that leads to another page. If there is nothing on that page yet, the button can be disabled; it is paler then.
#pragma once
#include "game/Game.h"

namespace engine { class Animator; class Button; class Graphic; class Label; }

class FrontMapMainButton : public Component {
public:
    // Stores the opacities that the parts of the button have while it is enabled. Called by the first SetButtonState().
    void SetDefaultState();
    void SetButtonState(bool enabled);
    void SetNewLabelState(bool enabled) { NewLabel_->setActive(enabled); }
    void PlayPulseAnimation();

private:
    Ref<Button> Button_;
    Ref<Graphic> BottomGraphic_, IconImage_;
    Ref<Label> ButtonText_;
    Ref<Object> NewLabel_;
    Ref<Animator> Animator_;
    float mBottomGraphicAlpha = 0, mIconImageAlpha = 0, mButtonTextAlpha = 0;
    bool mHasDefaultState = false;
    DESCRIBED(FrontMapMainButton);
};
