// Tells a new player how the hero runs, and lets them go. It stands in the street of the first run, and leaves every other at once.
#pragma once
#include "game/Game.h"

class OnBoardingControlSystem : public Component {
public:
    Ref<Object> Ahead;                         // where the first step leads

private:
    void Started() override;
    Routine StartOnBoarding();
    DESCRIBED(OnBoardingControlSystem);
};
