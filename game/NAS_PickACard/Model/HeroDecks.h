// The designer records of hero decks. A hero has a normal deck, and can have another one for the tutorial.
#pragma once
#include "game/NAS_PickACard/Model/Tips.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct HeroDeckAdjective {                 // the hero's adjective for powers up to CelingValue
    int CelingValue = 0;                   // highest power for this adjective, in percent of the maximum power
    Text AdjectiveId;
    DESCRIBED(HeroDeckAdjective);
};

struct HeroDeckActionAdjectives {
    Map<ActionCardType, List<HeroDeckAdjective>> HeroAdjectives = NONE;  // in ascending order of CelingValue; the last one should have 100

    static HeroDeckActionAdjectives GetEmptyInstance() { return {.HeroAdjectives = {}}; }
    Text GetActionAdjectiveId(ActionCardType, float percentage01) const;      // if no adjective fits, logs an error and returns ""
    bool ContainsAction(ActionCardType action) const { return HeroAdjectives.contains(action); }
    void SortHeroAdjectives();
    DESCRIBED(HeroDeckActionAdjectives);
};

struct HeroDeck {
    Text UniqueDeckId;
    Text DisplayName;                      // the hero's name; replaces "[HeroName]" in panels
    QuenorHeroID UniqueHeroId{};
    List<Text> AdverbCards = NONE, FinisherCards = NONE, ActionCards = NONE;
    List<LoadingScreenTip> HeroLoadingScreenFacts = NONE;
    HeroDeckActionAdjectives HeroActionAdjectivesData;
    float HeroFinisherSpawnRatio01 = 0;    // probability that a hand contains the finisher (the hero's special move), 0 to 1
    bool IsOnBoardingVarient = false;      // true: the deck for the tutorial
    Map<std::string, List<Text>> HeroQuips = NONE;  // quips (phrases) in this hero's own words; the keys are the quips' ids, see Dialogs.h
    int HeroDeckAdverbStartingLevel = 0, HeroDeckActionStartingLevel = 0;
    List<Text> VictoryText = NONE;         // texts after a won encounter, one of which is shown

    HeroDeck() = default;
    explicit HeroDeck(Text id);
    LoadingScreenTip GetRandomFact() const;
    DESCRIBED(HeroDeck);
};

struct HeroDecksCollection {
    static constexpr auto FILE_NAME = "HeroDecksCollection";

    DesignedMap<HeroDeck> QuenorHeroDecks = NONE;

    Designed<HeroDeck> GetHeroDeck(const std::string& id) const { return lookUp(QuenorHeroDecks, id); }
    std::vector<Designed<HeroDeck>> GetAllAvailableHeroDecks(QuenorHeroID) const;
    Designed<HeroDeck> GetNoneFTUHeroDeck(QuenorHeroID) const;      // the hero's normal deck, not the one for the tutorial
    Designed<HeroDeck> GetFTUDeck(QuenorHeroID) const;              // the deck for the tutorial
    bool ContainHeroDecks(QuenorHeroID) const;                      // true if the hero has a normal deck
    DESCRIBED(HeroDecksCollection);
};

}
