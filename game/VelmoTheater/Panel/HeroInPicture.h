// The player's own hero, in the picture of what the hero did. In a comic that was saved it stays the one who did it.
//
//   <Puppet pose="Jump" face="Joy"/><HeroInPicture/>
#pragma once
#include "game/Game.h"

class HeroInPicture : public Component {
public:
    std::string role = "HERO";                 // or AlterEgo

private:
    void Enabled() override;
    DESCRIBED(HeroInPicture);
};
