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
    mStartPosition = transform().position();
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
    mFocusPosition = thing->transform.worldPosition() - offset;
    mFocusPosition.z = std::min(mFocusPosition.z, 0.4f);       // otherwise the camera would move in between the objects in front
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
    constexpr float degreesPerUnit = 0.1f;
    auto tips = manager<ITips>();
    // A drag that begins on a thing turns the view, too, unless it takes the thing's name.
    auto isTaken = [](const Pointer& finger) {
        auto thing = finger.object ? finger.object->findAbove<RoomThing>() : nullptr;
        return finger.object && (!thing || (thing->NameLabel && thing->NameLabel->isDragged()));
    };
    for (auto& finger : input().touches()) {
        if (!finger.isDown || isTaken(finger)) continue;
        if (mFocusing || finger.moved.length() <= 1 || !Input::isDrag(finger)) continue;
        mTurnGoal = std::clamp(mTurnGoal - finger.moved.x * degreesPerUnit, AngleClamp_.x, AngleClamp_.y);
        mNumberOfTurnsWithoutDragging = 0;
        if (tips) tips->DismissTipOfId(NASTipID::DragLeftAndRight);
    }
}

// Returns a position for the camera that is as close to the thing as possible. The words on the right mustn't hide the thing, and nobody
// should be cut off at the left edge. If no position is good for both, people may be cut off.
Vector3 NASCameraControl::PositionBesideWords() const {
    constexpr float wordsWidth = 568, halfThing = 130, halfPerson = 110, nearest = 0.72f, farthest = 1.1f;
    float half = screen().size().x / 2, unit = object().findBelow<Camera>()->unitAt(1);
    for (float distance = nearest;; distance += 0.04f) {
        Vector3 place = mFocusPosition + Vector3(0.5f, 0.15f, 0) + mStartPosition * distance;
        float maxX = place.x, minX = mFocusPosition.x - (half - wordsWidth - halfThing) * unit * (mFocusPosition.z - place.z);
        for (auto& person : mPeople) maxX = std::min(maxX, person.x + (half - halfPerson) * unit * (person.z - place.z));
        if (maxX < minX && distance < farthest) continue;
        place.x = std::max(maxX, minX);
        return place;
    }
}

void NASCameraControl::LateStep(float seconds) {
    if (mEnabled) TurnByFinger();
    auto smoothing = [&](float pace) { return 1 - std::exp(-seconds * pace); };
    mTurn += (mTurnGoal - mTurn) * smoothing(8);
    mFocusProgress += ((mFocusing ? 1 : 0) - mFocusProgress) * smoothing(5);
    mRaised += (RaisedBy - mRaised) * smoothing(5);
    float extraPitch = std::atan(mRaised * object().findBelow<Camera>()->unitAt(1)) * 57.29578f;

    // Turns around the middle of the floor, so that objects there stay in the picture.
    Vector3 widePosition = Quaternion::euler({0, mTurn, 0}) * mStartPosition;
    Vector3 closePosition = MakesRoomForWords ? PositionBesideWords() : mFocusPosition * 0.5f + mStartPosition * 0.92f;
    Vector3 place = widePosition + (closePosition - widePosition) * mFocusProgress;

    auto cameras = NASCameraController::Get();
    if (auto other = cameras ? cameras->GetMainCamera() : nullptr) {
        mOtherCameraPosition = other->transform.worldPosition();
        mOtherCameraPitch = other->transform.worldRotation().eulerAngles().x;
        mOtherCameraProgress += (1 - mOtherCameraProgress) * smoothing(6);
    } else {
        mOtherCameraProgress -= mOtherCameraProgress * smoothing(6);
    }
    transform().setPosition(place + (mOtherCameraPosition - place) * mOtherCameraProgress);
    transform().setRotation(Quaternion::euler({mPitch + extraPitch + (mOtherCameraPitch - mPitch) * mOtherCameraProgress,
        mTurn * (1 - mFocusProgress) * (1 - mOtherCameraProgress), 0}));
}

}
