// The gate to what is meant for grown-ups: they type the year in which they were born. The digits are never shown.
#pragma once
#include "game/Game.h"
#include <array>
#include <optional>
#include <string>

ENUM(GateAnswer, None, Leave, Pass, Fail)

// What the gate knows: the digits typed so far, and what becomes of the fourth.
class AgeKeypad {
public:
    enum PINButton { Num_0, Num_9 = 9, Exit, Delete, NUM_BUTTONS };
    using Answer = GateAnswer;

    int oldest = 120, youngest = 18;                       // both are let in
    Answer ButtonPressed(int button);                              // nothing while an attempt is looked at
    Answer Step(float seconds, int currentYear);           // judges the attempt, a moment after its fourth digit
    void Clear() { mNumPos = 0; mPauseTimer = 0; }
    std::string Stars() const { return std::string(std::size_t(mNumPos), '*'); }
    bool IsPausing() const { return mPauseTimer > 0; }

private:
    static constexpr int PIN_LENGTH = 4;
    static constexpr float PAUSE_TIMER_MAX = 1;
    std::array<int, PIN_LENGTH> mCurrentTry{};
    int mNumPos = 0;
    float mPauseTimer = 0;
};
