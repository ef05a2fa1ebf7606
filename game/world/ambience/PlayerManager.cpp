#include "game/world/ambience/PlayerManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/MissionsEngine/LocationHandler.h"

DESCRIBE(PlayerManager, MEMBER(Player_), MEMBER(PlayerCamera_))
DESCRIBE(PlayerSpawnPointGroup, MEMBER(SpawnPoints_))

void PlayerManager::Show(bool isShown) {
    for (auto& object : {Player_, PlayerCamera_}) if (object) object->setActive(isShown);
}

void PlayerSpawnPointGroup::Created() {
    if (SpawnPoints_.empty()) return;
    mPickedPoint = SpawnPoints_[std::size_t(host().chance.between(0, int(SpawnPoints_.size())))]->transform.worldPosition();
    if (auto places = LocationHandler::Get()) places->PlayerSpawnPoint = mPickedPoint;
}
