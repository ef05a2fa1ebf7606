// The knob on the screen that steers the hero, for whoever would rather not press the ground. It is there while the hero can be steered.
#pragma once
#include "engine/screen/Input.h"
#include "game/kernel/VelmoSingleton.h"
#include <optional>

namespace Tarnwick::PlayerController {

class JoystickInput : public VelmoSingleton<JoystickInput>, public PressHandler {
public:
    // All that is seen; the circle, the knob; the tutorial's hint
    Ref<Object> Root_, JoystickBase_, Joystick_, OnBoardingArrow_;
    float JoystickDistanceScalar_ = 100;       // so far goes the knob
    float JoystickDeadzone_ = 18;              // and so far it moves nobody
    bool IsInverted_ = false;

    void HideJoystickControls();
    void OnSetOnBoardingArrow(bool isSeen) { if (OnBoardingArrow_) OnBoardingArrow_->setActive(isSeen); }
    void ResetTarget();
    bool IsDragged() const { return mIsDragged; }              // the finger is the knob's, wherever it is

private:
    void Created() override;
    void Disabled() override { LetGo(); }
    void Step(float) override;
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;
    bool LeavesButtons() const override { return true; }
    void LetGo();
    bool IsCovered() const;                    // by a popup
    std::optional<Vector2> Middle() const;     // on the screen
    Vector2 Offset() const;                    // of the finger that holds the knob, from its middle
    bool mIsDragged = false;
    bool mSteers = false;                      // the hero runs where the knob leads, and stands when it is back in its middle
    int mFinger = 0;                           // other fingers may rest on the screen
    DESCRIBED(JoystickInput);
};

}
