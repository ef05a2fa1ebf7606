// Measures for how many seconds its object is in use, and reports this time to the analytics. If the game is closed before the report, the
// time is reported when the object is used again.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"
#include <optional>

ENUM(AnalyticsAvgTimeIDs, NewsHub_AvgTime, LoadingScreen_AvgTime, Sentence_Creation_AvgTime, Word_Match_AvgTime, Issues_Total_AvgTime,
    Murkflood_Iss1_AvgTime, Murkflood_Iss2_AvgTime, Murkflood_Iss3_AvgTime, Traversal_AvgTime, Session_Total_Time)

class AnalyticsAvgTime : public Component {
public:
    void StartCountingTime();
    void FinishCountingTime(bool sendAnalyticNextGame);        // true: the time is reported later, when the object is used again

private:
    // Starts a measurement each time the object is enabled, unless other code starts it.
    void Enabled() override { if (!TriggerCounting_) StartCountingTime(); }
    void Started() override;
    void Disabled() override;
    void Paused(bool isPaused) override;
    void Quitting() override;
    void Initialise();
    void Report(int wholeSeconds);
    Routine WaitAnalyticsManager(int wholeSeconds);

    AnalyticsAvgTimeIDs analyticsAvgTimeId{};
    bool TriggerCounting_ = false;                             // true: other code starts and finishes the measurement
    std::optional<engine::Clock::Date> mFirstTimeVisible;      // start of the measurement; empty while nothing is measured
    bool mIsInBackground = false, mWasMeasuring = false;       // mWasMeasuring: a measurement ran when the game went to the background
    std::string mAnalyticID, mPreferenceKey;
    DESCRIBED(AnalyticsAvgTime);
};
