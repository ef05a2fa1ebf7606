#include "game/world/ambience/PlayerManager.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/kernel/ListExtensions.h"

DESCRIBE(PlayerManager, MEMBER(Player_), MEMBER(PlayerCamera_))
DESCRIBE(PlayerSpawnPointGroup, MEMBER(SpawnPoints_))

void PlayerManager::Show(bool isShown) {
    for (auto& object : {Player_, PlayerCamera_}) if (object) object->setActive(isShown);
}

void PlayerSpawnPointGroup::Created() {
    if (SpawnPoints_.empty()) return;
    mPickedPoint = RandomItem(SpawnPoints_)->transform.worldPosition();
    if (auto places = LocationHandler::Get()) places->PlayerSpawnPoint = mPickedPoint;
}
