// Reports how many seconds its object was in use. What a player who leaves the game has not reported yet is reported next time.
#pragma once
#include "engine/core/Host.h"
#include "game/Game.h"
#include <optional>

ENUM(AnalyticsAvgTimeIDs, NewsHub_AvgTime, LoadingScreen_AvgTime, Sentence_Creation_AvgTime, Word_Match_AvgTime, Issues_Total_AvgTime,
    Murkflood_Iss1_AvgTime, Murkflood_Iss2_AvgTime, Murkflood_Iss3_AvgTime, Traversal_AvgTime, Session_Total_Time)

class AnalyticsAvgTime : public Component {
public:
    void StartCountingTime();
    void FinishCountingTime(bool sendAnalyticNextGame);        // nothing when it wasn't started

private:
    void Enabled() override { if (!TriggerCounting_) StartCountingTime(); }    // each use of a page that stays counts for itself
    void Started() override;
    void Disabled() override;
    void Paused(bool isPaused) override;
    void Quitting() override;
    void Initialise();
    void Report(int wholeSeconds);
    Routine WaitAnalyticsManager(int wholeSeconds);

    AnalyticsAvgTimeIDs analyticsAvgTimeId{};
    bool TriggerCounting_ = false;                             // its owner starts and finishes it
    std::optional<engine::Clock::Date> mFirstTimeVisible;      // none: nobody counts
    bool mIsAway = false, mGoesOn = false;                     // the game is in the background; counting goes on when it comes back
    std::string mAnalyticID, mPreferenceKey;
    DESCRIBED(AnalyticsAvgTime);
};
