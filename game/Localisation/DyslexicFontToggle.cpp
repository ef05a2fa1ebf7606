#include "game/Localisation/DyslexicFontToggle.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/Localisation/FontManager.h"

DESCRIBE(DyslexicFontToggle)

void DyslexicFontToggle::Created() { object().get<Toggle>()->OnChange.add(this, &DyslexicFontToggle::Choose); }

void DyslexicFontToggle::Enabled() {
    if (auto fonts = FontManager::Get()) object().get<Toggle>()->setQuietly(fonts->IsUsingDyslexicFont());
}

void DyslexicFontToggle::Choose(bool isOn) {
    auto fonts = FontManager::Get();
    if (!fonts) return;
    if (isOn) fonts->EnableDyslexicFont();
    else fonts->DisableDyslexicFont();
}
