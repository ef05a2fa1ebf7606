// Shows the active hero in the Puppet of the same object.
//
//   <Puppet pose="Cheering"/><PlayersHero/>
#pragma once
#include "game/Game.h"

class PlayersHero : public Component {
    void Enabled() override;
    DESCRIBED(PlayersHero);
};
