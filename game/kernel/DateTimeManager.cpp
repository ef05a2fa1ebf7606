#include "game/kernel/DateTimeManager.h"
#include <cstdio>

DateTimeManager::Time DateTimeManager::Midnight(int y, int m, int d) { return std::chrono::local_days(std::chrono::year(y) / m / d); }

DateTimeManager::Time DateTimeManager::GetCurrentTime() {
    auto t = engine::host().clock.local();
    return Midnight(t.tm_year + 1900, t.tm_mon + 1, t.tm_mday) + std::chrono::seconds((t.tm_hour * 60 + t.tm_min) * 60 + t.tm_sec);
}

std::string DateTimeManager::GetDayOfWeek() {
    static constexpr const char* days[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    return days[engine::host().clock.local().tm_wday];
}

bool DateTimeManager::IsTimeBetween(Time start, Time end) {
    auto now = GetCurrentTime();
    return start < now && now < end;
}

std::string DateTimeManager::TimeUntilMidnight() {
    std::chrono::hh_mm_ss left(GetTimeUntil(Midnight() + std::chrono::days(1)));
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(left.hours().count()), int(left.minutes().count()), int(left.seconds().count()));
    return text;
}
