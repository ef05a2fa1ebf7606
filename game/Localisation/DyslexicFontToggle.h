// On a Toggle: on means the font that is easier to read with dyslexia.
#pragma once
#include "game/Game.h"

class DyslexicFontToggle : public Component {
    void Created() override;
    void Enabled() override;
    void Choose(bool isOn);
    DESCRIBED(DyslexicFontToggle);
};
