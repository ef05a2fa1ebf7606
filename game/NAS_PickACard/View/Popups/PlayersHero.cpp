#include "game/NAS_PickACard/View/Popups/PlayersHero.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/kernel/QuenorHeroID.h"

DESCRIBE(PlayersHero)

void PlayersHero::Enabled() {
    auto player = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    if (player) object().get<Puppet>()->figure = nameOf(player->CurrentHero());
}
