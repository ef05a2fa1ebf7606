// Reading the tables of texts.
#pragma once
#include "game/Localisation/LocalizationManager.h"

// The table whose path is the prefix and the language's two letters, or the English one when there is none. Empty when that is
// missing too, or can't be read.
Map<std::string, std::string> LoadLocalizationTextDictonary(const std::string& pathPrefix, eLanguage language);
