// Small effects for cameras.
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"

class CameraFOVChanger : public Component {    // changes the field of view on screens narrower than 3:2, such as 4:3
public:
    float FOV_ = 40;
    void SetFOV();

private:
    void Started() override { SetFOV(); }
    DESCRIBED(CameraFOVChanger);
};

// Shakes a camera, for example when the hero lands hard, by moving this object to random positions near its parent.
class ScreenShake : public Component {
public:
    float ShakeDuration_ = 2, ShakeMagnitude_ = 0.7f, DampingSpeed_ = 1;
    void TriggerShake() { Shake({ShakeDuration_, ShakeMagnitude_}); }
    void Shake(Vector2 durationAndMagnitude);
    void OnHitObstacle() { TriggerShake(); }

private:
    void Created() override;
    void Step(float seconds) override;
    float mShakeTimer = 0, mStrength = 0;
    DESCRIBED(ScreenShake);
};

// Moves its object sideways while the device is tilted. The object is a camera or one layer of a picture. Near layers need a higher Speed_
// than distant ones.
class ParallaxCamera : public Component {
public:
    float ClampHorizontal_ = 1, ClampVertical_ = 1, Speed_ = 1;               // ClampVertical_ has no effect: there is no vertical movement

private:
    void Started() override { mStart = transform().position(); }
    void Step(float seconds) override;
    Vector3 mStart;
    DESCRIBED(ParallaxCamera);
};
