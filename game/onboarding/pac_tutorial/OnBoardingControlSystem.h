// Tells a new player how the hero runs, and lets them go. Who knows it doesn't meet it.
#pragma once
#include "game/Game.h"

class OnBoardingControlSystem : public Component {
    void Started() override;
    Routine StartOnBoarding();
    DESCRIBED(OnBoardingControlSystem);
};
