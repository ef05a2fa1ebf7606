// A hero's cards in play: actions, adverbs and finishers (special moves), at the levels that the player has reached.
#pragma once
#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "game/NAS_PickACard/ModelRuntime/CardStore.h"

namespace Tarnwick::NASPickACard::Model {

class RuntimePlayerHeroDeck : public CardStore {
public:
    explicit RuntimePlayerHeroDeck(Text id, Model::HeroDeckActionAdjectives adjectives = {})
        : DeckUniqueId(std::move(id)), HeroDeckActionAdjectives(std::move(adjectives)) {}

    void SetHeroFinisherSpawnRatio(float ratio01) { HeroFinisherDrawChance01 = ratio01; }
    void SetSelectedHeroFinisherCards(Text cardId) { mSelectedHeroFinisherCardId = std::move(cardId); }
    InPlay<RuntimeCardBase> GetSelectedHeroFinisherCard() const;      // returns the first finisher if the selected one isn't in the deck

    Text DeckUniqueId;
    float HeroFinisherDrawChance01 = 0;                               // probability that a hand contains the finisher
    Model::HeroDeckActionAdjectives HeroDeckActionAdjectives;

private:
    Text mSelectedHeroFinisherCardId;
};

}
