#include "game/services/parents/ParentsCornerManager.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include "game/services/parents/ParentsCornerSettings.h"

DESCRIBE(ParentsCornerManager)

std::optional<engine::Clock::Date> ParentsCornerManager::EndOfGameTime() {
    auto corner = ParentsCornerSaveDataManager::Get();
    auto length = std::size_t(corner->Settings.GameLength);    // NotSet (-1) means that there is no limit
    float seconds = length < std::size(ParentsCornerSettings::GameLengthMins) ? ParentsCornerSettings::GameLengthMins[length] : -1;
    if (seconds <= 0) return {};
    corner->AdjustToClockChange();
    return corner->Settings.LastSessionAt.date + std::chrono::seconds(int(seconds));
}

bool ParentsCornerManager::IsGameTimeUp() const {
    auto end = EndOfGameTime();
    return end && *end < engine::host().clock.date();
}

bool ParentsCornerManager::GetPlayerPrefBool(const std::string& key) const { return engine::preferences().number(key) == 1; }
void ParentsCornerManager::SetRequestedPermissions() { engine::preferences().set(REQUESTED_PERMISSION, 1); }
