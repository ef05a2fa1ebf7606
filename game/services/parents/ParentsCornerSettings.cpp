#include "game/services/parents/ParentsCornerSettings.h"
#include "engine/core/Describe.h"
#include <algorithm>
#include <chrono>

DESCRIBE(ParentsCornerSettings, MEMBER(EmailAddress), MEMBER(PINNumbers), MEMBER(PinLocked), MEMBER(AllowNotifications), MEMBER(GameLength),
    MEMBER(LastSessionAt), MEMBER(LastSeenAt))
DESCRIBE(ParentsCornerSaveDataManager)

void ParentsCornerSaveDataManager::Created() {
    VelmoSingleton::Created();
    LoadSettings();
}

void ParentsCornerSaveDataManager::Destroyed() {
    VelmoSingleton::Destroyed();
    SaveSettings();
}

void ParentsCornerSaveDataManager::LoadSettings() {
    auto prepare = [this](bool isFresh) {
        if (!isFresh) return;
        constexpr auto day = std::chrono::hours(24);
        Settings.LastSessionAt = DateAndTime::now();
        Settings.LastSessionAt.date -= std::chrono::duration_cast<engine::Clock::Date::duration>(
            day * ParentsCornerSettings::DAYS_TO_RESET_AGE_VERIFICATION_LOCK_TIMER);
    };
    if (!mFile.Load(prepare)) SaveSettings();
}

void ParentsCornerSaveDataManager::ChooseGameLength(GameLengthPreset length) {
    Settings.LastSessionAt = Settings.LastSeenAt = DateAndTime::now();
    Settings.GameLength = length;
    SaveSettings();
}

void ParentsCornerSaveDataManager::FollowClock() {
    auto now = DateAndTime::now();
    auto passed = now.date - std::max(Settings.LastSeenAt.date, Settings.LastSessionAt.date);
    if (passed >= passed.zero() && passed < std::chrono::minutes(1)) return;
    if (passed < passed.zero()) Settings.LastSessionAt.date += passed;
    Settings.LastSeenAt = now;
    SaveSettings();
}
