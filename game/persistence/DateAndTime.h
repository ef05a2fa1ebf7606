// A date and time, as it is written in files: "2026-12-23T10:15:00Z". The time zone is UTC, and there are no fractions of a second. Files
// from other programs can contain another time zone, which is converted, and fractions, which are ignored: "2026-12-23T11:15:00.5+01:00".
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"

struct DateAndTime {
    engine::Clock::Date date;
    static DateAndTime now() { return {engine::host().clock.date()}; }
    DESCRIBED(DateAndTime);
};

// Converts dates to Unix time and back. Unix time is the number of seconds since the start of 1970.
struct DateTimeExtensions {
    static double DateTimeToUnixTimestamp(engine::Clock::Date);
    // Dates more than 292 years before or after 1970 can't be stored. For these, returns the earliest or the latest possible date.
    static engine::Clock::Date UnixTimestampToDateTime(double seconds);
};
