#include "engine/space/ChaseCamera.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/core/World.h"
#include "engine/screen/Camera.h"
#include "engine/space/Cutout.h"
#include "engine/space/House.h"
#include "engine/space/Space.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {
// The part of the way that is left behind after so many seconds, whatever the frame rate.
float eased(float seconds, float pace) { return 1 - std::exp(-seconds * pace); }

Ref<House> houseOf(const Space::Hit& hit) { return hit.collider->object().get<House>(); }
}

void ChaseCamera::snap() {
    if (!target) return;
    mHeading = heading;
    mDistance = distance;
    mMiddle = mLast = target->transform.worldPosition();
    mNear = 1;
    place();
}

void ChaseCamera::LateStep(float seconds) {
    if (!target || seconds <= 0) return;
    Vector3 now = target->transform.worldPosition(), moved = now - mLast;
    mLast = now;
    if (moved.length() > 5) return snap();

    Vector3 right = Quaternion::euler({0, mHeading, 0}) * Vector3(1, 0, 0);
    float aside = dot(moved, right) / seconds;
    bool isRunning = moved.length() / seconds > 0.5f;
    if (std::abs(aside) > 1) mSide += ((aside > 0 ? 1 : -1) - mSide) * eased(seconds, 1.4f);
    mNear += ((isRunning ? 0 : 1) - mNear) * eased(seconds, 1.6f);
    mHeading += std::remainder(heading - mHeading, 360.f) * eased(seconds, 2);
    mDistance += (distance - mDistance) * eased(seconds, 3);
    mMiddle += (now - mMiddle) * eased(seconds, 5);
    place();
    foldHouses();
    mThings.fade(transform(), mLast, seconds);
}

void ChaseCamera::place() {
    auto camera = object().findBelow<Camera>();
    float shape = camera ? camera->shape() : 16 / 9.f;
    float turn = mHeading + swing * mSide;
    Quaternion look = Quaternion::euler({pitch, turn, 0});
    Vector3 right = Quaternion::euler({0, turn, 0}) * Vector3(1, 0, 0);
    Vector3 middle = mMiddle + Vector3(0, height - 0.35f * mNear, 0) + right * (lead * mSide * std::min(1.f, shape * 9 / 16));
    transform().setWorldPosition(middle - look * Vector3(0, 0, mDistance * (1 - 0.12f * mNear)));
    transform().setWorldRotation(look);
}

// They must hide neither the target nor the open street to both sides of it, as far as the picture reaches; and none may fill the
// picture because the camera stands right before it.
void ChaseCamera::foldHouses() {
    auto camera = object().findBelow<Camera>();
    float wide = 2 + (camera ? camera->canvasSize().x * camera->unitAt(distance) / 2 : distance / 2);
    Vector3 eye = transform().worldPosition(), right = transform().worldRotation() * Vector3(1, 0, 0), middle = mLast + Vector3(0, 1, 0);
    // From there to the camera, which may itself stand in a house.
    auto fold = [&](Vector3 from) {
        for (auto& hit : space().hits(from, eye - from, (eye - from).length()))
            if (auto house = houseOf(hit)) house->fold();
    };
    for (float height : {-0.8f, 0.f, 0.8f}) fold(middle + Vector3(0, height, 0));
    Vector3 ahead = transform().worldRotation() * Vector3(0, 0, 1);
    for (Vector3 side : {right, -right}) {
        fold(eye + ahead * 6.5f + side * 3.4f);
        float open = wide;
        for (auto& hit : space().hits(middle, side, wide)) if (houseOf(hit)) { open = hit.distance - 0.5f; break; }
        for (float part : {0.3f, 0.65f, 1.f}) if (open > 0) fold(middle + side * (open * part));
    }
}

// A thing is in the way where its card crosses the line from the camera to the target.
void ThingsInTheWay::fade(const Transform& camera, Vector3 target, float seconds) {
    mLooksAgain -= seconds;
    if (mLooksAgain <= 0) {
        mThings = World::current().findAll<Cutout>();
        mLooksAgain = 1;
    }
    Vector3 eye = camera.worldPosition(), right = camera.worldRotation() * Vector3(1, 0, 0), ahead = cross(right, Vector3(0, 1, 0));
    float far = dot(target - eye, ahead);
    for (auto& thing : mThings) {
        if (!thing) continue;
        constexpr float beside = 0.4f;         // who stands next to it is not behind it
        Vector3 at = thing->transform().worldPosition();
        float scale = (thing->transform().toWorld(Vector3(0, 1, 0)) - at).length();
        Vector2 size = thing->naturalSize(0) * scale;
        float near = dot(at - eye, ahead);
        auto hides = [&](float height) {
            Vector3 crossing = eye + (target + Vector3(0, height, 0) - eye) * (near / far) - at;
            return std::abs(dot(crossing, right)) < size.x / 2 && crossing.y > 0 && crossing.y < size.y;
        };
        bool looms = thing->isTouchable && near < far * 0.75f && size.y > near * 0.2f;       // a sign so close would fill the picture
        bool isInTheWay = near > 0 && near < far - beside && (looms || hides(0.5f) || hides(1.4f));
        constexpr float rest = 0.15f;          // enough to know that it is there
        thing->shown += ((isInTheWay ? rest : 1) - thing->shown) * eased(seconds, 7);
    }
}

void ThingsInTheWay::show() { for (auto& thing : mThings) if (thing) thing->shown = 1; }

DESCRIBE(ChaseCamera, MEMBER(target), MEMBER(heading), MEMBER(distance), MEMBER(height), MEMBER(pitch), MEMBER(swing), MEMBER(lead))

}
