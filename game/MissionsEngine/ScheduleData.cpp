#include "game/MissionsEngine/ScheduleData.h"
#include "engine/core/Describe.h"
#include "game/kernel/DateTimeManager.h"
#include <cstdio>

DESCRIBE(ScheduleData, MEMBER(ID), MEMBER(EventIDs), MEMBER(StartHour), MEMBER(StartDay), MEMBER(StartMonth), MEMBER(StartYear),
    MEMBER(EndHour), MEMBER(EndDay), MEMBER(EndMonth), MEMBER(EndYear))

using Calendar = DateTimeManager;

static std::string DaysAndHoursUntil(Calendar::Time end) {
    char text[64];
    auto hours = std::chrono::duration_cast<std::chrono::hours>(Calendar::GetTimeUntil(end)).count();
    std::snprintf(text, sizeof text, "%02ld:%02ld (days/hours)", long(hours / 24), long(hours % 24));
    return text;
}

ScheduleData ScheduleData::CurrentOccurrence() const {
    auto dated = *this;
    bool endsNextYear = std::pair(EndMonth, EndDay) <= std::pair(StartMonth, StartDay);
    for (int year = host().clock.local().tm_year + 1900 - 1;; ++year) {
        dated.StartYear = year, dated.EndYear = year + endsNextYear;
        if (dated.GetScheduleStatus() != ScheduleStatus::Ended) return dated;
    }
}

ScheduleStatus ScheduleData::GetScheduleStatus() const {
    if (IsYearly()) return CurrentOccurrence().GetScheduleStatus();
    auto now = Calendar::GetCurrentTime();
    if (Calendar::Midnight(StartYear, StartMonth, StartDay) > now) return ScheduleStatus::Waiting;
    return Calendar::Midnight(EndYear, EndMonth, EndDay) < now ? ScheduleStatus::Ended : ScheduleStatus::Live;
}

std::string ScheduleData::GetTimeRemainingLabel() const {
    if (IsYearly()) return CurrentOccurrence().GetTimeRemainingLabel();
    auto status = GetScheduleStatus();
    if (status == ScheduleStatus::Waiting) return "Starts in: " + DaysAndHoursUntil(Calendar::Midnight(StartYear, StartMonth, StartDay));
    if (status == ScheduleStatus::Live) return "Ends in: " + DaysAndHoursUntil(Calendar::Midnight(EndYear, EndMonth, EndDay));
    return "Schedule ended";
}
