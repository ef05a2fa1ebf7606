// What the kernel reports about the player's way through the game. The analytics manager hears it, when there is one.
#pragma once
#include "game/Game.h"
#include <string_view>

ENUM(ScreenClass, Startup, Traversal, Menus, Popups, Comic, GUC, NAS)

struct IAnalytics {
    virtual ~IAnalytics() = default;
    virtual void SetScreenName(std::string_view screenName, ScreenClass screenClass) = 0;
};

void ReportScreen(std::string_view screenName, ScreenClass screenClass);       // does nothing without an analytics manager
