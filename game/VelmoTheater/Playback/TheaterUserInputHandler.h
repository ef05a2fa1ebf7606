// Raises OnClickMouseButton for taps anywhere on the screen, but at most once in half a second, because many children tap twice.
#pragma once
#include "game/Game.h"

class TheaterUserInputHandler : public Component {
public:
    static constexpr float TimeLimit = 0.5f;
    Event<> OnClickMouseButton;

private:
    void Step(float seconds) override;
    float mTimtCount = 0;                      // seconds until the next tap is accepted
    bool mIsTouched = false;                   // true: the finger went down while the comic was visible
    DESCRIBED(TheaterUserInputHandler);
};
