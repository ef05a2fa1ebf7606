// Its figure is the hero whom the player has chosen.
//
//   <Puppet pose="Cheering"/><PlayersHero/>
#pragma once
#include "game/Game.h"

class PlayersHero : public Component {
    void Enabled() override;
    DESCRIBED(PlayersHero);
};
