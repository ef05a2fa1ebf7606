// Shows the player's own hero in the Puppet of the same object, even while a friend has taken over in an encounter.
//
//   <Puppet pose="Cheering"/><PlayersHero/>
#pragma once
#include "game/Game.h"

class PlayersHero : public Component {
    void Enabled() override;
    DESCRIBED(PlayersHero);
};
