// A moment as files hold it: "2026-12-23T10:15:00Z". Without a fraction of a second, and the same in every time zone. Files of other
// programs may have both: "2026-12-23T11:15:00.5+01:00" is the same moment.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"

struct DateAndTime {
    engine::Clock::Date date;
    static DateAndTime now() { return {engine::host().clock.date()}; }
    DESCRIBED(DateAndTime);
};

struct DateTimeExtensions {                    // the same in seconds since 1970, as other programs count them
    static double DateTimeToUnixTimestamp(engine::Clock::Date);
    static engine::Clock::Date UnixTimestampToDateTime(double seconds);        // the nearest there is, before 1678 or after 2261
};
