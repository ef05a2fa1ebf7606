#include "game/NAS_PickACard/Model/PlayerHeroDeck.h"
#include "engine/core/Describe.h"
#include "game/kernel/QuenorHeroID.h"

namespace Quenor_2_0::PlayerData::Model {

DESCRIBE(PlayerHeroDeck, MEMBER(UniqueId), MEMBER(HeroId), MEMBER(AdverbLevels), MEMBER(ActionLevels), MEMBER(ActionEXP), MEMBER(AdverbEXP),
    MEMBER(HeroFinisherCardsLevels), MEMBER(HeroFinisherAvailability), MEMBER(SelectedHeroFinisherCard))

namespace {

template<class V> void addMissing(Map<std::string, V>& map, const List<Text>& ids, V value) {
    map.makeNonNull();
    for (auto& id : ids) if (!map.contains(id)) map[id] = value;
}

// When an old adverb is replaced by a new one, the new adverb gets the old one's level and experience.
template<class V> void copyProgress(Map<std::string, V>& map, const std::string& oldId, const std::string& newId) {
    if (auto* value = map.find(oldId); value && !map.contains(newId)) map[newId] = V(*value);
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
    // Very old save files have only the ids in the last two pairs.
    for (auto& [oldId, newId] : {std::pair("adverb_sensibly", "adverb_brilliantly"), std::pair("adverb_neatly", "adverb_correctly"),
             std::pair("adverb_smartly", "adverb_brilliantly"), std::pair("adverb_exactly", "adverb_correctly")}) {
        copyProgress(AdverbLevels, oldId, newId);
        copyProgress(AdverbEXP, oldId, newId);
    }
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

std::vector<PlayerHeroDeck::SpecialCardSlot> PlayerHeroDeck::SpecialCardSlots() const {
    std::vector<SpecialCardSlot> slots;
    for (auto& [id, isLearnt] : HeroFinisherAvailability) slots.push_back({int(slots.size()), slots.empty() || isLearnt, id});
    return slots;
}

bool PlayerHeroDeck::IsHeroFinisherUnlocked(const std::string& id) const {
    auto* isUnlocked = HeroFinisherAvailability.find(id);
    return isUnlocked && *isUnlocked;
}

void PlayerHeroDeck::IncrementCardLevel(Map<std::string, int>& levels, const std::string& id) {
    if (auto* level = levels.find(id)) *level = std::min(*level + 1, MAX_UPGRADABLE_CARD_LEVEL);
}

}
