#include "game/minigames/CoreWords.h"
#include "engine/core/Letters.h"
#include "game/kernel/ListExtensions.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <algorithm>

using Tarnwick::NAS::SynonymType;
using Store = Tarnwick::NAS::NASObjectDataHandler;

std::optional<CoreWord> GetCoreWord(std::string_view synonym) {
    auto hasWord = [=](auto& word) { return std::ranges::any_of(word->Synonyms, [=](auto& each) { return each.SynonymID == synonym; }); };
    for (auto& action : Store::GetActions()) if (hasWord(action)) return CoreWord{action->ID, SynonymType::Verb};
    for (auto& adverb : Store::GetAdverbs()) if (hasWord(adverb)) return CoreWord{adverb->AdverbID, SynonymType::Adverb};
    return {};
}

// Returns whether two words probably belong to the same family, such as "calm" and "calmly", or "amaze" and "amazingly".
static bool beginAlike(std::string_view a, std::string_view b) { return a.substr(0, 4) == b.substr(0, 4); }

template<class Word>
static std::vector<std::string> wordsWithOtherMeaning(
    const std::vector<std::string>& words, const std::vector<std::shared_ptr<const Word>>& all, Text Word::*id) {
    std::vector<std::string> others;
    auto isOneOfThem = [&](auto& word) { return std::ranges::find(words, word.str()) != words.end(); };
    auto isLikeOneOfThem = [&](auto& word) { return std::ranges::any_of(words, [&](auto& each) { return beginAlike(each, word.str()); }); };
    for (auto& each : all)
        if (!isLikeOneOfThem((*each).*id) && std::ranges::none_of(each->Near, isOneOfThem)) others.push_back((*each).*id);
    return others;
}

std::string GetRandomCoreWord(const std::vector<std::string>& ignoreWords, SynonymType type) {
    auto words = type == SynonymType::Verb ? wordsWithOtherMeaning(ignoreWords, Store::GetActions(), &Tarnwick::NAS::Action::Name)
                                           : wordsWithOtherMeaning(ignoreWords, Store::GetAdverbs(), &Tarnwick::NAS::Adverb::AdverbID);
    return RandomItem(words);
}

std::string LowerFirstLetter(std::string word) {
    if (!word.empty()) word[0] = lowerCase(word[0]);
    return word;
}
