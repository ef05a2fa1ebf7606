// Cards by type and runtime id, in the order in which they were added. Several stores and hands can contain the same card.
#pragma once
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

}
