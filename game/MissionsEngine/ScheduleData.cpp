#include "game/MissionsEngine/ScheduleData.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include <chrono>
#include <cstdio>

DESCRIBE(ScheduleData, MEMBER(ID), MEMBER(EventIDs), MEMBER(StartHour), MEMBER(StartDay), MEMBER(StartMonth), MEMBER(StartYear),
    MEMBER(EndHour), MEMBER(EndDay), MEMBER(EndMonth), MEMBER(EndYear))

namespace {

std::chrono::local_seconds midnight(int year, int month, int day) {
    return std::chrono::local_days(std::chrono::year(year) / std::chrono::month(unsigned(month)) / std::chrono::day(unsigned(day)));
}

std::chrono::local_seconds now() {
    auto t = host().clock.local();
    return midnight(t.tm_year + 1900, t.tm_mon + 1, t.tm_mday) + std::chrono::seconds(t.tm_hour * 3600 + t.tm_min * 60 + t.tm_sec);
}

std::string daysAndHours(std::chrono::seconds span) {
    char text[64];
    auto hours = std::chrono::duration_cast<std::chrono::hours>(span).count();
    std::snprintf(text, sizeof text, "%02ld:%02ld (days/hours)", long(hours / 24), long(hours % 24));
    return text;
}

}

ScheduleData ScheduleData::ThisTime() const {
    auto dated = *this;
    bool endsNextYear = std::pair(EndMonth, EndDay) <= std::pair(StartMonth, StartDay);
    for (int year = host().clock.local().tm_year + 1900 - 1;; ++year) {
        dated.StartYear = year, dated.EndYear = year + endsNextYear;
        if (dated.GetScheduleStatus() != ScheduleStatus::Ended) return dated;
    }
}

ScheduleStatus ScheduleData::GetScheduleStatus() const {
    if (IsYearly()) return ThisTime().GetScheduleStatus();
    if (midnight(StartYear, StartMonth, StartDay) > now()) return ScheduleStatus::Waiting;
    return midnight(EndYear, EndMonth, EndDay) < now() ? ScheduleStatus::Ended : ScheduleStatus::Live;
}

std::string ScheduleData::GetTimeRemainingLabel() const {
    if (IsYearly()) return ThisTime().GetTimeRemainingLabel();
    auto status = GetScheduleStatus();
    if (status == ScheduleStatus::Waiting) return "Starts in: " + daysAndHours(midnight(StartYear, StartMonth, StartDay) - now());
    if (status == ScheduleStatus::Live) return "Ends in: " + daysAndHours(midnight(EndYear, EndMonth, EndDay) - now());
    return "Schedule ended";
}
