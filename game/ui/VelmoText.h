// A Label whose size and line spacing fit the font that the player has chosen. If the player chooses another font, the size and the spacing
// change at the next SetText().
#pragma once
#include "engine/screen/Label.h"
#include "game/Game.h"

class VelmoText : public Label {
public:
    void SetText(const std::string& newText);
    void SetUpFontSize(); // remembers the Label's font size from the scene file; only the first call has an effect

private:
    int mStartingFontSize = 0;                             // font size in the scene file; 0: not stored yet
    DESCRIBED(VelmoText);
};
