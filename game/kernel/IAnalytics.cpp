#include "game/kernel/IAnalytics.h"
#include "engine/core/Log.h"
#include "game/kernel/Manager.h"

template<class Tell> static void report(Tell tell) {
    auto analytics = manager<IAnalytics>();
    if (analytics) guarded("analytics", [&] { tell(*analytics); });
}

void ReportScreen(std::string_view screenName, ScreenClass screenClass) {
    report([&](IAnalytics& analytics) { analytics.SetScreenName(screenName, nameOf(screenClass)); });
}

void ReportScreen(std::string_view screenName, PACScreenClass screenClass) {
    report([&](IAnalytics& analytics) { analytics.SetScreenName(screenName, nameOf(screenClass)); });
}

void ReportEvent(std::string_view eventId, std::vector<AnalyticsParameter> parameters) {
    report([&](IAnalytics& analytics) {
        if (parameters.empty()) analytics.LogAnalyticsEvent(eventId);
        else analytics.LogAnalyticsEvent(eventId, std::move(parameters));
    });
}
