// Functions that create cards for tests in one line.
#pragma once
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"
#include "tests/engine/core/TestWorld.h"

namespace Tarnwick::NASPickACard::Model {

inline InPlay<RunTimeActionCard> action(ActionCardType type, float power = 2) {
    return std::make_shared<RunTimeActionCard>(ActionCardFactory::GetPrototype(type), CardLevel{0, power, 0});
}

inline InPlay<RunTimeAdverbCard> adverb(const char* id, List<NASCardColor> colours) {
    auto card = std::make_shared<AdverbMultiplierCard>(id);
    card->CardColors = std::move(colours);
    return std::make_shared<RunTimeAdverbCard>(card, CardLevel{});
}

inline InPlay<RunTimeWildCard> wildCard(const char* id) {
    return std::make_shared<RunTimeWildCard>(std::make_shared<WildMultiplierCard>(id));
}

inline InPlay<RuntimeHeroEffectCard> heroEffect(const char* id, int addOn) {
    return std::make_shared<RuntimeHeroEffectCard>(std::make_shared<HeroEffectCard>(id, "", "", addOn));
}

inline std::shared_ptr<TargetCard> targetCard(const char* id, float health) {
    auto card = TargetCard::CreateFreshData(id);
    card->CardAttributes[CardAttributeType::Health] = own<CardAttributeHealth>(health);
    return card;
}

inline InPlay<RunTimeCardNASTarget> target(const Designed<TargetCard>& card, int index = 0) {
    return std::make_shared<RunTimeCardNASTarget>(card, nullptr, "", index);
}

template<class C> std::vector<std::string> ids(const C& cards) {
    std::vector<std::string> all;
    for (auto& card : cards) all.push_back(card->CardId());
    return all;
}

}
