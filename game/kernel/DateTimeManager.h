// Dates and times in the time zone of the device. For times that must not depend on the time zone, use DateAndTime.
#pragma once
#include "engine/core/Host.h"

struct DateTimeManager {
    using Time = std::chrono::local_seconds;

    static Time GetCurrentTime();
    static Time Midnight() { return std::chrono::floor<std::chrono::days>(GetCurrentTime()); }             // the start of today
    static Time Midnight(int year, int month, int day);
    static std::string GetDayOfWeek();                         // returns, for example, "Monday"
    static bool IsToday(Time time) { return std::chrono::floor<std::chrono::days>(time) == Midnight(); }
    static bool IsTimeBetween(Time start, Time end);           // true if the present time is after `start` and before `end`
    static std::chrono::seconds GetTimeUntil(Time end) { return end - GetCurrentTime(); }
    static std::string TimeUntilMidnight();                    // returns, for example, "05:12:33"
};
