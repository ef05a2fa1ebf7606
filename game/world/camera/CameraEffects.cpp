// Small effects for cameras.
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Tilt.h"
#include "game/ui/ScreenAspectRatio.h"
#include "game/world/ambience/HeroModel.h"
#include <algorithm>
#include <cmath>

class CameraFOVChanger : public Component {    // changes the field of view on screens narrower than 3:2, such as 4:3
public:
    float FOV_ = 40;
    void SetFOV() {
        auto camera = object().get<Camera>();
        if (camera && ScreenAspectRatio::GetAspectRatio() == AspectRatio::R_4x3) camera->fieldOfView = FOV_;
    }

private:
    void Started() override { SetFOV(); }
    DESCRIBED(CameraFOVChanger);
};

// Shakes a camera, for example when the hero lands hard, by moving this object to random positions near its parent.
class ScreenShake : public Component {
public:
    float ShakeDuration_ = 2, ShakeMagnitude_ = 0.7f, DampingSpeed_ = 1;
    void TriggerShake() { Shake({ShakeDuration_, ShakeMagnitude_}); }
    void Shake(Vector2 durationAndMagnitude) {
        mShakeTimer = durationAndMagnitude.x;
        mStrength = durationAndMagnitude.y;
    }
    void OnHitObstacle() { TriggerShake(); }

private:
    void Created() override { HeroLandingEffectsController::OnTouchdown.add(this, &ScreenShake::OnHitObstacle); }
    void Step(float seconds) override {
        Vector3 aside;
        if (mShakeTimer > 0) {
            auto randomOffset = [] { return float(host().chance.between(-1000, 1001)) / 1000; };
            do aside = {randomOffset(), randomOffset(), randomOffset()}; while (aside.length() > 1);
            mShakeTimer -= seconds * DampingSpeed_;
        } else mShakeTimer = 0;
        transform().setPosition(aside * mStrength);
    }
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
    void Step(float seconds) override {
        constexpr float minimumTilt = 0.08f;   // smaller tilts are ignored, because nobody holds a device completely still
        float tiltAngle = tilt();
        if (std::abs(tiltAngle) < minimumTilt) return;
        auto place = transform().position();
        place.x = std::clamp(place.x - tiltAngle * Speed_ * seconds, mStart.x - ClampHorizontal_, mStart.x + ClampHorizontal_);
        transform().setPosition(place);
    }
    Vector3 mStart;
    DESCRIBED(ParallaxCamera);
};

DESCRIBE(CameraFOVChanger, MEMBER(FOV_))
DESCRIBE(
    ScreenShake, MEMBER(ShakeDuration_), MEMBER(ShakeMagnitude_), MEMBER(DampingSpeed_), OPERATION(TriggerShake), OPERATION(OnHitObstacle),
    OPERATION_WITH(Shake, Vector2))
DESCRIBE(ParallaxCamera, MEMBER(ClampHorizontal_), MEMBER(ClampVertical_), MEMBER(Speed_))
