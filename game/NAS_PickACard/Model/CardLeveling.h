// The power of a card at each level, and how often each kind of card appears in the upgrade offer after a run.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"
#include <optional>

namespace Tarnwick::NASPickACard::Model {

struct CardLevel {
    int Level = 0;
    float AttributeValue = 0;              // the Amount that all attributes of a card have at this level
    int UpdatePointRequired = 0;           // points needed to reach the next level
    DESCRIBED(CardLevel);
};

struct CardLevelingDataBase {
    List<CardLevel> Levels = NONE;         // all levels of the card, starting with level 0

    virtual ~CardLevelingDataBase() = default;
    virtual NASCardType GetCardType() const = 0;
    std::optional<CardLevel> GetLevel(int index) const;
    DESCRIBED(CardLevelingDataBase);
};

template<NASCardType type> struct LevelingData : CardLevelingDataBase {
    NASCardType GetCardType() const override { return type; }
};
using ActionLevelingData = LevelingData<NASCardType::Action>;
using AdverbLevelingData = LevelingData<NASCardType::AdverbMultiplier>;
using HeroFinisherLevelingData = LevelingData<NASCardType::HeroFinisher>;

// How often each type of card is offered, relative to the other types; finishers are never offered.
struct CardDropRate {
    int ActionCardDropRate = 0, AdverbCardDropRate = 0, HeroFinisherDropRate = 0;
    DESCRIBED(CardDropRate);
};

struct RunCardDropRate {                   // the same data as RunCardDropRateDataCollection, for a separate file
    Map<RunType, CardDropRate> RunCardDropRateData = NONE;
    DESCRIBED(RunCardDropRate);
};

struct CardLevelingDataCollection {
    static constexpr auto FILE_NAME = "CardLevelDesignerDataCollection";
    static constexpr int CardDropNumber = 5;                  // number of cards in the upgrade offer after a run

    Map<NASCardType, Own<CardLevelingDataBase>> DataCollection = NONE;
    Map<int, float> LevelUpDataCollection = NONE;             // experience needed for each level; the game uses UpdatePointRequired instead
    Map<RunType, CardDropRate> RunCardDropRateDataCollection = NONE;

    const CardLevelingDataBase* GetCardLevelingInfo(NASCardType) const;      // returns null for types of cards that have no levels
    float GetCardLevlUpEXPRequired(int level) const;
    void SetDefaultLevels();               // replaces the levels in DataCollection with six default ones for each kind of card
    DESCRIBED(CardLevelingDataCollection);
};

}
