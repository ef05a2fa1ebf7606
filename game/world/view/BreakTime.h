// Tells the player that the play time set by the parents is over, as soon as the hero isn't busy and no popup is open. The progress of a
// story is always saved, so the game then returns to the front end. A card run isn't saved, so the player can finish the run first.
#pragma once
#include "game/kernel/EnumName.h"

class BreakTime : public Component {           // belongs on the screens of walks and card runs
    void Enabled() override { mQuietFor = 0; }
    void Step(float seconds) override;
    void GoHome();
    EnumName Mode; // the message only appears in this mode of the game, and so not in the tutorial, which is another mode
    bool EndsAtOnce = false;                   // true: closing the message returns to the front end; false: the player can play on
    float mQuietFor = 0;                       // seconds since the hero was last busy, or a popup was open
    bool mWasShown = false;
    DESCRIBED(BreakTime);
};
