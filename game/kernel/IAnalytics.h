// Reports to the analytics which screens players open, and what they do.
#pragma once
#include "game/Game.h"
#include <string>
#include <string_view>
#include <variant>
#include <vector>

ENUM(ScreenClass, Startup, Traversal, Menus, Popups, Comic, GUC, NAS)
ENUM(PACScreenClass, FTUE, Event, Panel, Traversal, UIScreen)

struct AnalyticsParameter {
    std::string name;
    std::variant<std::string, std::int64_t, double> value;
};

struct IAnalytics {
    virtual ~IAnalytics() = default;
    virtual void SetScreenName(std::string_view screenName, std::string_view screenClass) = 0;
    virtual void LogAnalyticsEvent(std::string_view eventId) = 0;
    virtual void LogAnalyticsEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters) = 0;
};

// These functions never throw exceptions. If there is no analytics manager, they do nothing.
void ReportScreen(std::string_view screenName, ScreenClass screenClass);
void ReportScreen(std::string_view screenName, PACScreenClass screenClass);
void ReportEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters = {});
