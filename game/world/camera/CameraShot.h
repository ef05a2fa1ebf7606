// A camera position in a scene. While the object of a CameraShot is active, the hero's camera is at this position. The camera moves there
// and back gradually. If several shots are active, the one that was activated last is used.
//
//   <object name="Look" active="false" position="0 1.1 -9"><CameraShot FieldOfView="68" Viewport="0 -0.1 1 1.6"/></object>
#pragma once
#include "engine/core/Vector.h"
#include "game/Game.h"

class CameraShot : public Component {
public:
    float FieldOfView_ = 50;
    bool KeepsWidth_ = false;                  // true: screens narrower than 16:9 show the same width of the scene as 16:9 screens
    Rectangle Viewport_{{0, 0}, {1, 1}};
    float Seconds_ = 0.6f;                     // how long the camera takes to move to this shot
    float FieldOfView() const;                 // returns the field of view for this screen, which KeepsWidth_ can change

private:
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(CameraShot);
};

// Moves the hero's camera to the active shot. It belongs on the camera's object or a parent of it, as the last of the components that move
// the camera.
class CameraShots : public Component {
public:
    Ref<CameraShot> Current() const;

private:
    struct View { Vector3 position; Quaternion rotation; float fieldOfView = 0; Rectangle viewport; };
    void LateStep(float seconds) override;
    View mDefaultView, mStartView, mCurrentView;               // mDefaultView: the camera's settings while no shot is active
    Ref<CameraShot> mShown;
    float mPart = 1, mSeconds = 0.6f;
    bool mHasDefaultView = false;
    DESCRIBED(CameraShots);
};
