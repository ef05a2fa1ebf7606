// Finds the core word of a synonym: the simple word with the same meaning. The core word of "Seize" is "Grab". All word games use these
// functions.
#pragma once
#include "game/nas/Words.h"
#include <optional>

struct CoreWord {
    std::string ID;
    Tarnwick::NAS::SynonymType Type{};
};

// Returns the core word of a synonym, or nullopt if it has none. Searches the synonyms of verbs first, then those of adverbs.
std::optional<CoreWord> GetCoreWord(std::string_view synonym);

// Returns a random core word of the given type that is neither one of `ignoreWords` nor similar to one of them: it has another meaning and
// another beginning ("calmly" is no wrong answer for "calm"). If there is no such word, returns an empty text.
std::string GetRandomCoreWord(const std::vector<std::string>& ignoreWords, Tarnwick::NAS::SynonymType);

// Makes the first letter lower-case: ids of words begin with a capital letter, but sentences and most labels show them in lower case.
std::string LowerFirstLetter(std::string word);
