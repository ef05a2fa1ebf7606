// The camera of a room. When the player drags a finger over the room, the camera turns a little to the left or right, unless the finger
// started on a word or a button, or drags a thing's name. The camera can also move closer to an object, which stops these turns, or to the
// position of one of the room's other cameras (NASCameraController.h).
#pragma once
#include "game/MissionsEngine/MapData.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"

namespace engine { class Light; }

namespace Tarnwick::NAS {

class NASCameraControl : public VelmoSingleton<NASCameraControl>, public IEventCamera {
public:
    void EnableCameraControl() override { mEnabled = true; }
    void DisableCameraControl() override { mEnabled = false; }
    // Moves closer to the object's position minus `offset`.
    void FocusOnObject(Ref<Object>, Vector3 offset) override;
    void UnFocus() override { mFocusing = false; mTurnGoal = 0; }              // also turns back to the middle
    void TriggerShake() override { CameraShake_({ShakeSeconds_, ShakeStrength_}); }
    void SetCameraSkyBox(TimeOfDay);

    // Clamps an angle in degrees. Angles above 180 stand for negative ones (350 for -10), and so do their results. If `from` is above `to`,
    // the result is one of the two.
    static float ClampAngle(float angle, float from, float to);

    bool MakesRoomForWords = false; // true: leaves space for words on the right, even if other objects are then outside of the picture
    float RaisedBy = 0;                        // units by which the picture moves up to leave space for the speech bubble below

private:
    void Started() override;
    void LateStep(float seconds) override;
    void TurnByFinger();
    Vector3 PositionBesideWords() const;

    Vector2 AngleClamp_{-8, 8};                // how far the camera can turn to the left and to the right, in degrees
    Ref<Light> DirectionalLight_;              // the room's sun; null: the time of day changes nothing
    Event<Vector2> CameraShake_;               // called with the duration of the shaking in seconds, and its strength in metres
    float ShakeSeconds_ = 0.5f, ShakeStrength_ = 0.2f;
    bool mEnabled = false, mFocusing = false;
    int mNumberOfTurnsWithoutDragging = 0;
    Vector3 mStartPosition;
    float mPitch = 0, mTurn = 0, mTurnGoal = 0;
    float mRaised = 0;
    float mFocusProgress = 0;                  // 0: shows the whole room; 1: close to the object
    Vector3 mFocusPosition;
    std::vector<Vector3> mPeople;              // positions of the people in the room
    float mOtherCameraProgress = 0; // 0: the camera is at its own position; 1: it is at the position of another camera in the room
    Vector3 mOtherCameraPosition;
    float mOtherCameraPitch = 0;
    DESCRIBED(NASCameraControl);
};

}
