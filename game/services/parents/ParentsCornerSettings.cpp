#include "game/services/parents/ParentsCornerSettings.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include <algorithm>
#include <chrono>

DESCRIBE(ParentsCornerSettings, MEMBER(EmailAddress), MEMBER(PINNumbers), MEMBER(PinLocked), MEMBER(AllowNotifications), MEMBER(GameLength),
    MEMBER(LastSessionAt))
DESCRIBE(ParentsCornerSaveDataManager)

static constexpr auto LastClockCheck = "ClockWasAt";           // preference with the minute in which the clock was last checked

void ParentsCornerSaveDataManager::Created() {
    VelmoSingleton::Created();
    LoadSettings();
}

void ParentsCornerSaveDataManager::Destroyed() {
    VelmoSingleton::Destroyed();
    SaveSettings();
}

void ParentsCornerSaveDataManager::LoadSettings() {
    if (mFile.Load()) return;
    constexpr auto day = std::chrono::hours(24);
    Settings.LastSessionAt = DateAndTime::now();
    Settings.LastSessionAt.date -= std::chrono::duration_cast<engine::Clock::Date::duration>(
        day * ParentsCornerSettings::DAYS_TO_RESET_AGE_VERIFICATION_LOCK_TIMER);
    SaveSettings();
}

void ParentsCornerSaveDataManager::ChooseGameLength(GameLengthPreset length) {
    Settings.LastSessionAt = DateAndTime::now();
    Settings.GameLength = length;
    preferences().remove(LastClockCheck);
    SaveSettings();
}

void ParentsCornerSaveDataManager::AdjustToClockChange() {
    using std::chrono::minutes;
    auto now = DateAndTime::now().date;
    auto elapsed = now - std::max(Clock::Date(minutes(preferences().number(LastClockCheck))), Settings.LastSessionAt.date);
    if (elapsed >= elapsed.zero() && elapsed < minutes(1)) return;
    preferences().set(LastClockCheck, int(std::chrono::floor<minutes>(now).time_since_epoch().count()));
    if (elapsed > elapsed.zero()) return;
    // The time of this check is saved before the settings. So if the game is killed between these two steps, the same time isn't subtracted
    // again.
    preferences().save();
    Settings.LastSessionAt.date += elapsed;
    SaveSettings();
}
