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
        auto any = [] { return float(host().chance.between(-1000, 1001)) / 1000; };
        do aside = {any(), any(), any()}; while (aside.length() > 1);
        mShakeTimer -= seconds * DampingSpeed_;
    } else mShakeTimer = 0;
    transform().setPosition(aside * mStrength);
}

void ParallaxCamera::Step(float seconds) {
    constexpr float steady = 0.08f;            // no hand is
    float leans = tilt();
    if (std::abs(leans) < steady) return;
    auto place = transform().position();
    place.x = std::clamp(place.x - leans * Speed_ * seconds, mStart.x - ClampHorizontal_, mStart.x + ClampHorizontal_);
    transform().setPosition(place);
}
