#include "game/ui/SaveNotice.h"
#include "engine/core/Describe.h"
#include "engine/screen/Label.h"
#include "game/Localisation/LocalizationManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/persistence/SaveTrouble.h"

DESCRIBE(SaveNotice, REQUIRED(Root_), REQUIRED(Text_))

static std::string textOf(SaveTrouble trouble) {
    switch (trouble) {
    case SaveTrouble::NotSaved: return "SAVE_FAILED";
    case SaveTrouble::SavedElsewhere: return "SAVE_BESIDE";
    case SaveTrouble::OldFileIsBack: return "SAVE_IS_BACK";
    }
    return "";
}

void SaveNotice::Step(float seconds) {
    if (LoadingScreen::IsCovering()) return;
    if (mSecondsLeft > 0 && (mSecondsLeft -= seconds) > 0) return;
    auto trouble = NextSaveTrouble();
    if (trouble) Text_->text = LocalizationManager::Get()->RequestText(textOf(*trouble));
    if (trouble) mSecondsLeft = SecondsToRead;
    Root_->setActive(trouble.has_value());
}
