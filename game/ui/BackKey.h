// On a button that leads back or closes something: Escape, or the device's own back key, presses it when a finger could.
#pragma once
#include "game/Game.h"

class BackKey : public Component {
public:
    static bool IsUnheard();                   // for a LateStep: the key has just gone down, and no such button can be touched

private:
    void Step(float) override;
    DESCRIBED(BackKey);
};
