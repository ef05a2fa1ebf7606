#include "game/services/parents/ParentsCornerManager.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/services/parents/ParentsCornerSettings.h"

DESCRIBE(ParentsCornerManager)

bool ParentsCornerManager::IsGameTimeUp() const {
    auto corner = ParentsCornerSaveDataManager::Get();
    if (!corner || !UserSaveDataManager::Get()) return false;
    auto length = std::size_t(corner->Settings.GameLength);                // one that isn't set is no limit either
    float seconds = length < std::size(ParentsCornerSettings::GameLengthMins) ? ParentsCornerSettings::GameLengthMins[length] : -1;
    if (seconds <= 0) return false;
    return corner->Settings.LastSessionAt.date + std::chrono::seconds(int(seconds)) < engine::host().clock.date();
}

bool ParentsCornerManager::GetPlayerPrefBool(const std::string& key) const { return engine::preferences().number(key) == 1; }
void ParentsCornerManager::SetRequestedPermissions() { engine::preferences().set(REQUESTED_PERMISSION, 1); }
