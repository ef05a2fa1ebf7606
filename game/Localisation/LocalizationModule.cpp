#include "game/Localisation/LocalizationModule.h"
#include "engine/core/Describe.h"
#include "game/Localisation/LocalizedTexts.h"
#include "game/persistence/FilePaths.h"

DESCRIBE(LocalizationModule, MEMBER(mUniqueModuleName))

void LocalizationModule::Created() {
    if (mUniqueModuleName.empty())
        logError(" Unique Id of LocalizationModule can not me empty please set a mUniqueModuleName in gameobject" + object().name);
    if (auto texts = LocalizationManager::Get()) ChangeLanguage(texts->AppLanguage());
}

void LocalizationModule::ChangeLanguage(eLanguage language) {
    ActiveModuleText = LoadLocalizationTextDictonary(
        std::string(FilePaths::LOCALIZATION_READ_DIRECTORY) + FileNames::LOCALIZED_LANGUAGE_FILE_NAME_PREFIX + mUniqueModuleName + "_",
        language);
}

std::string LocalizationModule::GetLocalizationText(const std::string& key) const {
    auto* text = ActiveModuleText.find(key);
    return text ? *text : std::string();
}
