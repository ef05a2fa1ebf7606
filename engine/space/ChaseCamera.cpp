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
// Returns the fraction of the remaining distance to move within `seconds`, so that the speed doesn't depend on the frame rate.
float eased(float seconds, float pace) { return 1 - std::exp(-seconds * pace); }

// Moves `value` towards `goal`: by `part` of the way, but at least by `least`, so that it arrives soon. As long as the camera moves at all,
// the whole street is drawn again in each frame.
void approach(float& value, float goal, float part, float least) {
    float way = goal - value;
    value = std::abs(way) <= least ? goal : value + std::copysign(std::max(std::abs(way) * part, least), way);
}

Ref<House> houseOf(const Space::Hit& hit) { return hit.collider->object().get<House>(); }
}

void ChaseCamera::snap() {
    if (!target) return;
    mHeading = heading;
    mDistance = distance;
    mMiddle = mLastPosition = target->transform.worldPosition();
    mZoom = 1;
    updateTransform();
}

void ChaseCamera::LateStep(float seconds) {
    if (!target || seconds <= 0) return;
    Vector3 now = target->transform.worldPosition(), moved = now - mLastPosition;
    mLastPosition = now;
    constexpr float jump = 5;                  // if the target moves farther than this in one frame, it was teleported
    if (moved.length() > jump) return snap();

    Vector3 right = Quaternion::euler({0, mHeading, 0}) * Vector3(1, 0, 0);
    float aside = dot(moved, right) / seconds;
    bool isRunning = moved.length() / seconds > 0.5f;
    if (std::abs(aside) > 1) mSide += ((aside > 0 ? 1 : -1) - mSide) * eased(seconds, 1.4f);
    approach(mZoom, isRunning ? 0 : 1, eased(seconds, 1.6f), 0.15f * seconds);
    approach(mHeading, mHeading + std::remainder(heading - mHeading, 360.f), eased(seconds, 2), 0.5f * seconds);
    approach(mDistance, distance, eased(seconds, 3), 0.1f * seconds);
    mMiddle += (now - mMiddle) * eased(seconds, 5);
    if ((now - mMiddle).length() < 0.004f) mMiddle = now;
    updateTransform();
    foldHouses();
    mThings.fade(transform(), mLastPosition, seconds);
}

void ChaseCamera::updateTransform() {
    auto camera = object().findBelow<Camera>();
    float aspectRatio = camera ? camera->aspectRatio() : 16 / 9.f;
    float yaw = mHeading + swing * mSide;
    Quaternion look = Quaternion::euler({pitch, yaw, 0});
    Vector3 right = Quaternion::euler({0, yaw, 0}) * Vector3(1, 0, 0);
    Vector3 middle = mMiddle + Vector3(0, height - 0.35f * mZoom, 0) + right * (lead * mSide * std::min(1.f, aspectRatio * 9 / 16));
    transform().setWorldPosition(middle - look * Vector3(0, 0, mDistance * (1 - 0.12f * mZoom)));
    transform().setWorldRotation(look);
}

// Folds houses that hide the target, or the part of the open street on both sides of the target that is in the picture. Also folds houses
// that would fill the picture because they are right in front of the camera.
void ChaseCamera::foldHouses() {
    auto camera = object().findBelow<Camera>();
    float halfWidth = 2 + (camera ? camera->canvasSize().x * camera->unitAt(distance) / 2 : distance / 2);
    Vector3 eye = transform().worldPosition(), right = transform().worldRotation() * Vector3(1, 0, 0);
    Vector3 middle = mLastPosition + Vector3(0, 1, 0);
    // Folds the houses between a point and the camera. The ray starts at the point, because the camera itself may be inside a house, and
    // a ray doesn't hit the house that it starts in.
    auto fold = [&](Vector3 from) {
        for (auto& hit : space().hits(from, eye - from, (eye - from).length()))
            if (auto house = houseOf(hit)) house->fold();
    };
    for (float height : {-0.8f, 0.f, 0.8f}) fold(middle + Vector3(0, height, 0));
    Vector3 ahead = transform().worldRotation() * Vector3(0, 0, 1);
    for (Vector3 side : {right, -right}) {
        fold(eye + ahead * 6.5f + side * 3.4f);
        float openDistance = halfWidth;
        for (auto& hit : space().hits(middle, side, halfWidth)) if (houseOf(hit)) { openDistance = hit.distance - 0.5f; break; }
        for (float part : {0.3f, 0.65f, 1.f}) if (openDistance > 0) fold(middle + side * (openDistance * part));
    }
}

// A thing is in the way if its drawing crosses a line from the camera to the target. Touchable things, such as signs, are also in the way
// if they are so near that they cover a large part of the picture.
void ThingsInTheWay::fade(const Transform& camera, Vector3 target, float seconds) {
    mRefreshAfter -= seconds;
    if (mRefreshAfter <= 0) {
        mThings = World::current().findAll<Cutout>();
        mRefreshAfter = 1;
    }
    Vector3 eye = camera.worldPosition(), right = camera.worldRotation() * Vector3(1, 0, 0), ahead = cross(right, Vector3(0, 1, 0));
    float targetDistance = dot(target - eye, ahead);
    for (auto& thing : mThings) {
        if (!thing) continue;
        constexpr float margin = 0.4f;         // a thing closer to the target than this is beside it, not in front of it
        Vector3 at = thing->transform().worldPosition();
        float scale = (thing->transform().toWorld(Vector3(0, 1, 0)) - at).length();
        Vector2 size = thing->naturalSize(0) * scale;
        float distance = dot(at - eye, ahead);
        auto hides = [&](float height) {
            Vector3 crossing = eye + (target + Vector3(0, height, 0) - eye) * (distance / targetDistance) - at;
            return std::abs(dot(crossing, right)) < size.x / 2 && crossing.y > 0 && crossing.y < size.y;
        };
        bool fillsPicture = thing->isTouchable && distance < targetDistance * 0.75f && size.y > distance * 0.2f;
        bool isInFront = distance > 0 && distance < targetDistance - margin;
        bool isInTheWay = isInFront && (fillsPicture || hides(0.5f) || hides(1.4f));
        constexpr float fadedOpacity = 0.15f;  // opacity of a thing in the way; the player can still notice it
        thing->opacity += ((isInTheWay ? fadedOpacity : 1) - thing->opacity) * eased(seconds, 7);
    }
}

void ThingsInTheWay::show() { for (auto& thing : mThings) if (thing) thing->opacity = 1; }

DESCRIBE(ChaseCamera, MEMBER(target), MEMBER(heading), MEMBER(distance), MEMBER(height), MEMBER(pitch), MEMBER(swing), MEMBER(lead))

}
