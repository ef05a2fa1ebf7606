// Texts for developers about the cards of a running encounter.
#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include <sstream>

namespace Tarnwick::NASPickACard::GamePlay {

std::string ActiveEventDataContainer::GetDebugTargetInfoText() const {
    std::ostringstream text;
    for (auto& card : ActiveEventDeck.GetCardList(NASCardType::Target)) {
        auto& target = static_cast<const RunTimeCardNASTarget&>(*card);
        text << "Card Id = " << target.CardId().str() << " ( " << target.CurrentHealth << " )\n";
        for (auto& [action, type] : target.ActionAdjectiveIds)
            text << nameOf(action) << " : " << target.GetActiveActionAdjectiveId(action).str() << " - (" << nameOf(type) << ")\n";
        text << "\n";
    }
    return text.str();
}

std::string ActiveEventDataContainer::GetDebugActionInfoText() const {
    std::ostringstream text;
    for (auto& card : ActiveEventDeck.GetCardList(NASCardType::Action)) {
        auto& action = static_cast<const RunTimeActionCard&>(*card);
        text << nameOf(action.ActionCardType()) << " = " << action.GetActionCardRawPower() << " + " << action.GetHeroEffectAddOnValue()
             << "\n";
    }
    return text.str();
}

std::string ActiveEventDataContainer::GetDebugNarrativeCardInfoText() const {
    std::ostringstream text;
    text << "Narative Cards Status\n";
    auto cards = ActiveEventDeck.GetCardList(NASCardType::Narrative);
    if (cards.empty()) text << "No Narative cards";
    for (std::size_t i = 0; i < cards.size(); ++i)
        text << "N" << i << "[" << static_cast<const RuntimeNarativeCard&>(*cards[i]).RoundsLeftToBoom << "] ";
    return text.str();
}

}
