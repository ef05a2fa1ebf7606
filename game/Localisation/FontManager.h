// The player's choice between the usual font and one that is easier to read with dyslexia. It is kept on the device.
//
// Every text follows the choice by itself. A LocalizedLabel and a VelmoText also take its line spacing, and the sizes that the
// scene gives for it; a line spacing of their own, and letters in bold or comic, they keep.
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

    static inline Event<> OnChangeFont;        // the choice has changed; CurrentFont is the new one already
    Event<> OnFontChanged;                     // raise it to have the stored choice read again

    std::string CurrentFont;
    float CurrentLineSpacing = 1;

    void EnableDyslexicFont() { Choose(true); }
    void DisableDyslexicFont() { Choose(false); }
    bool IsUsingDyslexicFont() const { return CurrentFont == DyslexicFont; }

    // The size is the one that the scene gave the text, so that switching back restores it.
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
