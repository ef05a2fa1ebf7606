#include "game/services/parents/ParentsCornerSettings.h"
#include "engine/core/Describe.h"

DESCRIBE(ParentsCornerSettings, MEMBER(EmailAddress), MEMBER(PINNumbers), MEMBER(PinLocked), MEMBER(AllowNotifications), MEMBER(GameLength), MEMBER(LastSessionAt))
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
        Settings.LastSessionAt.date -= std::chrono::duration_cast<engine::Clock::Date::duration>(day * ParentsCornerSettings::DAYS_TO_RESET_AGE_VERIFICATION_LOCK_TIMER);
    };
    if (!mFile.Load(prepare)) SaveSettings();
}

void ParentsCornerSaveDataManager::ChooseGameLength(GameLengthPreset length) {
    Settings.LastSessionAt = DateAndTime::now();
    Settings.GameLength = length;
    SaveSettings();
}
