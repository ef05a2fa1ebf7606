// A label that follows the player's choice of font, with every text that it is given.
#pragma once
#include "engine/screen/Label.h"
#include "game/Game.h"

class VelmoText : public Label {
public:
    void SetText(const std::string& newText);
    void SetUpFontSize();                                  // remembers the size that the scene gave it, once

private:
    int mStartingFontSize = 0;                             // 0: not known yet
    DESCRIBED(VelmoText);
};
