// A table of texts that belongs to one scene: LocalizedText_, its name, _ and the language.
#pragma once
#include "game/Localisation/LocalizationManager.h"

class LocalizationModule : public Component {
public:
    Map<std::string, std::string> ActiveModuleText;

    const std::string& GetUniqueModuleId() const { return mUniqueModuleName; }
    bool ContainKey(const std::string& key) const { return ActiveModuleText.contains(key); }
    std::string GetLocalizationText(const std::string& key) const;       // empty for an unknown key
    void ChangeLanguage(eLanguage language);

private:
    void Created() override;
    std::string mUniqueModuleName;
    DESCRIBED(LocalizationModule);
};
