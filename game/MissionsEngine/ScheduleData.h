// Events that are in the city only between two days, while the player walks about freely. Each schedule is a resource of its own, under
// SerialisedData/NASEventSchedules/.
#pragma once
#include "game/Game.h"

ENUM(ScheduleStatus, None, Waiting, Live, Ended)

struct ScheduleData {
    Text ID;
    List<Text> EventIDs = EMPTY;
    int StartHour = 0, StartDay = 0, StartMonth = 0, StartYear = 0;            // hours are kept, and mean nothing
    int EndHour = 0, EndDay = 0, EndMonth = 0, EndYear = 0;                    // the first day on which it is over

    ScheduleStatus GetScheduleStatus() const;                  // by the device's date
    bool IsYearly() const { return !StartYear && StartMonth; } // one without years comes every year
    ScheduleData ThisTime() const;             // of those: the one that is on, or the next
    std::string GetTimeRemainingLabel() const;                 // "Ends in: 03:07 (days/hours)"
    DESCRIBED(ScheduleData);
};
