#include "engine/space/Agent.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/space/NavigationMesh.h"
#include "engine/space/Space.h"
#include <algorithm>
#include <cmath>

namespace engine {
namespace {
constexpr float near = 0.3f;                   // so far from the mesh it still counts as on it
Vector3 level(Vector3 v) { return {v.x, 0, v.z}; }
}

// The mesh may be another one now.
void Agent::Enabled() {
    mWay.clear();
    mDestination = transform().worldPosition();
}

bool Agent::isOnMesh() const {
    auto mesh = NavigationMesh::current();
    Vector3 here = transform().worldPosition();
    auto on = mesh && isActive() ? mesh->nearest(here, areas, near) : std::nullopt;
    return on && level(*on - here).length() <= near;
}

bool Agent::setDestination(Vector3 to) {
    if (!isOnMesh()) return false;
    mDestination = to;
    mWay = NavigationMesh::current()->way(transform().worldPosition(), to, areas);
    return true;
}

bool Agent::warp(Vector3 to) {
    auto mesh = NavigationMesh::current();
    auto on = mesh ? mesh->nearest(to, areas) : std::nullopt;
    if (!on) return false;
    mWay.clear();
    mDestination = *on;
    auto ground = space().hit(*on + Vector3(0, 1, 0), {0, -1, 0}, 3, {"Ground"});
    transform().setWorldPosition(ground ? ground->point : *on);
    return true;
}

void Agent::Step(float seconds) {
    mVelocity = {};
    if (mIsStopped || mWay.empty() || seconds <= 0) return;
    Vector3 start = transform().worldPosition(), here = start;
    float left = speed * seconds;
    while (left > 0 && !mWay.empty()) {
        Vector3 rest = level(mWay.front() - here);
        float part = std::min(left, rest.length());
        here += rest.normalized() * part;
        left -= part;
        if (rest.length() - part < 0.001f) mWay.erase(mWay.begin());
        else break;
    }
    mVelocity = level(here - start) * (1 / seconds);
    // The mesh is rough in height; the ground itself is not.
    auto ground = space().hit({here.x, start.y + 1, here.z}, {0, -1, 0}, 3, {"Ground"});
    if (ground) here.y = start.y + std::clamp(ground->point.y - start.y, -4 * seconds, 4 * seconds);
    transform().setWorldPosition(here);
    turnTo(mVelocity, seconds);
}

void Agent::turnTo(Vector3 direction, float seconds) {
    if (direction == Vector3() || turning <= 0) return;
    auto goal = Quaternion::look(direction), now = transform().worldRotation();
    float cosine = std::clamp(dot(goal * Vector3(0, 0, 1), now * Vector3(0, 0, 1)), -1.f, 1.f), rest = std::acos(cosine) * 57.29578f;
    transform().setWorldRotation(rest <= turning * seconds ? goal : slerp(now, goal, turning * seconds / rest));
}

DESCRIBE(Agent, MEMBER(speed), MEMBER(turning), MEMBER(areas))

}
