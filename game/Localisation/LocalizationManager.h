// Returns the game's texts in the current language. Each text has a key. Also checks whether a text contains words that players must not
// use.
//
//   LocalizationManager::Get()->RequestText("PLAY")
//
// The texts are in resources/XML/Localization/LocalizedText_EN.xml. If a key is missing there, players see "[NOTXT: KEY]".
#pragma once
#include "game/kernel/VelmoSingleton.h"

ENUM(eLanguage, English, French, Italian, German, Spanish, Portuguese, Russian, Chinese, American)

class LocalizationManager : public VelmoSingleton<LocalizationManager> {
public:
    static constexpr const char* COVERAGE_FEEDBACK = "XXXXXXXXXXXX";

    // For tests. If this is true, RequestText() always returns COVERAGE_FEEDBACK. So if a screen shows another text, that text doesn't come
    // from RequestText().
    bool TestCoverage = false;

    eLanguage AppLanguage() const { return mAppLanguage; }
    void SetUpLanguage(eLanguage language);
    std::string RequestText(const std::string& key, const List<std::string>& names = {}) const;    // `names` replace {0}, {1} and so on
    // Returns false if the text contains a forbidden word, even as a part of a longer word.
    bool IsAnAcceptableWord(std::string text) const;

    static std::string GetLanguageTwoLetterIdentifier(eLanguage language);

private:
    void Created() override;

    eLanguage mAppLanguage = eLanguage::English;
    Map<std::string, std::string> mMainDictonary;
    std::vector<std::string> mProfaneWords;
    DESCRIBED(LocalizationManager);
};

// For each language, the name of the file that contains the game's texts.
struct LocalizedFileMapping {
    Map<eLanguage, std::string> Languages;
    DESCRIBED(LocalizedFileMapping);
};
