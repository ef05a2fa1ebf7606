// Which words can be made in the workshop: those that aren't the player's yet, and fall into pieces.
#pragma once
#include "game/minigames/CoreWords.h"

struct PossibleWord {
    std::string Synonym;
    CoreWord Core;
    std::vector<std::string> Pieces;
};

class WordCraftingDataHandler {
public:
    using Words = std::vector<std::string>;

    void UpdateWordData();
    // What was begun comes first.
    std::string GetRandomSynonym(std::string& coreWord) const;                 // empty: the player has them all
    // One of each of three core words, with pieces that can be told apart; none when there aren't three
    std::vector<PossibleWord> GetPossibleWords() const;
    static Words GetParticles(const std::string& synonym);     // "rat", "tle"

private:
    std::vector<std::pair<std::string, Words>> mUnlockableSynonyms;            // by core word
};
