#include "game/Localisation/LocalizedTexts.h"
#include "engine/core/Describe.h"
#include "engine/resources/Resources.h"
#include "game/kernel/StringExtensions.h"
#include "game/persistence/Serialization.h"

static std::string LoadTextAssetForGivenLanguage(const std::string& prefix, eLanguage language) {
    std::string path = prefix + LocalizationManager::GetLanguageTwoLetterIdentifier(language);
    if (hasResource(path, ".xml")) return path;
    logWarning("We can not find Localization file at filePath = " + path);
    std::string english = prefix + LocalizationManager::GetLanguageTwoLetterIdentifier(eLanguage::English);
    if (hasResource(english, ".xml")) {
        logWarning("We proceed with English Localization file ! ");
        return english;
    }
    logError("We can not find fallback Localization file(English) at filePath = " + path);
    return {};
}

Map<std::string, std::string> LoadLocalizationTextDictonary(const std::string& pathPrefix, eLanguage language) {
    auto path = LoadTextAssetForGivenLanguage(pathPrefix, language);
    if (path.empty()) return {};
    auto texts = SerializationResources::ReadFileFromXML<Map<std::string, std::string>>(path);
    if (!texts) {
        logError("TextManager.LoadText - failed to deserialise");
        return {};
    }
    for (auto& [key, text] : *texts) text = StringExtensions::ReplaceCharacterEscapeSequences(text);
    return std::move(*texts);
}
