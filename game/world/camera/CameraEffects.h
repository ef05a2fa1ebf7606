// Small things that cameras can do.
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"

class CameraFOVChanger : public Component {    // for screens of the shape 4:3
public:
    float FOV_ = 40;
    void SetFOV();

private:
    void Started() override { SetFOV(); }
    DESCRIBED(CameraFOVChanger);
};

class ScreenShake : public Component {         // holds its object at its parent's place, and shakes it there when the hero lands hard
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

class ParallaxCamera : public Component {      // drifts aside while the device is tilted. So does a layer of a picture: near ones farther
public:
    float ClampHorizontal_ = 1, ClampVertical_ = 1, Speed_ = 1;               // nothing drifts upwards: the second is kept

private:
    void Started() override { mStart = transform().position(); }
    void Step(float seconds) override;
    Vector3 mStart;
    DESCRIBED(ParallaxCamera);
};
