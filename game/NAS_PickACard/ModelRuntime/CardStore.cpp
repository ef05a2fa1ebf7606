#include "game/NAS_PickACard/ModelRuntime/CardStore.h"

namespace Tarnwick::NASPickACard::Model {

const CardStore::Cards& CardStore::GetRuntimeCardList(NASCardType type) const {
    static const Cards none;
    auto* cards = CardDb.find(type);
    return cards ? *cards : none;
}

InPlay<RuntimeCardBase> CardStore::GetRuntimeCard(NASCardType type, const std::string& id) const {
    auto* card = GetRuntimeCardList(type).find(id);
    return card ? *card : nullptr;
}

CardList CardStore::GetCardList(NASCardType type) const {
    CardList list;
    for (auto& [id, card] : GetRuntimeCardList(type)) list.push_back(card);
    return list;
}

void CardStore::setCards(NASCardType type, const CardList& cards) {
    CardDb[type] = {};
    for (auto& card : cards) AddRuntimeCard(type, card);
}

InPlay<RuntimeCardBase> RuntimePlayerHeroDeck::GetSelectedHeroFinisherCard() const {
    auto finishers = GetCardList(NASCardType::HeroFinisher);
    for (auto& card : finishers) if (card->CardId() == mSelectedHeroFinisherCardId) return card;
    return finishers.empty() ? nullptr : finishers[0];
}

}
