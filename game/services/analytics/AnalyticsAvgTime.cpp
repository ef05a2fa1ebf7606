#include "game/services/analytics/AnalyticsAvgTime.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include "game/services/analytics/AnalyticsManager.h"
#include <algorithm>

DESCRIBE(AnalyticsAvgTime, MEMBER(analyticsAvgTimeId), MEMBER(TriggerCounting_))

void AnalyticsAvgTime::Started() { Initialise(); }

void AnalyticsAvgTime::Initialise() {
    mAnalyticID = nameOf(analyticsAvgTimeId);
    mPreferenceKey = object().name + "_" + mAnalyticID + "_AVGTimeSaved";
    if (int unreportedSeconds = preferences().number(mPreferenceKey)) Report(unreportedSeconds);
    if (!TriggerCounting_ || std::exchange(mWasMeasuring, false)) StartCountingTime();
}

void AnalyticsAvgTime::StartCountingTime() { mFirstTimeVisible = clock().date(); }

void AnalyticsAvgTime::FinishCountingTime(bool sendAnalyticNextGame) {
    if (!mFirstTimeVisible) return;
    auto elapsed = std::chrono::duration_cast<std::chrono::seconds>(clock().date() - *mFirstTimeVisible).count();
    mFirstTimeVisible.reset();
    int wholeSeconds = int(std::max<std::int64_t>(elapsed, 0));           // never negative, even if the device's clock was set back
    if (sendAnalyticNextGame) preferences().set(mPreferenceKey, preferences().number(mPreferenceKey) + wholeSeconds);
    else Report(wholeSeconds);
}

void AnalyticsAvgTime::Disabled() {
    if (TriggerCounting_ || mAnalyticID.empty()) return;
    if (mIsInBackground) Report(preferences().number(mPreferenceKey)); else FinishCountingTime(false);
}

void AnalyticsAvgTime::Paused(bool isPaused) {
    mIsInBackground = isPaused;
    if (mAnalyticID.empty()) return;
    if (!isPaused) return Initialise();
    mWasMeasuring = mFirstTimeVisible.has_value();
    FinishCountingTime(true);
}

void AnalyticsAvgTime::Quitting() {
    auto analytics = AnalyticsManager::Get();
    if (analytics)
        analytics->LogAnalyticsEvent(
            "session_end", {{"screen_class", analytics->CurrentScreenClass}, {"screen_name", analytics->CurrentScreenName}});
}

void AnalyticsAvgTime::Report(int wholeSeconds) {
    if (!AnalyticsManager::Get() && object().isActive()) {
        start(WaitAnalyticsManager(wholeSeconds));
        return;
    }
    ReportEvent(mAnalyticID, {{"Time", std::int64_t(wholeSeconds)}});
    preferences().set(mPreferenceKey, 0);
}

Routine AnalyticsAvgTime::WaitAnalyticsManager(int wholeSeconds) {
    while (!AnalyticsManager::Get()) co_await seconds(1);
    Report(wholeSeconds);
}
