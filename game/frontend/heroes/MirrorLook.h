// On a Puppet: looks and stands as the player chose in the heroes' mirror. The mirror's own one keeps what is chosen there.
//
//   <Puppet pose="Proud"/><MirrorLook IsMirror="true"/>
#pragma once
#include "game/Game.h"

class MirrorLook : public Component {
    void Enabled() override;
    void Step(float seconds) override;
    bool IsMirror = false;
    DESCRIBED(MirrorLook);
};
