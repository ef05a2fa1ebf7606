#include "game/NAS_PickACard/Model/CardLeveling.h"
#include "engine/core/Describe.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(CardLevel, MEMBER(Level), MEMBER(AttributeValue), MEMBER(UpdatePointRequired))
DESCRIBE(ActionLevelingData, BASE(CardLevelingDataBase))
DESCRIBE(AdverbLevelingData, BASE(CardLevelingDataBase))
DESCRIBE(HeroFinisherLevelingData, BASE(CardLevelingDataBase))
DESCRIBE(CardLevelingDataBase, MEMBER(Levels), DERIVED(ActionLevelingData), DERIVED(AdverbLevelingData), DERIVED(HeroFinisherLevelingData))
DESCRIBE(CardDropRate, MEMBER(ActionCardDropRate), MEMBER(AdverbCardDropRate), MEMBER(HeroFinisherDropRate))
DESCRIBE(RunCardDropRate, MEMBER(RunCardDropRateData))
DESCRIBE(CardLevelingDataCollection, MEMBER(DataCollection), MEMBER(LevelUpDataCollection), MEMBER(RunCardDropRateDataCollection))

std::optional<CardLevel> CardLevelingDataBase::GetLevel(int index) const {
    if (index < 0 || std::size_t(index) >= Levels.size()) return std::nullopt;
    return Levels[index];
}

const CardLevelingDataBase* CardLevelingDataCollection::GetCardLevelingInfo(NASCardType type) const {
    auto* found = DataCollection.find(type);
    return found ? found->get() : nullptr;
}

float CardLevelingDataCollection::GetCardLevlUpEXPRequired(int level) const {
    auto* found = LevelUpDataCollection.find(level);
    return found ? *found : 0;
}

void CardLevelingDataCollection::SetDefaultLevels() {
    DataCollection[NASCardType::Action] = own<ActionLevelingData>();
    DataCollection[NASCardType::AdverbMultiplier] = own<AdverbLevelingData>();
    DataCollection[NASCardType::HeroFinisher] = own<HeroFinisherLevelingData>();
    for (auto& [type, data] : DataCollection)
        data->Levels = {{0, 2.0f, 0}, {1, 2.2f, 2}, {2, 2.3f, 3}, {3, 2.5f, 4}, {4, 2.7f, 5}, {5, 3.0f, 6}};
}

}
