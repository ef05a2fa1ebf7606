// The keypad of the age check, which protects the pages for adults. Adults enter the year in which they were born. The digits are never
// shown.
#pragma once
#include "game/Game.h"
#include <array>
#include <optional>
#include <string>

ENUM(GateAnswer, None, Leave, Pass, Fail)

// Stores the digits that were entered, and checks the year after the fourth digit.
class AgeKeypad {
public:
    enum PINButton { Num_0, Num_9 = 9, Exit, Delete, NUM_BUTTONS };
    using Answer = GateAnswer;

    int oldest = 120, youngest = 18;                       // limits of the accepted age, inclusive
    Answer ButtonPressed(int button);                              // ignored while a year is being checked
    Answer Step(float seconds, int currentYear);           // checks the year one second after its fourth digit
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
