// Looks into a room. A finger that drags beside all words turns it a little to both sides; it can go nearer to one thing, and to the
// other cameras of the room (NASCameraController.h).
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
    // Goes nearer to what stands at the object's place without the offset.
    void FocusOnObject(Ref<Object>, Vector3 offset) override;
    void UnFocus() override { mFocusing = false; mWanted = 0; }                // and looks straight at the room again
    void TriggerShake() override { CameraShake_({ShakeSeconds_, ShakeStrength_}); }
    void SetCameraSkyBox(TimeOfDay);

    // Between two angles, of which the first may be the larger one: from 300 to 60 goes through 0.
    static float ClampAngle(float angle, float from, float to);

    bool IsBesideWords = false;                // they need room at the right, and the room's other things may leave the picture
    float RaisedBy = 0;                        // units that the picture is higher, for what covers its lower edge

private:
    void Started() override;
    void LateStep(float seconds) override;
    void TurnByFinger();
    Vector3 BesideWords() const;

    Vector2 AngleClamp_{-8, 8};                // degrees that it turns to both sides
    Ref<Light> DirectionalLight_;              // the room's sun; may be none
    Event<Vector2> CameraShake_;               // for so many seconds, by so many metres
    float ShakeSeconds_ = 0.5f, ShakeStrength_ = 0.2f;
    bool mEnabled = false, mFocusing = false;
    int mNumberOfTurnsWithoutDragging = 0;
    Vector3 mStart;
    float mPitch = 0, mTurn = 0, mWanted = 0;
    float mRaised = 0;
    float mNear = 0;                           // 0 sees the room, 1 the thing
    Vector3 mThing;
    std::vector<Vector3> mPeople;              // where they stand meanwhile
    float mAway = 0;                           // 1 sees what the room's other camera sees
    Vector3 mOther;                            // where that is
    float mOtherPitch = 0;
    DESCRIBED(NASCameraControl);
};

}
