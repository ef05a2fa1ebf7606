#include "game/nas/room/NASCameraControl.h"
#include "engine/core/Describe.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Input.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/Screen.h"
#include "engine/space/Light.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/kernel/Manager.h"
#include "game/nas/room/NASCameraController.h"
#include "game/nas/room/RoomThing.h"
#include <algorithm>
#include <cmath>

namespace Tarnwick::NAS {

DESCRIBE(NASCameraControl, MEMBER(AngleClamp_), MEMBER(DirectionalLight_), MEMBER(CameraShake_), MEMBER(ShakeSeconds_),
    MEMBER(ShakeStrength_), MEMBER(RaisedBy))

void NASCameraControl::Started() {
    mStart = transform().position();
    mPitch = transform().rotation().eulerAngles().x;
    if (auto city = LocationHandler::Get()) SetCameraSkyBox(city->CurrentTimeofDay());
}

void NASCameraControl::SetCameraSkyBox(TimeOfDay time) {
    if (!DirectionalLight_) return;
    DirectionalLight_->hour = time == TimeOfDay::Night ? 21.5f : 13.f;
    DirectionalLight_->isWinter = time == TimeOfDay::Winter;
}

float NASCameraControl::ClampAngle(float angle, float from, float to) {
    if (angle < 0) angle += 360;
    if (angle > 180 && from <= to) return std::max(angle, from + 360);
    return angle <= from ? from : std::min(angle, to);
}

void NASCameraControl::FocusOnObject(Ref<Object> thing, Vector3 offset) {
    mThing = thing->transform.worldPosition() - offset;
    mThing.z = std::min(mThing.z, 0.4f);       // never in between those that stand before it
    mPeople.clear();
    for (auto& each : world().findAll<RoomThing>())
        if (each->Picture() && each->Picture()->findBelow<Puppet>()) mPeople.push_back(each->transform().worldPosition());
    mFocusing = true;
    ++mNumberOfTurnsWithoutDragging;
    auto tips = manager<ITips>();
    if (!tips || tips->GetTipValue(NASTipID::DragLeftAndRight) >= mNumberOfTurnsWithoutDragging) return;
    tips->SendTipCall(NASTipID::DragLeftAndRight, false);
    mNumberOfTurnsWithoutDragging = 0;
}

void NASCameraControl::TurnByFinger() {
    constexpr float degreesInUnit = 0.1f;
    auto tips = manager<ITips>();
    for (auto& finger : input().touches()) {
        if (!finger.isDown || finger.object) continue;
        if (mFocusing || finger.moved.length() <= 1) continue;
        mWanted = std::clamp(mWanted - finger.moved.x * degreesInUnit, AngleClamp_.x, AngleClamp_.y);
        mNumberOfTurnsWithoutDragging = 0;
        if (tips) tips->DismissTipOfId(NASTipID::DragLeftAndRight);
    }
}

// As near as those at the left allow. The picture's edge and the hero's portrait hide nobody who could be talked to, and the words don't
// hide the thing.
Vector3 NASCameraControl::BesideWords() const {
    constexpr float words = 568, halfThing = 130, halfPerson = 110, nearest = 0.72f, farthest = 1.1f;
    float half = screen().size().x / 2, unit = object().findBelow<Camera>()->unitAt(1);
    for (float near = nearest;; near += 0.04f) {
        Vector3 place = mThing + Vector3(0.5f, 0.15f, 0) + mStart * near;
        float most = place.x, least = mThing.x - (half - words - halfThing) * unit * (mThing.z - place.z);
        for (auto& who : mPeople) most = std::min(most, who.x + (half - halfPerson) * unit * (who.z - place.z));
        if (most < least && near < farthest) continue;
        place.x = std::max(most, least);
        return place;
    }
}

void NASCameraControl::LateStep(float seconds) {
    if (mEnabled) TurnByFinger();
    auto part = [&](float pace) { return 1 - std::exp(-seconds * pace); };
    mTurn += (mWanted - mTurn) * part(8);
    mNear += ((mFocusing ? 1 : 0) - mNear) * part(5);
    mRaised += (RaisedBy - mRaised) * part(5);
    float lower = std::atan(mRaised * object().findBelow<Camera>()->unitAt(1)) * 57.29578f;

    // Around the middle of the floor, so that what stands there stays in the picture.
    Vector3 wide = Quaternion::euler({0, mTurn, 0}) * mStart;
    Vector3 close = IsBesideWords ? BesideWords() : mThing * 0.5f + mStart * 0.92f;
    Vector3 place = wide + (close - wide) * mNear;

    auto cameras = NASCameraController::Get();
    if (auto other = cameras ? cameras->GetMainCamera() : nullptr) {
        mOther = other->transform.worldPosition();
        mOtherPitch = other->transform.worldRotation().eulerAngles().x;
        mAway += (1 - mAway) * part(6);
    } else {
        mAway -= mAway * part(6);
    }
    transform().setPosition(place + (mOther - place) * mAway);
    transform().setRotation(Quaternion::euler({mPitch + lower + (mOtherPitch - mPitch) * mAway, mTurn * (1 - mNear) * (1 - mAway), 0}));
}

}
