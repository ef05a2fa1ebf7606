// A table of texts that only one scene needs. It is in the file LocalizedText_NAME_EN.xml, where NAME is mUniqueModuleName, and EN is the
// language.
#pragma once
#include "game/Localisation/LocalizationManager.h"

class LocalizationModule : public Component {
public:
    Map<std::string, std::string> ActiveModuleText;

    const std::string& GetUniqueModuleId() const { return mUniqueModuleName; }
    bool ContainKey(const std::string& key) const { return ActiveModuleText.contains(key); }
    std::string GetLocalizationText(const std::string& key) const;       // returns an empty text if there is no such key
    void ChangeLanguage(eLanguage language);

private:
    void Created() override;
    std::string mUniqueModuleName;
    DESCRIBED(LocalizationModule);
};
