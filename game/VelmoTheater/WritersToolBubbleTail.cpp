#include "game/VelmoTheater/WritersToolBubbleTail.h"
#include "engine/core/Describe.h"
#include <cmath>
#include <numbers>

DESCRIBE(WritersToolBubbleTail, MEMBER(Position), MEMBER(Rotation), MEMBER(Length), MEMBER(HasMoved))

using namespace engine;

WritersToolBubbleTail WritersToolBubbleTail::Between(Vector2 base, Vector2 tip) {
    Vector2 way = tip - base;
    return {base, Quaternion::euler({0, 0, std::atan2(way.x, -way.y) * 180 / std::numbers::pi_v<float>}), way.length(), true};
}

Vector2 WritersToolBubbleTail::Tip() const {
    bool isTurned = Rotation.x != 0 || Rotation.y != 0 || Rotation.z != 0 || Rotation.w != 0;              // nobody has turned a new one
    return Position + ((isTurned ? Rotation : Quaternion()) * Vector3(0, -Length, 0)).xy();
}
