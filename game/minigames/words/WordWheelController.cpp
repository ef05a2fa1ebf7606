#include "game/minigames/words/WordWheelController.h"
#include "engine/core/Describe.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(WordWheelController, MEMBER(WheelRadius_), MEMBER(Wheel_))

void WordWheelController::LateStep(float seconds) {
    mTurn = std::max(0.f, mTurn - 1.6f * seconds);
    SetUpButtonPositions();
}

void WordWheelController::SetUpButtonPositions() {
    constexpr float circle = 2 * std::numbers::pi_v<float>;
    auto buttons = object().children();
    auto count = float(buttons.size());
    float first = buttons.size() < 3 ? circle / 2 : circle / 4, rest = mTurn * mTurn * circle * 0.6f;
    if (buttons.size() == 4) first += circle / 8;              // none at the very bottom
    if (Wheel_) first += Wheel_->transform.rotation().eulerAngles().z * circle / 360;
    float radius = WheelRadius_ * (1 + 0.08f * std::max(0.f, count - 3));
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        float angle = first + rest - circle * float(i) / count;
        buttons[i]->transform.setPosition(Vector2{std::cos(angle), std::sin(angle)} * radius);
    }
}
