#include "game/minigames/skill/CircleSpriteRotation.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "game/audio/GameSFX.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(CircleSpriteRotation, MEMBER(OnRevolution))

float CircleSpriteRotation::AngleOf(const Pointer& pointer) const {
    auto centre = screen().toScreen(object(), transform().worldPosition());
    auto offset = pointer.position - centre.value_or(Vector2{});
    return std::atan2(offset.y, offset.x) * 180 / std::numbers::pi_v<float>;
}

void CircleSpriteRotation::DragStarted(const Pointer& pointer) { mFingerAngle = AngleOf(pointer); }

void CircleSpriteRotation::Dragged(const Pointer& pointer) {
    constexpr float circle = 360, quarter = 90;
    float angle = AngleOf(pointer), toRight = std::remainder(std::exchange(mFingerAngle, angle) - angle, circle);
    transform().setRotation(Quaternion::euler({0, 0, transform().rotation().eulerAngles().z - toRight}));
    float before = std::exchange(mTurnedAngle, std::max(0.f, mTurnedAngle + toRight));
    if (std::floor(mTurnedAngle / quarter) > std::floor(before / quarter)) PlayFX(GameSFX::SFX::SELECT_WORD_BUTTON);
    if (mTurnedAngle < circle) return;
    mTurnedAngle = 0;
    OnRevolution();
}
