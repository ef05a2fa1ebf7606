#include "game/nas/ui/NASGrammarManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "game/nas/ui/NASSentenceUI.h"
#include "game/nas/ui/NASSimpleUI.h"

namespace Tarnwick::NAS {

DESCRIBE(NASGrammarManager)

namespace {

NASSentenceUI& line() { return *NASSimpleUI::Get()->SentenceUI(); }

// True if the noun sounds as if it begins with a vowel: "an egg", "an hour", but "a unicorn".
bool beginsWithVowel(std::string_view noun) {
    auto word = lowerCase(std::string(noun));
    for (auto* silent : {"hour", "honest"}) if (word.starts_with(silent)) return true;
    for (auto* spoken : {"uni", "use", "eu", "one"}) if (word.starts_with(spoken)) return false;
    return !word.empty() && std::string_view("aeiou").find(word[0]) != std::string_view::npos;
}

std::string noPreposition() {
    logError("No preposition found on action?");
    return "??";
}

}

std::string NASGrammarManager::GetDeterminer(Determiner determiner, std::string_view noun) {
    switch (determiner) {
    case Determiner::THE: return "the";
    case Determiner::A: return beginsWithVowel(noun) ? "an" : "a";
    case Determiner::None: return "";
    }
    logError("No determiner found on generic object?");
    return "";
}

std::string NASGrammarManager::GetPreviewPreposition(Preposition preposition) {
    switch (preposition) {
    case Preposition::AT: return "at";
    case Preposition::TO: return "to";
    case Preposition::IN_ON: return "in/on";
    case Preposition::INTO_ONTO: return "into/onto";
    case Preposition::IN_BEHIND: return "in/behind";
    }
    return noPreposition();
}

std::string NASGrammarManager::GetPreposition(Preposition preposition, bool isContainer) {
    switch (preposition) {
    case Preposition::AT: return "at";
    case Preposition::TO: return "to";
    case Preposition::IN_ON: return isContainer ? "in" : "on";
    case Preposition::INTO_ONTO: return isContainer ? "into" : "onto";
    case Preposition::IN_BEHIND: return isContainer ? "in" : "behind";
    }
    return noPreposition();
}

void NASGrammarManager::SetDeterminerBlock(const GenericObject& object) {
    line().Panel().SetDeterminerBlock(GetDeterminer(object.Determiner, line().Word(NASWordType::Noun_Object)));
}

void NASGrammarManager::SetPreviewPrepositionBlock(const Action& action) {
    line().Panel().SetPrepositionBlock(GetPreviewPreposition(action.Preposition) + " the");
}

void NASGrammarManager::SetPrepositionBlock(const Action& action, const GenericObject& target) {
    auto determiner = GetDeterminer(target.Determiner, line().Word(NASWordType::Noun_Subject));
    line().Panel().SetPrepositionBlock(
        GetPreposition(action.Preposition, target.IsContainer()) + (determiner.empty() ? "" : " " + determiner));
}

}
