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

// What opens takes it out of the hand that holds it.
void JoystickInput::LetGo() {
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

std::optional<Vector2> JoystickInput::Middle() const {
    auto& place = JoystickBase_->transform;
    return screen().toScreen(*JoystickBase_, place.toWorld(Vector3(place.rectangle().centre())));
}

bool JoystickInput::IsCovered() const {
    auto middle = Middle();
    auto met = middle ? screen().at(*middle) : std::vector<Ref<Graphic>>();
    return !met.empty() && met.front()->object().findAbove<JoystickInput>() != this;
}

Vector2 JoystickInput::Offset() const {
    auto centre = Middle();
    auto& touches = input().touches();
    auto finger = std::ranges::find_if(touches, [this](auto& one) { return one.number == mFinger && one.isDown; });
    if (!centre || finger == touches.end()) return {};
    Vector2 offset = finger->position - *centre;
    return offset.length() > JoystickDistanceScalar_ ? offset * (JoystickDistanceScalar_ / offset.length()) : offset;
}

// The screen's right is the street's, and up is away from the viewer.
void JoystickInput::Step(float) {
    auto hero = VelmoPlayerController::Get();
    if (!hero || !Root_ || !JoystickBase_) return;
    bool isOnObstacle = hero->CurrentActionState() != ActionState::Default;
    bool canSteer = !hero->IsAutoMoving() && hero->CanMove() && hero->IsControlsEnabled();
    bool isExplained = OnBoardingArrow_ && OnBoardingArrow_->isSwitchedOn();       // then it is there, and steers nobody
    if (!canSteer && !isOnObstacle && !isExplained) return HideJoystickControls();
    Root_->setActive(true);
    if (mIsDragged && IsCovered()) LetGo();
    if (!mIsDragged) return;
    input().keep(mFinger);

    auto offset = Offset();
    if (Joystick_) Joystick_->transform.setPosition(offset);
    if (!canSteer) return;
    bool steered = std::exchange(mSteers, offset.length() > JoystickDeadzone_);
    if (steered && !mSteers) hero->ResetTargetToPosition();
    if (!mSteers) return;
    constexpr float pace = 0.05f;              // metres ahead for each unit
    hero->SetTargetAdditive(Vector3{offset.x, 0, offset.y} * (IsInverted_ ? -pace : pace));
}

}
