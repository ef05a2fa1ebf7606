#include "game/kernel/IAnalytics.h"
#include "engine/core/Log.h"
#include "game/kernel/Manager.h"

void ReportScreen(std::string_view screenName, ScreenClass screenClass) {
    auto analytics = manager<IAnalytics>();
    if (analytics) guarded("analytics", [&] { analytics->SetScreenName(screenName, screenClass); });
}
