// The decks that heroes play with, as they are designed. A hero has a normal deck, and may have one for the tutorial.
#pragma once
#include "game/NAS_PickACard/Model/Tips.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct HeroDeckAdjective {                 // the adjective up to this much power
    int CelingValue = 0;                   // percent
    Text AdjectiveId;
    DESCRIBED(HeroDeckAdjective);
};

struct HeroDeckActionAdjectives {
    Map<ActionCardType, List<HeroDeckAdjective>> HeroAdjectives;      // in ascending order, up to 100

    static HeroDeckActionAdjectives GetEmptyInstance() { return {EMPTY}; }
    Text GetActionAdjectiveId(ActionCardType, float percentage01) const;      // a missing one is logged
    bool ContainsAction(ActionCardType action) const { return HeroAdjectives.contains(action); }
    void SortHeroAdjectives();
    DESCRIBED(HeroDeckActionAdjectives);
};

struct HeroDeck {
    Text UniqueDeckId;
    Text DisplayName;                      // the hero's; panels say it for "[HeroName]"
    QuenorHeroID UniqueHeroId{};
    List<Text> AdverbCards, FinisherCards, ActionCards;
    List<LoadingScreenTip> HeroLoadingScreenFacts;
    HeroDeckActionAdjectives HeroActionAdjectivesData;
    float HeroFinisherSpawnRatio01 = 0;    // how often a hand holds the finisher
    bool IsOnBoardingVarient = false;      // for the tutorial
    Map<std::string, List<Text>> HeroQuips;      // the hero's own words for a quip
    int HeroDeckAdverbStartingLevel = 0, HeroDeckActionStartingLevel = 0;
    List<Text> VictoryText;                // one of them is shown

    HeroDeck() = default;
    explicit HeroDeck(Text id);
    LoadingScreenTip GetRandomFact() const;
    DESCRIBED(HeroDeck);
};

struct HeroDecksCollection {
    static constexpr auto FILE_NAME = "HeroDecksCollection";

    DesignedMap<HeroDeck> QuenorHeroDecks;

    Designed<HeroDeck> GetHeroDeck(const std::string& id) const { return lookUp(QuenorHeroDecks, id); }
    std::vector<Designed<HeroDeck>> GetAllAvailableHeroDecks(QuenorHeroID) const;
    Designed<HeroDeck> GetNoneFTUHeroDeck(QuenorHeroID) const;      // the normal one
    Designed<HeroDeck> GetFTUDeck(QuenorHeroID) const;              // the tutorial's
    bool ContainHeroDecks(QuenorHeroID) const;                      // a normal one
    DESCRIBED(HeroDecksCollection);
};

}
