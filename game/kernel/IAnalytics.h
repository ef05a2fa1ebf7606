// What the game reports about the player's way through it. The analytics manager hears it, when there is one.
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

// These do nothing without an analytics manager, and never fail.
void ReportScreen(std::string_view screenName, ScreenClass screenClass);
void ReportScreen(std::string_view screenName, PACScreenClass screenClass);
void ReportEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters = {});
