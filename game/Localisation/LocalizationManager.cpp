#include "game/Localisation/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/resources/Resources.h"
#include "game/Localisation/LocalizedTexts.h"
#include "game/persistence/FilePaths.h"
#include <algorithm>
#include <array>
#include <sstream>

DESCRIBE(LocalizationManager, MEMBER(TestCoverage))
DESCRIBE(LocalizedFileMapping, MEMBER(Languages))

namespace {

std::vector<std::string> Lines(std::string text) {
    std::replace(text.begin(), text.end(), '\r', '\n');
    std::istringstream lines(text);
    std::vector<std::string> all;
    for (std::string line; std::getline(lines, line);) if (!line.empty()) all.push_back(line);
    return all;
}

}

std::string LocalizationManager::GetLanguageTwoLetterIdentifier(eLanguage language) {
    constexpr std::array codes{"EN", "FR", "IT", "DE", "ES", "PO", "RU", "CH", "US"};
    return codes[std::min(std::size_t(language), codes.size() - 1)];
}

void LocalizationManager::Created() {
    VelmoSingleton::Created();
    SetUpLanguage(eLanguage::English);         // the game starts in English, even if the device uses another language
}

void LocalizationManager::SetUpLanguage(eLanguage language) {
    mAppLanguage = language;
    mMainDictonary = LoadLocalizationTextDictonary(
        std::string(FilePaths::LOCALIZATION_READ_DIRECTORY) + FileNames::LOCALIZED_LANGUAGE_FILE_NAME_PREFIX, language);
    std::string words, path = std::string(FilePaths::LOCALIZATION_PROFANITY_DIRECTORY) + FileNames::LOCALIZED_PROFINITY_FILE_NAME_PREFIX;
    if (readResource(path + GetLanguageTwoLetterIdentifier(language), ".txt", words)) mProfaneWords = Lines(lowerCase(words));
}

std::string LocalizationManager::RequestText(const std::string& key, const List<std::string>& names) const {
    if (TestCoverage) return COVERAGE_FEEDBACK;
    auto* found = mMainDictonary.find(key);
    if (!found) return "[NOTXT: " + key + "]";
    std::string text = *found;
    for (std::size_t i = 0; i < names.size(); ++i) replaceAll(text, "{" + std::to_string(i) + "}", names[i]);
    return text;
}

bool LocalizationManager::IsAnAcceptableWord(std::string text) const {
    text = lowerCase(std::move(text));
    return std::none_of(mProfaneWords.begin(), mProfaneWords.end(), [&](auto& word) { return text.find(word) != text.npos; });
}
