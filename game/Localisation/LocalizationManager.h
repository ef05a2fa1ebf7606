// The game's texts by key, in the language of the game, and the words that nobody may use.
//
//   LocalizationManager::Get()->RequestText("PLAY")
//
// The texts are in resources/XML/Localization/LocalizedText_EN.xml. A key that is not there is shown as "[NOTXT: KEY]".
#pragma once
#include "game/kernel/VelmoSingleton.h"

ENUM(eLanguage, English, French, Italian, German, Spanish, Portuguese, Russian, Chinese, American)

class LocalizationManager : public VelmoSingleton<LocalizationManager> {
public:
    static constexpr const char* COVERAGE_FEEDBACK = "XXXXXXXXXXXX";

    bool TestCoverage = false;                 // all texts read alike, so that those which don't come from here stand out

    eLanguage AppLanguage() const { return mAppLanguage; }
    void SetUpLanguage(eLanguage language);
    std::string RequestText(const std::string& key, const List<std::string>& names = {}) const;    // names take the places {0}, {1} ...
    bool IsAnAcceptableWord(std::string text) const;           // a listed word counts inside a longer one, too

    static std::string GetLanguageTwoLetterIdentifier(eLanguage language);

private:
    void Created() override;

    eLanguage mAppLanguage = eLanguage::English;
    Map<std::string, std::string> mMainDictonary;
    std::vector<std::string> mProfaneWords;
    DESCRIBED(LocalizationManager);
};

// What the table of each language is called.
struct LocalizedFileMapping {
    Map<eLanguage, std::string> Languages;
    DESCRIBED(LocalizedFileMapping);
};
