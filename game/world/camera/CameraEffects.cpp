#include "game/world/camera/CameraEffects.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Tilt.h"
#include "game/ui/ScreenAspectRatio.h"
#include "game/world/ambience/HeroModel.h"
#include <algorithm>
#include <cmath>

DESCRIBE(CameraFOVChanger, MEMBER(FOV_))
DESCRIBE(
    ScreenShake, MEMBER(ShakeDuration_), MEMBER(ShakeMagnitude_), MEMBER(DampingSpeed_), OPERATION(TriggerShake), OPERATION(OnHitObstacle),
    OPERATION_WITH(Shake, Vector2))
DESCRIBE(ParallaxCamera, MEMBER(ClampHorizontal_), MEMBER(ClampVertical_), MEMBER(Speed_))

void CameraFOVChanger::SetFOV() {
    auto camera = object().get<Camera>();
    if (camera && ScreenAspectRatio::GetAspectRatio() == AspectRatio::R_4x3) camera->fieldOfView = FOV_;
}

void ScreenShake::Created() { HeroLandingEffectsController::OnTouchdown.add(this, &ScreenShake::OnHitObstacle); }

void ScreenShake::Shake(Vector2 durationAndMagnitude) {
    mShakeTimer = durationAndMagnitude.x;
    mStrength = durationAndMagnitude.y;
}

void ScreenShake::Step(float seconds) {
    Vector3 aside;
    if (mShakeTimer > 0) {
        auto randomOffset = [] { return float(host().chance.between(-1000, 1001)) / 1000; };
        do aside = {randomOffset(), randomOffset(), randomOffset()}; while (aside.length() > 1);
        mShakeTimer -= seconds * DampingSpeed_;
    } else mShakeTimer = 0;
    transform().setPosition(aside * mStrength);
}

void ParallaxCamera::Step(float seconds) {
    constexpr float minimumTilt = 0.08f;       // smaller tilts are ignored, because nobody holds a device completely still
    float tiltAngle = tilt();
    if (std::abs(tiltAngle) < minimumTilt) return;
    auto place = transform().position();
    place.x = std::clamp(place.x - tiltAngle * Speed_ * seconds, mStart.x - ClampHorizontal_, mStart.x + ClampHorizontal_);
    transform().setPosition(place);
}
