// A view that the hero's camera can take: it is where the shot's object is, as long as that is active. The one that was switched on
// last counts. The camera moves there, and back.
//
//   <object name="Look" active="false" position="0 1.1 -9"><CameraShot FieldOfView="68" Viewport="0 -0.1 1 1.6"/></object>
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"

class CameraShot : public Component {
public:
    float FieldOfView_ = 50;
    bool KeepsWidth_ = false;                  // narrow screens show from side to side what wide ones do
    Rectangle Viewport_{{0, 0}, {1, 1}};
    float Seconds_ = 0.6f;                     // that the camera takes to get there
    float FieldOfView() const;                 // on this screen

private:
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(CameraShot);
};

// Beside or above the hero's camera, and after whatever else moves it.
class CameraShots : public Component {
public:
    Ref<CameraShot> Current() const;

private:
    struct View { Vector3 position; Quaternion rotation; float fieldOfView = 0; Rectangle viewport; };
    void LateStep(float seconds) override;
    View mOwn, mFrom, mLast;                   // mOwn: what the camera has without a shot
    Ref<CameraShot> mShown;
    float mPart = 1, mSeconds = 0.6f;
    bool mHasOwn = false;
    DESCRIBED(CameraShots);
};
