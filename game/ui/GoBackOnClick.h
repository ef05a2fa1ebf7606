// Put this on the back button of a screen that doesn't use the shared back button (BtnBackWidgets). A press calls Back() of the active
// screen.
#pragma once
#include "game/Game.h"

class GoBackOnClick : public Component {
    void Created() override;
    void GoBack();
    DESCRIBED(GoBackOnClick);
};
