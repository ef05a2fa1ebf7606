// Tells the player once that the game can't be saved (SaveTrouble). The message is in front of everything except the loading screen, so it
// waits until the loading screen is gone.
#pragma once
#include "game/Game.h"

class SaveNotice : public Component {
private:
    void Step(float) override;

    Ref<Object> Root_;
    float mSecondsLeft = 12;                   // time to read the message
    DESCRIBED(SaveNotice);
};
