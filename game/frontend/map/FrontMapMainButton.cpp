#include "game/frontend/map/FrontMapMainButton.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Button.h"
#include "engine/screen/Label.h"

DESCRIBE(FrontMapMainButton, MEMBER(Button_), MEMBER(BottomGraphic_), MEMBER(IconImage_), MEMBER(ButtonText_), MEMBER(NewLabel_),
    MEMBER(Animator_))

void FrontMapMainButton::SetDefaultState() {
    mHasDefaultState = true;
    mBottomGraphicAlpha = BottomGraphic_->colour.a;
    mIconImageAlpha = IconImage_->colour.a;
    mButtonTextAlpha = ButtonText_->colour.a;
}

void FrontMapMainButton::SetButtonState(bool enabled) {
    if (!mHasDefaultState) SetDefaultState();
    constexpr float pale = 0.5f;
    Button_->isInteractable = enabled;
    BottomGraphic_->colour.a = enabled ? mBottomGraphicAlpha : pale;
    IconImage_->colour.a = enabled ? mIconImageAlpha : pale;
    ButtonText_->colour.a = enabled ? mButtonTextAlpha : pale;
}

void FrontMapMainButton::PlayPulseAnimation() {
    SetButtonState(true);
    SetNewLabelState(true);
    Animator_->setTrigger("Pulse");
}
