#include "game/NAS_PickACard/View/Popups/PlayersHero.h"
#include "engine/core/Describe.h"
#include "engine/screen/Puppet.h"
#include "game/kernel/GlobalData.h"

DESCRIBE(PlayersHero)

void PlayersHero::Enabled() {
    if (auto data = GlobalData::Get()) object().get<Puppet>()->figure = nameOf(data->ActiveSelectedHero);
}
