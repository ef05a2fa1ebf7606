#include "game/VelmoTheater/WritersToolBubbleTail.h"
#include "engine/core/Describe.h"
#include <cmath>
#include <numbers>

DESCRIBE(WritersToolBubbleTail, MEMBER(Position), MEMBER(Rotation), MEMBER(Length), MEMBER(HasMoved))

using namespace engine;

WritersToolBubbleTail WritersToolBubbleTail::Between(Vector2 base, Vector2 tip, bool isFlipped) {
    Vector2 way = tip - base;
    float turn = std::atan2(way.x, -way.y) * 180 / std::numbers::pi_v<float>;
    return {base, Quaternion::euler(isFlipped ? Vector3(0, 180, -turn) : Vector3(0, 0, turn)), way.length(), true};
}

bool WritersToolBubbleTail::IsFlipped() const { return (Rotation * Vector3(0, 0, 1)).z < 0; }

Vector2 WritersToolBubbleTail::Tip() const {
    bool isTurned = Rotation.x != 0 || Rotation.y != 0 || Rotation.z != 0 || Rotation.w != 0; // the rotation of a new tail is all zeros
    return Position + ((isTurned ? Rotation : Quaternion()) * Vector3(0, -Length, 0)).xy();
}
