// Lowers the music while its object is visible. Used on pages with much to read or to listen to.
#pragma once
#include "game/Game.h"

class LowersMusic : public Component {
    void Enabled() override { start(LowerOnceSeen()); }
    void Disabled() override;
    Routine LowerOnceSeen();
    DESCRIBED(LowersMusic);
};

// Muffles the music while its object is active. Used when the play time is over.
class MufflesMusic : public Component {
    void Enabled() override;
    void Disabled() override;
    float Frequency = 700;                     // in Hz; higher frequencies become quiet
    DESCRIBED(MufflesMusic);
};
