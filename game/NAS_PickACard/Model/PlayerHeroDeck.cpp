#include "game/NAS_PickACard/Model/PlayerHeroDeck.h"
#include "engine/core/Describe.h"
#include "game/kernel/QuenorHeroID.h"

namespace Quenor_2_0::PlayerData::Model {

DESCRIBE(PlayerHeroDeck, MEMBER(UniqueId), MEMBER(HeroId), MEMBER(AdverbLevels), MEMBER(ActionLevels), MEMBER(ActionEXP), MEMBER(AdverbEXP),
    MEMBER(HeroFinisherCardsLevels), MEMBER(HeroFinisherAvailability), MEMBER(SelectedHeroFinisherCard))

namespace {

template<class V> void addMissing(Map<std::string, V>& map, const List<Text>& ids, V value) {
    for (auto& id : ids) if (!map.contains(id)) map[id] = value;
}

// Returns the starting level, clamped to the levels in the table: cards with a higher level would be left out of the deck.
int startingLevel(int level, const CardLevelingDataBase* levels, const HeroDeck& deck) {
    int count = levels ? int(levels->Levels.size()) : 0;
    if (!levels || (level >= 0 && level < count)) return level;
    int existingLevel = std::clamp(level, 0, std::max(count - 1, 0));
    logError("Deck " + deck.UniqueDeckId + ": there is no card level " + std::to_string(level) + ", so new cards start at level "
        + std::to_string(existingLevel));
    return existingLevel;
}

}

PlayerHeroDeck::PlayerHeroDeck(const HeroDeck& deck, const CardLevelingDataCollection& levels)
    : UniqueId(deck.UniqueDeckId), HeroId(deck.UniqueHeroId) {
    CrossCheckWithDesignerData(deck, levels);
}

void PlayerHeroDeck::CrossCheckWithDesignerData(const HeroDeck& deck, const CardLevelingDataCollection& levels) {
    addMissing(AdverbLevels, deck.AdverbCards,
        startingLevel(deck.HeroDeckAdverbStartingLevel, levels.GetCardLevelingInfo(NASCardType::AdverbMultiplier), deck));
    addMissing(AdverbEXP, deck.AdverbCards, 0.f);
    addMissing(ActionLevels, deck.ActionCards,
        startingLevel(deck.HeroDeckActionStartingLevel, levels.GetCardLevelingInfo(NASCardType::Action), deck));
    addMissing(ActionEXP, deck.ActionCards, 0.f);
    addMissing(HeroFinisherCardsLevels, deck.FinisherCards, 0);
    addMissing(HeroFinisherAvailability, deck.FinisherCards, false);
    if (SelectedHeroFinisherCard.empty() && !deck.FinisherCards.empty()) SelectedHeroFinisherCard = deck.FinisherCards[0];
}

bool PlayerHeroDeck::IsHeroFinisherUnlocked(const std::string& id) const {
    auto* isUnlocked = HeroFinisherAvailability.find(id);
    return isUnlocked && *isUnlocked;
}

void PlayerHeroDeck::IncrementCardLevel(Map<std::string, int>& levels, const std::string& id) {
    if (auto* level = levels.find(id)) *level = std::min(*level + 1, MAX_UPGRADABLE_CARD_LEVEL);
}

}
