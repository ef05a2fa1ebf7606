// What each level of a card is worth, and how often the upgrade offer after a run shows which kind of card.
#pragma once
#include "game/NAS_PickACard/Model/Record.h"
#include <optional>

namespace Tarnwick::NASPickACard::Model {

struct CardLevel {
    int Level = 0;
    float AttributeValue = 0;              // the amount of every attribute of a card of this level
    int UpdatePointRequired = 0;           // to reach the next
    DESCRIBED(CardLevel);
};

struct CardLevelingDataBase {
    List<CardLevel> Levels;                // from level 0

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

struct CardDropRate {                      // relative weights
    int ActionCardDropRate = 0, AdverbCardDropRate = 0, HeroFinisherDropRate = 0;
    DESCRIBED(CardDropRate);
};

struct RunCardDropRate {                   // as the collection has them, in a file of their own
    Map<RunType, CardDropRate> RunCardDropRateData;
    DESCRIBED(RunCardDropRate);
};

struct CardLevelingDataCollection {
    static constexpr auto FILE_NAME = "CardLevelDesignerDataCollection";
    static constexpr int CardDropNumber = 5;                  // cards in the upgrade offer after a run

    Map<NASCardType, Own<CardLevelingDataBase>> DataCollection;
    Map<int, float> LevelUpDataCollection;                    // experience by level
    Map<RunType, CardDropRate> RunCardDropRateDataCollection;

    const CardLevelingDataBase* GetCardLevelingInfo(NASCardType) const;      // none for a card without levels
    float GetCardLevlUpEXPRequired(int level) const;
    void AddUsualLevels();                 // six for each kind of card that has levels
    DESCRIBED(CardLevelingDataCollection);
};

}
