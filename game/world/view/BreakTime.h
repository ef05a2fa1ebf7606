// The time that grown-ups have set ends while the hero is under way: at the next quiet moment the player hears of it. A story is saved
// wherever it stands, so it leads home; a card run isn't, so that it may be played to its end.
#pragma once
#include "game/kernel/EnumName.h"

class BreakTime : public Component {           // on the walk's screen
    void Enabled() override { mQuietFor = 0; }
    void Step(float seconds) override;
    void GoHome();
    EnumName Mode;                             // this one's walks; others, as the first steps, are left in peace
    bool EndsAtOnce = false;
    float mQuietFor = 0;                       // seconds
    bool mWasSaid = false;
    DESCRIBED(BreakTime);
};
