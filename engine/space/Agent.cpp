#include "engine/space/Agent.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/space/NavigationMesh.h"
#include "engine/space/Space.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {
constexpr float meshTolerance = 0.3f;          // distance from the mesh at which an agent still counts as on it
Vector3 horizontal(Vector3 v) { return {v.x, 0, v.z}; }
}

// Forgets the old path, because the mesh may have changed while the agent was disabled.
void Agent::Enabled() {
    mPath.clear();
    mDestination = transform().worldPosition();
}

bool Agent::isOnMesh() const {
    auto mesh = NavigationMesh::current();
    Vector3 position = transform().worldPosition();
    auto nearest = mesh && isActive() ? mesh->nearest(position, areas, meshTolerance) : std::nullopt;
    return nearest && horizontal(*nearest - position).length() <= meshTolerance;
}

bool Agent::setDestination(Vector3 to) {
    if (!isOnMesh()) return false;
    mDestination = to;
    mPath = NavigationMesh::current()->findPath(transform().worldPosition(), to, areas);
    return true;
}

bool Agent::warp(Vector3 to) {
    auto mesh = NavigationMesh::current();
    auto nearest = mesh ? mesh->nearest(to, areas) : std::nullopt;
    if (!nearest) return false;
    mPath.clear();
    mDestination = *nearest;
    auto ground = space().hit(*nearest + Vector3(0, 1, 0), {0, -1, 0}, 3, {"Ground"});
    transform().setWorldPosition(ground ? ground->point : *nearest);
    return true;
}

void Agent::Step(float seconds) {
    mVelocity = {};
    if (mIsStopped || mPath.empty() || seconds <= 0) return;
    Vector3 start = transform().worldPosition(), position = start;
    float distanceLeft = speed * seconds;
    while (distanceLeft > 0 && !mPath.empty()) {
        Vector3 toCorner = horizontal(mPath.front() - position);
        float part = std::min(distanceLeft, toCorner.length());
        position += toCorner.normalized() * part;
        distanceLeft -= part;
        if (toCorner.length() - part < 0.001f) mPath.erase(mPath.begin());
        else break;
    }
    mVelocity = horizontal(position - start) * (1 / seconds);
    // The mesh's heights are only approximate, so the exact height comes from the Ground colliders.
    auto ground = space().hit({position.x, start.y + 1, position.z}, {0, -1, 0}, 3, {"Ground"});
    // Speed at which an agent rises onto a kerb, in units per second; without it, the agent would jump.
    constexpr float climbSpeed = 4;
    if (ground) position.y = start.y + std::clamp(ground->point.y - start.y, -climbSpeed * seconds, climbSpeed * seconds);
    transform().setWorldPosition(position);
    turnTo(mVelocity, seconds);
}

void Agent::turnTo(Vector3 direction, float seconds) {
    if (direction == Vector3() || turning <= 0) return;
    auto goal = Quaternion::look(direction), now = transform().worldRotation();
    float cosine = std::clamp(dot(goal * Vector3(0, 0, 1), now * Vector3(0, 0, 1)), -1.f, 1.f), angleLeft = std::acos(cosine) * 57.29578f;
    transform().setWorldRotation(angleLeft <= turning * seconds ? goal : slerp(now, goal, turning * seconds / angleLeft));
}

DESCRIBE(Agent, MEMBER(speed), MEMBER(turning), MEMBER(areas))

}
