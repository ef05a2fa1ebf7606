// The sentence above the hand, which names what the player has chosen so far, and the one that the hero then says in the comic: it has
// all of the player's words.
#include "engine/core/Letters.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"

namespace Tarnwick::NASPickACard::GamePlay {

namespace {

// What a verb's sentence says before the first target, and before the second one if it takes one.
struct Wording { const char* before; const char* between; };
Wording wordingOf(ActionCardType type) {
    switch (type) {
    case ActionCardType::Attack: return {"I WILL Attack THE", nullptr};
    case ActionCardType::Throw: return {"I WILL Throw THE", " AT THE "};
    case ActionCardType::Examine: return {"I WILL Examine THE", nullptr};
    case ActionCardType::Talk: return {"I WILL Talk TO THE", nullptr};
    case ActionCardType::Give: return {"I WILL GIVE THE", " TO THE "};
    case ActionCardType::Use: return {"I WILL Use THE", nullptr};
    }
    return {"", nullptr};
}

}

std::string AdjectiveOf(const RunTimeCardNASTarget& target, ActionCardType action, bool isSeen) {
    auto id = target.GetActiveActionAdjectiveId(action);
    if (isSeen) RegisterSeenCard(NASCardType::Adjective, id);
    auto data = Controller::PickACardDesignerDataManager::Get();
    return data ? data->AdjectiveCardsCollection.GetAdjectiveName(id).str() : "";
}

std::string EventRoundChainDataContainer::GetSentenceBuilderText() const {
    if (!SelectedAcionCard) return "I WILL...";
    auto type = SelectedAcionCard->ActionCardType();
    auto wording = wordingOf(type);
    auto& targets = SelectedTargetCards;
    if (targets.empty()) return wording.before + std::string("...");
    auto text = wording.before + (" " + AdjectiveOf(*targets[0], type, true)) + " " + targets[0]->CardName();
    if (targets.size() < 2) return text;
    auto second = AdjectiveOf(*targets[1], type, true);
    if (!wording.between) return text;
    if (type == ActionCardType::Throw) second = AdjectiveOf(*targets[1], ActionCardType::Attack, false);       // as if it were attacked
    return text + wording.between + second + " " + targets[1]->CardName();
}

// "kindly", "kindly and warmly", "kindly, warmly and softly"
static std::string listed(const AdverbList& adverbs) {
    std::string text;
    for (std::size_t i = 0; i < adverbs.size(); ++i)
        text += (i == 0 ? "" : i + 1 == adverbs.size() ? " and " : ", ") + adverbs[i]->CardName();
    return text.empty() ? text : text + " ";
}

// " on tiptoe with a Tethra Kick and a round of applause": one "with" is enough.
static std::string joined(const std::vector<std::string>& extras) {
    constexpr std::string_view with = "with ";
    std::string text;
    bool isAfterWith = false;
    for (auto& extra : extras) {
        bool isWith = extra.starts_with(with);
        text += isWith && isAfterWith ? " and " + extra.substr(with.size()) : " " + extra;
        isAfterWith = isWith;
    }
    return text;
}

std::string EventRoundChainDataContainer::GetSpokenSentence() const {
    if (!SelectedAcionCard || SelectedTargetCards.empty()) return "";
    auto type = SelectedAcionCard->ActionCardType();
    auto called = [&](std::size_t i, ActionCardType as) {
        return "the " + AdjectiveOf(*SelectedTargetCards[i], as, false) + " " + SelectedTargetCards[i]->CardName();
    };
    auto text = "I'll " + listed(SelectedAdverbCards) + lowerCase(SelectedAcionCard->CardName().str())
        + (type == ActionCardType::Talk ? " to " : " ") + called(0, type);
    bool isThrow = type == ActionCardType::Throw;
    if (SelectedTargetCards.size() > 1 && (isThrow || type == ActionCardType::Give))
        text += (isThrow ? " at " : " to ") + called(1, isThrow ? ActionCardType::Attack : type);
    std::vector<std::string> extras;           // "on tiptoe", "with a Tethra Kick"
    for (auto& card : SelectedWildCards) extras.push_back(card->CardName());
    for (auto& card : SelectedHeroFinishers) extras.push_back("with a " + card->CardName());
    for (auto& card : SelectedMastermindCards) extras.push_back("with " + card->CardName());
    for (auto& card : SelectedNarativeCards) extras.push_back("with " + card->CardName());
    return text + joined(extras) + ".";
}

}
