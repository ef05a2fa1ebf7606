// The joystick on the screen, for players who don't want to steer the hero by touching the ground. It is visible while the hero can be
// steered or crosses an obstacle, and while the tutorial explains it.
#pragma once
#include "engine/screen/Input.h"
#include "game/kernel/VelmoSingleton.h"
#include <optional>

namespace Tarnwick::PlayerController {

class JoystickInput : public VelmoSingleton<JoystickInput>, public PressHandler {
public:
    // Root_: parent of all visible parts. JoystickBase_: the part that stays in place. Joystick_: the knob. OnBoardingArrow_: an arrow with
    // which the tutorial points at the joystick.
    Ref<Object> Root_, JoystickBase_, Joystick_, OnBoardingArrow_;
    float JoystickDistanceScalar_ = 100;       // maximum distance of the knob from the centre
    float JoystickDeadzone_ = 18;              // the hero doesn't move while the knob is nearer to the centre than this
    bool IsInverted_ = false;

    void HideJoystickControls();
    void OnSetOnBoardingArrow(bool isSeen) { if (OnBoardingArrow_) OnBoardingArrow_->setActive(isSeen); }
    void ResetTarget();
    bool IsDragged() const { return mIsDragged; } // true while a finger holds the knob, even if the finger has moved away from it
    // If the main pointer is over the joystick, this lets it hold the knob, and returns true. For a finger that has closed a text and stays
    // down: it pressed the text, not the joystick.
    bool TakeFinger();

private:
    void Created() override;
    void Disabled() override { ReleaseKnob(); }
    void Step(float) override;
    void Pressed(const Pointer&) override;
    void Released(const Pointer&) override;
    bool AllowsOtherPresses() const override { return true; }
    void ReleaseKnob();
    bool IsCovered() const;                    // true if something else lies over the joystick, for example a popup
    std::optional<Vector2> Middle() const;     // centre of the joystick on the screen
    // Returns the offset of the knob from the centre: it follows the finger, up to the maximum distance.
    Vector2 Offset(const Pointer&) const;
    bool mIsDragged = false;
    // True while the knob is outside of the dead zone, and makes the hero run. When this changes to false, the hero stops. A touch on the
    // knob first sets it to true, so that a touch in the dead zone stops a hero who is already running.
    bool mSteers = false;
    int mFinger = 0;                           // number of the finger that holds the knob; other fingers are ignored
    DESCRIBED(JoystickInput);
};

}
