// For developers: beside "01_Main", the game starts in a card run, without logo, film or map.
//
//   ./play development 01_Main Samples/Run                    a run of your choice; `./play development PAC_Run` plays the first one
#pragma once
#include "game/Game.h"
#include "game/kernel/QuenorHeroID.h"

class StartInRun : public Component {
public:
    Text RunId_;                               // none: the first that the map offers
    QuenorHeroID Hero_{};

private:
    void Started() override { start(SetUp()); }
    Routine SetUp();
    DESCRIBED(StartInRun);
};
