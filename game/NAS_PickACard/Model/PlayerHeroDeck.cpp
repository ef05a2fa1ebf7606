#include "game/NAS_PickACard/Model/PlayerHeroDeck.h"
#include "engine/core/Describe.h"
#include "game/kernel/QuenorHeroID.h"

namespace Quenor_2_0::PlayerData::Model {

DESCRIBE(PlayerHeroDeck, MEMBER(UniqueId), MEMBER(HeroId), MEMBER(AdverbLevels), MEMBER(ActionLevels), MEMBER(ActionEXP), MEMBER(AdverbEXP),
    MEMBER(HeroFinisherCardsLevels), MEMBER(HeroFinisherAvailability), MEMBER(SelectedHeroFinisherCard))

namespace {

template<class V> void addMissing(Map<std::string, V>& map, const List<Text>& ids, V value) {
    map.make();
    for (auto& id : ids) if (!map.contains(id)) map[id] = value;
}

// A word that took another one's place is as strong as that was.
template<class V> void takeOver(Map<std::string, V>& map, const std::string& old, const std::string& now) {
    if (auto* value = map.find(old); value && !map.contains(now)) map[now] = V(*value);
}

// A level beyond the table would take the card out of play.
int startingLevel(int designed, const CardLevelingDataBase* levels, const HeroDeck& deck) {
    int count = levels ? int(levels->Levels.size()) : 0;
    if (!levels || (designed >= 0 && designed < count)) return designed;
    logError(deck.UniqueDeckId + ": its cards start at level " + std::to_string(designed) + ", of " + std::to_string(count));
    return std::clamp(designed, 0, std::max(count - 1, 0));
}

}

PlayerHeroDeck::PlayerHeroDeck(const HeroDeck& deck, const CardLevelingDataCollection& levels)
    : UniqueId(deck.UniqueDeckId), HeroId(deck.UniqueHeroId) {
    CrossCheckWithDesignerData(deck, levels);
}

void PlayerHeroDeck::CrossCheckWithDesignerData(const HeroDeck& deck, const CardLevelingDataCollection& levels) {
    for (auto& [old, now] : {std::pair("adverb_smartly", "adverb_sensibly"), std::pair("adverb_exactly", "adverb_neatly")}) {
        takeOver(AdverbLevels, old, now);
        takeOver(AdverbEXP, old, now);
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
