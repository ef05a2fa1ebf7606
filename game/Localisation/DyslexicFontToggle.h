// Put this beside a Toggle. If the player switches the Toggle on, the game uses a font that is easier to read with dyslexia.
#pragma once
#include "game/Game.h"

class DyslexicFontToggle : public Component {
    void Created() override;
    void Enabled() override;
    void Choose(bool isOn);
    DESCRIBED(DyslexicFontToggle);
};
