// Shows the player's hero in a picture that is part of a panel. In a saved panel, the picture shows the hero of that story, even if the
// player has chosen another hero since.
//
//   <Puppet pose="Jump" face="Joy"/><HeroInPicture/>
#pragma once
#include "game/Game.h"

class HeroInPicture : public Component {
public:
    std::string role = "HERO";                 // the character in the picture: "HERO" or "AlterEgo"

private:
    void Enabled() override;
    DESCRIBED(HeroInPicture);
};
