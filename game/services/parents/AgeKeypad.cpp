#include "game/services/parents/AgeKeypad.h"

AgeKeypad::Answer AgeKeypad::ButtonPressed(int button) {
    if (IsPausing()) return Answer::None;
    if (button == Exit) return Answer::Leave;
    if (button == Delete) Clear();
    if (button < Num_0 || button > Num_9 || mNumPos == PIN_LENGTH) return Answer::None;
    mCurrentTry[std::size_t(mNumPos++)] = button;
    if (mNumPos == PIN_LENGTH) mPauseTimer = PAUSE_TIMER_MAX;
    return Answer::None;
}

AgeKeypad::Answer AgeKeypad::Step(float seconds, int currentYear) {
    if (!IsPausing()) return Answer::None;
    mPauseTimer -= seconds;
    if (IsPausing()) return Answer::None;
    Clear();
    int born = 0;
    for (int digit : mCurrentTry) born = born * 10 + digit;
    int age = currentYear - born;
    return age >= youngest && age <= oldest ? Answer::Pass : Answer::Fail;
}
