#include "game/services/parents/ParentsCornerSettings.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include <algorithm>
#include <chrono>

DESCRIBE(ParentsCornerSettings, MEMBER(EmailAddress), MEMBER(PINNumbers), MEMBER(PinLocked), MEMBER(AllowNotifications), MEMBER(GameLength),
    MEMBER(LastSessionAt))
DESCRIBE(ParentsCornerSaveDataManager)

static constexpr auto ClockWasAt = "ClockWasAt";              // a setting of the device: the minute in which it was looked at last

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
    Settings.LastSessionAt = DateAndTime::now();
    Settings.GameLength = length;
    preferences().remove(ClockWasAt);
    SaveSettings();
}

void ParentsCornerSaveDataManager::FollowClock() {
    using std::chrono::minutes;
    auto now = DateAndTime::now().date;
    auto passed = now - std::max(Clock::Date(minutes(preferences().number(ClockWasAt))), Settings.LastSessionAt.date);
    if (passed >= passed.zero() && passed < minutes(1)) return;
    preferences().set(ClockWasAt, int(std::chrono::floor<minutes>(now).time_since_epoch().count()));
    if (passed > passed.zero()) return;
    preferences().save();                      // first: a game that is killed in between would take the same time twice
    Settings.LastSessionAt.date += passed;
    SaveSettings();
}
