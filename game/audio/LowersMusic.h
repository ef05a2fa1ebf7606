// On what has much to read, or to listen to: the music is lower while its object is seen.
#pragma once
#include "game/Game.h"

class LowersMusic : public Component {
    void Enabled() override { start(LowerOnceSeen()); }
    void Disabled() override;
    Routine LowerOnceSeen();
    DESCRIBED(LowersMusic);
};

// Where play is over for today: the music goes on behind a wall.
class MufflesMusic : public Component {
    void Enabled() override;
    void Disabled() override;
    float Frequency = 700;                     // Hz; what is higher is hardly heard
    DESCRIBED(MufflesMusic);
};
