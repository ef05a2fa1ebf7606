// Its figure is whoever plays.
//
//   <Puppet pose="Cheering"/><PlayersHero/>
#pragma once
#include "game/Game.h"

class PlayersHero : public Component {
    void Enabled() override;
    DESCRIBED(PlayersHero);
};
