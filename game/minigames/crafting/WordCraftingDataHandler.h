// Which words can be made in the workshop: those that aren't the player's yet, and fall into pieces.
#pragma once
#include "game/minigames/CoreWords.h"

class WordCraftingDataHandler {
public:
    using Words = std::vector<std::string>;

    void UpdateWordData();
    std::string GetRandomSynonym(std::string& coreWord) const;                 // empty: the player has them all
    static Words GetParticles(const std::string& synonym);     // "rat", "tle"

private:
    std::vector<std::pair<std::string, Words>> mUnlockableSynonyms;            // by core word
};
