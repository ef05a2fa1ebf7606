// Reads the tables that contain the game's texts.
#pragma once
#include "game/Localisation/LocalizationManager.h"

// Reads a table of texts. The path of its file is `pathPrefix`, followed by two letters for the language. If there is no such file, reads
// the English table instead. Returns an empty table if that is missing, too, or if the file can't be read.
Map<std::string, std::string> LoadLocalizationTextDictonary(const std::string& pathPrefix, eLanguage language);
