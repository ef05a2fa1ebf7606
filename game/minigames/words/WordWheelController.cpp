#include "game/minigames/words/WordWheelController.h"
#include "engine/core/Describe.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(WordWheelController, MEMBER(WheelRadius_))

void WordWheelController::LateStep(float seconds) {
    mTurn = std::max(0.f, mTurn - 1.6f * seconds);
    SetUpButtonPositions();
}

void WordWheelController::SetUpButtonPositions() {
    constexpr float circle = 2 * std::numbers::pi_v<float>;
    auto buttons = object().children();
    float first = buttons.size() < 3 ? circle / 2 : circle / 4, rest = mTurn * mTurn * circle * 0.6f;
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        float angle = first + rest - circle * float(i) / float(buttons.size());
        buttons[i]->transform.setPosition(Vector2{std::cos(angle), std::sin(angle)} * WheelRadius_);
    }
}
