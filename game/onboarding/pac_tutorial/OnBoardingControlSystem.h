// In the first card run: explains how to move the hero, and then lets the player do it. In all other runs, this object is destroyed.
#pragma once
#include "game/Game.h"

class OnBoardingControlSystem : public Component {
    void Started() override;
    Routine StartOnBoarding();
    DESCRIBED(OnBoardingControlSystem);
};
