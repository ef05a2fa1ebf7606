#include "game/kernel/IAchievements.h"
#include "engine/core/Log.h"
#include "game/kernel/Manager.h"

void ReportProgress(const std::string& achievementId, int progress) {
    if (auto achievements = manager<IAchievements>()) guarded("achievements", [&] { achievements->MakeProgress(achievementId, progress); });
}
