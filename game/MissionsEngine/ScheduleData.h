// A schedule of events that appear only between two dates, in free roam: walks through the city without a story. In a story, the same
// events have no time limit. Each schedule is a resource in SerialisedData/NASEventSchedules/.
#pragma once
#include "game/Game.h"

ENUM(ScheduleStatus, None, Waiting, Live, Ended)

struct ScheduleData {
    Text ID;
    List<Text> EventIDs;
    // First day of the schedule; the hours are saved, but ignored.
    int StartHour = 0, StartDay = 0, StartMonth = 0, StartYear = 0;
    int EndHour = 0, EndDay = 0, EndMonth = 0, EndYear = 0;                    // the day after the last one on which the events appear

    ScheduleStatus GetScheduleStatus() const;                  // compares the schedule with the device's date
    bool IsYearly() const { return !StartYear && StartMonth; } // a schedule without years is repeated every year
    ScheduleData CurrentOccurrence() const;    // for yearly schedules: the current period or the next one, with its years
    std::string GetTimeRemainingLabel() const;                 // returns, for example, "Ends in: 03:07 (days/hours)"
    DESCRIBED(ScheduleData);
};
