// Words, and the core words that they stand for: "Seize" means "Grab". All word games ask here.
#pragma once
#include "game/nas/Words.h"
#include <optional>

struct CoreWord {
    std::string ID;
    Tarnwick::NAS::SynonymType Type{};
};
std::optional<CoreWord> GetCoreWord(std::string_view synonym);             // verbs first; none when no core word lists it

// One of the same kind that means something else, by chance: none of these words, and none that is near to them. Empty when there is none.
std::string GetRandomCoreWord(const std::vector<std::string>& ignoreWords, Tarnwick::NAS::SynonymType);

// Their ids have a capital; in a sentence, and on a label, they have none.
std::string InSentence(std::string word);
