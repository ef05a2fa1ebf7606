#include "game/Localisation/FontManager.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "engine/system/Preferences.h"
#include <sstream>

DESCRIBE(DyslexicFontSizeMap, MEMBER(FontSize), MEMBER(DyslexicFontSize))
DESCRIBE(FontManager, MEMBER(Font), MEMBER(LineSpacing), MEMBER(DyslexicFont), MEMBER(DyslexicLineSpacing), MEMBER(DyslexicFontSizes),
    MEMBER(OnFontChanged), OPERATION(EnableDyslexicFont), OPERATION(DisableDyslexicFont))

void FontManager::Started() {
    ReadPlayerPreference();
    OnFontChanged.add(this, &FontManager::ReadPlayerPreference);
}

void FontManager::Destroyed() {
    if (Get() == this) setReadingFont(Font);
    VelmoSingleton::Destroyed();
}

void FontManager::Choose(bool dyslexicMode) {
    preferences().set(DYSLEXIC_KEY, dyslexicMode ? 1 : 0);
    preferences().save();
    ReadPlayerPreference();                    // sets CurrentFont, which the handlers of OnChangeFont use
    OnChangeFont();
}

void FontManager::ReadPlayerPreference() {
    bool dyslexicMode = preferences().number(DYSLEXIC_KEY) == 1;
    SwitchFont(dyslexicMode);
    SwitchLineSpacing(dyslexicMode);
}

void FontManager::SwitchFont(bool dyslexicMode) {
    CurrentFont = dyslexicMode ? DyslexicFont : Font;
    setReadingFont(CurrentFont);
    logInfo("Current Font is " + CurrentFont);
}

void FontManager::SwitchLineSpacing(bool dyslexicMode) {
    CurrentLineSpacing = dyslexicMode ? DyslexicLineSpacing : LineSpacing;
    std::ostringstream line;
    line << "Current Line Spacing is " << CurrentLineSpacing;
    logInfo(line.str());
}

int FontManager::GetFontSize(int originalSize) const {
    if (IsUsingDyslexicFont())
        for (auto& entry : DyslexicFontSizes) if (entry.FontSize == originalSize) return entry.DyslexicFontSize;
    return originalSize;
}

void FontManager::ModifyFont(Label& textElement, int originalSize) const {
    if (textElement.font == "reading" || textElement.font == Font || textElement.font == DyslexicFont) textElement.font = CurrentFont;
    if (textElement.lineSpacing == LineSpacing || textElement.lineSpacing == DyslexicLineSpacing)
        textElement.lineSpacing = CurrentLineSpacing;
    textElement.size = float(GetFontSize(originalSize));
}
