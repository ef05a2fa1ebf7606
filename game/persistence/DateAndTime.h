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
