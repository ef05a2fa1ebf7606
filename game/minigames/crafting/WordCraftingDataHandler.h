// Finds the words that can be made in the workshop (WordCraftingGame.h): those that the player hasn't won yet, and that have several
// pieces.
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
    // Returns a synonym of which the player has already found pieces, or else a random one. Sets `coreWord` to the core word of this
    // synonym.
    std::string GetRandomSynonym(std::string& coreWord) const;                 // the result is empty if no word is left to make
    // Returns three words with different core words, none of which share a piece; or an empty list if it doesn't find three such words.
    std::vector<PossibleWord> GetPossibleWords() const;
    static Words GetParticles(const std::string& synonym);     // the pieces of a word: for "Rattle", "Rat" and "tle"

private:
    std::vector<std::pair<std::string, Words>> mUnlockableSynonyms;            // each core word, with its synonyms that can still be made
};
