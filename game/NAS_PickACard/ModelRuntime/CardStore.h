// Cards by type and runtime id, in the order in which they were added. Several stores and hands can contain the same card.
#pragma once
#include "game/NAS_PickACard/Model/HeroDecks.h"
#include "game/NAS_PickACard/ModelRuntime/RuntimeCards.h"

namespace Tarnwick::NASPickACard::Model {

class CardStore {
public:
    using Cards = Map<std::string, InPlay<RuntimeCardBase>>;

    const Cards& GetRuntimeCardList(NASCardType) const;
    InPlay<RuntimeCardBase> GetRuntimeCard(NASCardType, const std::string& id) const;
    CardList GetCardList(NASCardType) const;
    void AddRuntimeCard(NASCardType type, const InPlay<RuntimeCardBase>& card) { CardDb[type][card->UniqueRuntimeId] = card; }

protected:
    void setCards(NASCardType, const CardList&);
    Map<NASCardType, Cards> CardDb;
};

// A hero's cards in play: actions, adverbs and finishers (special moves), at the levels that the player has reached.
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
