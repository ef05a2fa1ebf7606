// On a button: a press goes back, wherever the screen in front says that is. For screens with a back button of their own.
#pragma once
#include "game/Game.h"

class WayBack : public Component {
    void Created() override;
    void GoBack();
    DESCRIBED(WayBack);
};
