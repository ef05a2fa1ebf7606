// The calendar on the family's wall: days and hours in the device's own zone. What has to be the same everywhere is kept as a
// DateAndTime.
#pragma once
#include "engine/core/Host.h"

struct DateTimeManager {
    using Time = std::chrono::local_seconds;

    static Time GetCurrentTime();
    static Time Midnight() { return std::chrono::floor<std::chrono::days>(GetCurrentTime()); }             // with which today began
    static Time Midnight(int year, int month, int day);
    static std::string GetDayOfWeek();                         // "Monday"
    static bool IsToday(Time time) { return std::chrono::floor<std::chrono::days>(time) == Midnight(); }
    static bool IsTimeBetween(Time start, Time end);           // and at neither of them
    static std::chrono::seconds GetTimeUntil(Time end) { return end - GetCurrentTime(); }
    static std::string TimeUntilMidnight();                    // "05:12:33"
};
