// Switches between the usual font and a font that is easier to read with dyslexia. The choice of the player is saved on this device.
//
// All Labels with the font "reading", "bold" or "comic" change automatically. If a Label has a LocalizedLabel, its size and line spacing
// can change, too: DyslexicFontSizes lists the sizes that change. If the scene file sets an unusual line spacing, the Label keeps it. In a
// VelmoText, some changes are only seen after its next SetText().
#pragma once
#include "game/kernel/VelmoSingleton.h"

namespace engine { class Label; }

struct DyslexicFontSizeMap {
    int FontSize = 0, DyslexicFontSize = 0;
    DESCRIBED(DyslexicFontSizeMap);
};

class FontManager : public VelmoSingleton<FontManager> {
public:
    static constexpr const char* DYSLEXIC_KEY = "dyslexicMode";

    static inline Event<> OnChangeFont;        // called when the player has changed the font; CurrentFont is the new one
    Event<> OnFontChanged;                     // call this event to make the FontManager read the player's saved choice again

    std::string CurrentFont;
    float CurrentLineSpacing = 1;

    void EnableDyslexicFont() { Choose(true); }
    void DisableDyslexicFont() { Choose(false); }
    bool IsUsingDyslexicFont() const { return CurrentFont == DyslexicFont; }

    // Sets the font, the size and the line spacing of a Label. `originalSize` is the size in the scene file, which belongs to the usual
    // font.
    void ModifyFont(Label& textElement, int originalSize) const;
    int GetFontSize(int originalSize) const;

private:
    void Enabled() override { ReadPlayerPreference(); }
    void Started() override;
    void Destroyed() override;
    void Choose(bool dyslexicMode);
    void ReadPlayerPreference();
    void SwitchFont(bool dyslexicMode);
    void SwitchLineSpacing(bool dyslexicMode);

    std::string Font = "Andika", DyslexicFont = "OpenDyslexic";
    float LineSpacing = 1, DyslexicLineSpacing = 0.8f;
    List<DyslexicFontSizeMap> DyslexicFontSizes;
    DESCRIBED(FontManager);
};
