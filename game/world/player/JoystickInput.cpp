#include "game/world/player/JoystickInput.h"
#include "engine/core/Describe.h"
#include "engine/screen/Graphic.h"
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

// Releases the knob and stops the hero, for example when a popup opens over the joystick.
void JoystickInput::ReleaseKnob() {
    auto hero = VelmoPlayerController::Get();
    if (mIsDragged && hero && !hero->IsAutoMoving()) hero->ResetTargetToPosition();
    ResetTarget();
}

void JoystickInput::HideJoystickControls() {
    ResetTarget();
    if (Root_) Root_->setActive(false);
}

void JoystickInput::ResetTarget() {
    mIsDragged = false;
    if (Joystick_) Joystick_->transform.setPosition(Vector2{});
}

void JoystickInput::Pressed(const Pointer& finger) {
    if (mIsDragged) return;
    mIsDragged = mSteers = true;
    mFinger = finger.number;
}

void JoystickInput::Released(const Pointer& finger) { if (finger.number == mFinger) ResetTarget(); }

bool JoystickInput::TakeFinger() {
    auto centre = Middle();
    float radius = JoystickBase_->transform.rectangle().size.x / 2;
    if (!isActive() || !centre || (input().position() - *centre).length() > radius) return false;
    mIsDragged = mSteers = true;
    mFinger = input().pointer();
    return true;
}

std::optional<Vector2> JoystickInput::Middle() const {
    auto& baseTransform = JoystickBase_->transform;
    return screen().toScreen(*JoystickBase_, baseTransform.toWorld(Vector3(baseTransform.rectangle().centre())));
}

bool JoystickInput::IsCovered() const {
    auto middle = Middle();
    auto coveringGraphics = middle ? screen().at(*middle) : std::vector<Ref<Graphic>>();
    return !coveringGraphics.empty() && coveringGraphics.front()->object().findAbove<JoystickInput>() != this;
}

Vector2 JoystickInput::Offset(const Pointer& finger) const {
    auto centre = Middle();
    if (!centre) return {};
    Vector2 offset = finger.position - *centre;
    return offset.length() > JoystickDistanceScalar_ ? offset * (JoystickDistanceScalar_ / offset.length()) : offset;
}

// If the player pulls the knob up, the hero runs away from the camera. If the player pulls it to the right, the hero runs to the right.
void JoystickInput::Step(float) {
    auto hero = VelmoPlayerController::Get();
    if (!hero || !Root_ || !JoystickBase_) return;
    bool isOnObstacle = hero->CurrentActionState() != ActionState::Default;
    bool canSteer = !hero->IsAutoMoving() && hero->CanMove() && hero->IsControlsEnabled();
    // The tutorial shows the joystick before the player can use it.
    bool isExplained = OnBoardingArrow_ && OnBoardingArrow_->isSwitchedOn();
    if (!canSteer && !isOnObstacle && !isExplained) return HideJoystickControls();
    Root_->setActive(true);
    if (mIsDragged && IsCovered()) ReleaseKnob();
    if (!mIsDragged) return;
    auto& touches = input().touches();
    auto finger = std::ranges::find_if(touches, [this](auto& one) { return one.number == mFinger && one.isDown; });
    if (finger == touches.end()) return ReleaseKnob();         // Released() isn't called for a finger that TakeFinger() has taken
    if (hero->IsMoving()) input().keepActive(mFinger);

    auto offset = Offset(*finger);
    if (Joystick_) Joystick_->transform.setPosition(offset);
    if (!canSteer) return;
    bool steered = std::exchange(mSteers, offset.length() > JoystickDeadzone_);
    if (steered && !mSteers) hero->ResetTargetToPosition();
    if (!mSteers) return;
    constexpr float metresPerUnit = 0.05f; // the further the player pulls the knob, the further away is the point to which the hero runs
    hero->SetTargetAdditive(Vector3{offset.x, 0, offset.y} * (IsInverted_ ? -metresPerUnit : metresPerUnit));
}

}
