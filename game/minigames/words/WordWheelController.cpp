#include "game/minigames/words/WordWheelController.h"
#include "engine/core/Describe.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(WordWheelController, MEMBER(NumberOfButtons_), REQUIRED(ButtonObject_), MEMBER(WheelRadius_), MEMBER(Wider_), MEMBER(Offset_),
    MEMBER(IsClockwise_), MEMBER(KeepsBottomFree_), MEMBER(Wheel_))

void WordWheelController::SpawnButtons(int number) {
    NumberOfButtons_ = number;
    ClearChildObjectsImmidiate(object());
    for (int i = 0; i < number; ++i) instantiate(ButtonObject_, &object());
}

void WordWheelController::LateStep(float seconds) {
    if (int(object().childCount()) != NumberOfButtons_) SpawnButtons(NumberOfButtons_);
    mTurn = std::max(0.f, mTurn - 1.6f * seconds);
    SetUpButtonPositions();
}

void WordWheelController::SetUpButtonPositions() {
    constexpr float circle = 2 * std::numbers::pi_v<float>;
    auto buttons = object().children();
    auto count = float(buttons.size());
    float offset = Offset_ * circle / 360, first = buttons.size() < 3 ? -2 * offset : -offset, rollAngle = mTurn * mTurn * circle * 0.6f;
    if (KeepsBottomFree_ && buttons.size() == 4) first += circle / 8;
    if (Wheel_) first += Wheel_->transform.rotation().eulerAngles().z * circle / 360;
    float radius = WheelRadius_ * (1 + Wider_ * std::max(0.f, count - 3)), step = (IsClockwise_ ? -circle : circle) / count;
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        float angle = first + rollAngle + step * float(i);
        buttons[i]->transform.setPosition(Vector2{std::cos(angle), std::sin(angle)} * radius);
    }
}
