// One of the map's ways to another page. It pales while there is nothing behind it.
#pragma once
#include "game/Game.h"

namespace engine { class Animator; class Button; class Graphic; class Label; }

class FrontMapMainButton : public Component {
public:
    void SetDefaultState();                    // remembers how it looks when it is enabled; the first change does it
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
    bool mIsKnown = false;
    DESCRIBED(FrontMapMainButton);
};
