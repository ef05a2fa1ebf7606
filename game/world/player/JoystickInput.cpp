#include "game/world/player/JoystickInput.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "game/world/player/VelmoPlayerController.h"
#include <algorithm>

namespace Tarnwick::PlayerController {

DESCRIBE(JoystickInput, MEMBER(Root_), MEMBER(JoystickBase_), MEMBER(Joystick_), MEMBER(OnBoardingArrow_), MEMBER(JoystickDistanceScalar_),
    MEMBER(JoystickDeadzone_), MEMBER(IsInverted_))

void JoystickInput::Created() {
    VelmoSingleton::Created();
    OnSetOnBoardingArrow(false);
}

void JoystickInput::HideJoystickControls() {
    ResetTarget();
    if (Root_) Root_->setActive(false);
}

void JoystickInput::ResetTarget() {
    mIsDragged = false;
    if (Joystick_) Joystick_->transform.setPosition(Vector2{});
}

// The screen's right is the street's, and up is away from the viewer.
void JoystickInput::Step(float) {
    auto hero = VelmoPlayerController::Get();
    if (!hero || !Root_ || !JoystickBase_) return;
    bool isOnObstacle = hero->CurrentActionState() != ActionState::Default;
    bool canSteer = !mIsPaused && !hero->IsAutoMoving() && hero->CanMove() && hero->IsControlsEnabled();
    if (!canSteer && !isOnObstacle) return HideJoystickControls();
    Root_->setActive(true);
    if (!mIsDragged) return;

    auto centre = screen().toScreen(*JoystickBase_, JoystickBase_->transform.toWorld(Vector3(JoystickBase_->transform.rectangle().centre())));
    Vector2 offset = centre ? input().position() - *centre : Vector2{};
    if (offset.length() > JoystickDistanceScalar_) offset = offset * (JoystickDistanceScalar_ / offset.length());
    if (Joystick_) Joystick_->transform.setPosition(offset);
    if (isOnObstacle || offset.length() <= JoystickDeadzone_) return;
    constexpr float pace = 0.05f;              // metres ahead for each unit
    hero->SetTargetAdditive(Vector3{offset.x, 0, offset.y} * (IsInverted_ ? -pace : pace));
}

}
