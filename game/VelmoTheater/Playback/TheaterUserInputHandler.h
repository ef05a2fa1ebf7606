// Hears taps anywhere on the screen, at most one in half a second: children tap twice.
#pragma once
#include "game/Game.h"

class TheaterUserInputHandler : public Component {
public:
    static constexpr float TimeLimit = 0.5f;
    Event<> OnClickMouseButton;

private:
    void Step(float seconds) override;
    float mTimtCount = 0;                      // until taps count again
    bool mIsTouched = false;                   // by a finger that has come down on the comic, and not before it
    DESCRIBED(TheaterUserInputHandler);
};
