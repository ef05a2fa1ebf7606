#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "engine/core/Describe.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(HeroDeckAdjective, MEMBER(CelingValue), MEMBER(AdjectiveId))
DESCRIBE(HeroDeckActionAdjectives, MEMBER(HeroAdjectives))
DESCRIBE(HeroDeck, MEMBER(UniqueDeckId), MEMBER(DisplayName), MEMBER(UniqueHeroId), MEMBER(AdverbCards), MEMBER(FinisherCards),
    MEMBER(ActionCards), MEMBER(HeroLoadingScreenFacts), MEMBER(HeroActionAdjectivesData), MEMBER(HeroFinisherSpawnRatio01),
    MEMBER(IsOnBoardingVarient), MEMBER(HeroQuips), MEMBER(HeroDeckAdverbStartingLevel), MEMBER(HeroDeckActionStartingLevel),
    MEMBER(VictoryText))
DESCRIBE(HeroDecksCollection, MEMBER(QuenorHeroDecks))

Text HeroDeckActionAdjectives::GetActionAdjectiveId(ActionCardType action, float percentage01) const {
    static const List<HeroDeckAdjective> none;
    auto* bands = HeroAdjectives.find(action);
    auto* band = bandAt(bands ? *bands : none, percentage01);
    return band ? band->AdjectiveId : Text("");
}

void HeroDeckActionAdjectives::SortHeroAdjectives() {
    for (auto& [action, bands] : HeroAdjectives) std::ranges::stable_sort(bands, {}, &HeroDeckAdjective::CelingValue);
}

HeroDeck::HeroDeck(Text id)
    : UniqueDeckId(std::move(id)), AdverbCards(), FinisherCards(), ActionCards(),
      HeroActionAdjectivesData(HeroDeckActionAdjectives::GetEmptyInstance()), HeroFinisherSpawnRatio01(0.5f), HeroQuips(),
      VictoryText{"", "", ""} {}

LoadingScreenTip HeroDeck::GetRandomFact() const {
    if (HeroLoadingScreenFacts.empty()) return {"no data", "no data"};
    return FreshItem(HeroLoadingScreenFacts, [](auto& fact) { return fact.Body.str(); });
}

std::vector<Designed<HeroDeck>> HeroDecksCollection::GetAllAvailableHeroDecks(QuenorHeroID hero) const {
    return allWhere(QuenorHeroDecks, [=](auto& deck) { return deck.UniqueHeroId == hero; });
}

Designed<HeroDeck> HeroDecksCollection::GetNoneFTUHeroDeck(QuenorHeroID hero) const {
    return firstWhere(QuenorHeroDecks, [=](auto& deck) { return deck.UniqueHeroId == hero && !deck.IsOnBoardingVarient; });
}

Designed<HeroDeck> HeroDecksCollection::GetFTUDeck(QuenorHeroID hero) const {
    return firstWhere(QuenorHeroDecks, [=](auto& deck) { return deck.UniqueHeroId == hero && deck.IsOnBoardingVarient; });
}

bool HeroDecksCollection::ContainHeroDecks(QuenorHeroID hero) const { return GetNoneFTUHeroDeck(hero) != nullptr; }

}
