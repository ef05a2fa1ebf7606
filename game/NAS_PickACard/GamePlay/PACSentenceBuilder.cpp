// The sentence above the hand. It names what the player has chosen so far, in the player's words for it.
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

}
