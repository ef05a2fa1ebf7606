#include "game/ui/VelmoText.h"
#include "engine/core/Describe.h"
#include "game/Localisation/FontManager.h"

DESCRIBE(VelmoText, BASE(Label), MEMBER(mStartingFontSize))

void VelmoText::SetUpFontSize() {
    if (mStartingFontSize == 0) mStartingFontSize = int(size);
}

void VelmoText::SetText(const std::string& newText) {
    if (auto fonts = FontManager::Get()) {
        SetUpFontSize();
        fonts->ModifyFont(*this, mStartingFontSize);
    }
    text = newText;
}
