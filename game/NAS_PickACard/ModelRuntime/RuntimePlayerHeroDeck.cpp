#include "game/NAS_PickACard/ModelRuntime/RuntimePlayerHeroDeck.h"

namespace Tarnwick::NASPickACard::Model {

InPlay<RuntimeCardBase> RuntimePlayerHeroDeck::GetSelectedHeroFinisherCard() const {
    auto finishers = GetCardList(NASCardType::HeroFinisher);
    for (auto& card : finishers) if (card->CardId() == mSelectedHeroFinisherCardId) return card;
    return finishers.empty() ? nullptr : finishers[0];
}

}
