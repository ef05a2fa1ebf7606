// Looks into a room. A finger that drags beside all words turns it a little to both sides; it can go nearer to one thing.
#pragma once
#include "game/Game.h"

class RoomCamera : public Component {
public:
    float widest = 8;                          // degrees that it turns to both sides
    float raises = 0;                          // units that the picture is higher, for what covers its lower edge

    // Goes nearer, to a part of its distance, and has the thing so far aside from where the middle of the floor was, in metres.
    void FocusOn(Ref<Object>, Vector2 aside = {}, float distance = 0.72f);
    void UnFocus() { mFocus = nullptr; }

private:
    void Started() override;
    void LateStep(float seconds) override;

    Vector3 mStart;
    float mPitch = 0, mTurn = 0, mWanted = 0;
    float mRaised = 0;
    float mNear = 0;                           // 0 sees the room, 1 the thing
    Ref<Object> mFocus;
    Vector3 mThing;
    Vector2 mAside;
    float mDistance = 1;
    DESCRIBED(RoomCamera);
};
