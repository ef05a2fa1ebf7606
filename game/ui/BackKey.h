// On a button that leads back or closes something: Escape, or the device's own back key, presses it when a finger could.
#pragma once
#include "game/Game.h"

class BackKey : public Component {
    void Step(float) override;
    DESCRIBED(BackKey);
};
