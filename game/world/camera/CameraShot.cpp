#include "game/world/camera/CameraShot.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(CameraShot, MEMBER(FieldOfView_), MEMBER(KeepsWidth_), MEMBER(Viewport_), MEMBER(Seconds_))
DESCRIBE(CameraShots)

namespace {

struct ActiveShots {                           // all active shots in the order of activation, newest last
    explicit ActiveShots(World&) {}
    std::vector<Ref<CameraShot>> all;
};
std::vector<Ref<CameraShot>>& shots() { return World::current().part<ActiveShots>().all; }

Rectangle mix(const Rectangle& a, const Rectangle& b, float part) {
    return {engine::mix(a.min, b.min, part), engine::mix(a.size, b.size, part)};
}
}

void CameraShot::Enabled() { shots().push_back(this); }
void CameraShot::Disabled() { std::erase_if(shots(), [this](auto& shot) { return !shot || shot == this; }); }

float CameraShot::FieldOfView() const {
    constexpr float wide = 16.f / 9, radians = std::numbers::pi_v<float> / 180;
    auto size = screen().size();
    float narrower = wide * size.y / size.x;
    if (!KeepsWidth_ || narrower <= 1) return FieldOfView_;
    return 2 * std::atan(std::tan(FieldOfView_ * radians / 2) * narrower) / radians;
}

Ref<CameraShot> CameraShots::Current() const { return shots().empty() ? nullptr : shots().back(); }

// While no shot is active, the camera has the position and rotation that other components gave it in this frame, and the field of view and
// viewport of its scene.
void CameraShots::LateStep(float seconds) {
    auto camera = object().findBelow<Camera>();
    if (!camera) return;
    if (!std::exchange(mHasDefaultView, true)) mDefaultView = {{}, {}, camera->fieldOfView, camera->viewport};
    mDefaultView.position = transform().worldPosition();
    mDefaultView.rotation = transform().worldRotation();

    auto shot = Current();
    if (shot != mShown) {
        mStartView = mCurrentView;
        mPart = 0;
        mSeconds = shot ? shot->Seconds_ : 0.6f;
        mShown = shot;
    }
    mPart = mSeconds > 0 ? std::min(1.f, mPart + seconds / mSeconds) : 1;
    View goal = shot ? View{shot->transform().worldPosition(), shot->transform().worldRotation(), shot->FieldOfView(), shot->Viewport_}
                     : mDefaultView;
    float part = mPart * mPart * (3 - 2 * mPart);
    mCurrentView = part >= 1 ? goal : View{engine::mix(mStartView.position, goal.position, part),
        slerp(mStartView.rotation, goal.rotation, part), engine::mix(mStartView.fieldOfView, goal.fieldOfView, part),
        mix(mStartView.viewport, goal.viewport, part)};
    transform().setWorldPosition(mCurrentView.position);
    transform().setWorldRotation(mCurrentView.rotation);
    camera->fieldOfView = mCurrentView.fieldOfView;
    camera->viewport = mCurrentView.viewport;
}
