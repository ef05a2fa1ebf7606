#include "game/ui/VelmoText.h"
#include "engine/core/Describe.h"
#include "game/kernel/Manager.h"

DESCRIBE(VelmoText, BASE(Label))

void VelmoText::SetUpFontSize() {
    if (mStartingFontSize == 0) mStartingFontSize = int(size);
}

void VelmoText::SetText(const std::string& newText) {
    if (auto fonts = manager<IFontChoice>()) {
        SetUpFontSize();
        fonts->ModifyFont(*this, mStartingFontSize);
    }
    text = newText;
}
