#include "game/nas/room/RoomCamera.h"
#include "engine/core/Describe.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include <algorithm>
#include <cmath>

DESCRIBE(RoomCamera, MEMBER(widest), MEMBER(raises))

void RoomCamera::Started() {
    mStart = transform().position();
    mPitch = transform().rotation().eulerAngles().x;
}

void RoomCamera::FocusOn(Ref<Object> thing, Vector2 aside, float distance) {
    mFocus = thing;
    mThing = thing->transform.worldPosition();
    mThing.z = std::min(mThing.z, 0.4f);       // never in between those that stand before it
    mAside = aside;
    mDistance = distance;
}

void RoomCamera::LateStep(float seconds) {
    constexpr float degreesInUnit = 0.03f;
    for (auto& finger : input().touches())
        if (finger.isDown && !finger.object) mWanted = std::clamp(mWanted - finger.moved.x * degreesInUnit, -widest, widest);
    auto part = [&](float pace) { return 1 - std::exp(-seconds * pace); };
    mTurn += (mWanted - mTurn) * part(8);
    mNear += ((mFocus ? 1 : 0) - mNear) * part(5);
    mRaised += (raises - mRaised) * part(5);
    float lower = std::atan(mRaised * object().get<Camera>()->unitAt(1)) * 57.29578f;

    // Around the middle of the floor, so that what stands there stays in the picture.
    Vector3 wide = Quaternion::euler({0, mTurn, 0}) * mStart;
    Vector3 close = mThing - Vector3(mAside.x, mAside.y, 0) + mStart * mDistance;
    transform().setPosition(wide + (close - wide) * mNear);
    transform().setRotation(Quaternion::euler({mPitch + lower, mTurn * (1 - mNear), 0}));
}
