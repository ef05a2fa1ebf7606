#include "game/minigames/skill/CircleSpriteRotation.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "game/audio/QuenorSpecificAudio.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(CircleSpriteRotation, MEMBER(OnRevolution))

float CircleSpriteRotation::AngleOf(const Pointer& pointer) const {
    auto middle = screen().toScreen(object(), transform().worldPosition());
    auto away = pointer.position - middle.value_or(Vector2{});
    return std::atan2(away.y, away.x) * 180 / std::numbers::pi_v<float>;
}

void CircleSpriteRotation::DragStarted(const Pointer& pointer) { mFinger = AngleOf(pointer); }

void CircleSpriteRotation::Dragged(const Pointer& pointer) {
    constexpr float circle = 360, side = 90;
    float angle = AngleOf(pointer), toRight = std::remainder(std::exchange(mFinger, angle) - angle, circle);
    transform().setRotation(Quaternion::euler({0, 0, transform().rotation().eulerAngles().z - toRight}));
    float before = std::exchange(mTurned, std::max(0.f, mTurned + toRight));
    if (std::floor(mTurned / side) > std::floor(before / side)) PlayFX(GameSFX::SFX::SELECT_WORD_BUTTON);
    if (mTurned < circle) return;
    mTurned = 0;
    OnRevolution();
}
