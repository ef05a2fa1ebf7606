#include "game/minigames/CoreWords.h"
#include "engine/core/Host.h"
#include "engine/core/Letters.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include <algorithm>

using Tarnwick::NAS::SynonymType;
using Store = Tarnwick::NAS::NASObjectDataHandler;

std::optional<CoreWord> GetCoreWord(std::string_view synonym) {
    auto lists = [=](auto& word) { return std::ranges::any_of(word->Synonyms, [=](auto& each) { return each.SynonymID == synonym; }); };
    for (auto& action : Store::GetActions()) if (lists(action)) return CoreWord{action->ID, SynonymType::Verb};
    for (auto& adverb : Store::GetAdverbs()) if (lists(adverb)) return CoreWord{adverb->AdverbID, SynonymType::Adverb};
    return {};
}

std::string GetRandomCoreWord(const std::vector<std::string>& ignoreWords, SynonymType type) {
    auto words = type == SynonymType::Verb ? Store::GetActionNames() : Store::GetAdverbIds();
    std::erase_if(words, [&](auto& word) { return std::ranges::find(ignoreWords, word) != ignoreWords.end(); });
    return words.empty() ? "" : words[std::size_t(host().chance.between(0, int(words.size())))];
}

std::string InSentence(std::string word) {
    if (!word.empty()) word[0] = lowerCase(word[0]);
    return word;
}
