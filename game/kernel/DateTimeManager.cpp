#include "game/kernel/DateTimeManager.h"
#include <cstdio>

using namespace std::chrono;

DateTimeManager::Time DateTimeManager::Midnight(int y, int m, int d) { return local_days(year(y) / month(unsigned(m)) / day(unsigned(d))); }

DateTimeManager::Time DateTimeManager::GetCurrentTime() {
    auto t = engine::host().clock.local();
    return Midnight(t.tm_year + 1900, t.tm_mon + 1, t.tm_mday) + hours(t.tm_hour) + minutes(t.tm_min) + seconds(t.tm_sec);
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
    hh_mm_ss left(GetTimeUntil(Midnight() + days(1)));
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(left.hours().count()), int(left.minutes().count()), int(left.seconds().count()));
    return text;
}
