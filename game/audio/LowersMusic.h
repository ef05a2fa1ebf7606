// On what has much to read, or to listen to: the music is lower while its object is seen.
#pragma once
#include "game/Game.h"

class LowersMusic : public Component {
    void Enabled() override;
    void Disabled() override;
    DESCRIBED(LowersMusic);
};
