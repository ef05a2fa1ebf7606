#include "game/minigames/synonyms/WordGameAnalyticsTimer.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/OnboardingManager.h"

DESCRIBE(WordGameAnalyticsTimer)

namespace {

void reportInFirstEvent(const char* name) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    if (tutorial->IsOnboardingActive() && tutorial->EventID == "O_001_A") ReportEvent(name);
}

}

void WordGameAnalyticsTimer::StartTimer() {
    StartGame();
    mTimerStartTime = clock().now();
}

void WordGameAnalyticsTimer::StartGame() { reportInFirstEvent("Onboarding_O_001_A_Comprehension_Start"); }

void WordGameAnalyticsTimer::OnWordSuccess(const std::string& word) {
    ReportEvent("Word_Match_Avg_TimePerWord", {{"Seconds", std::int64_t(clock().now() - mTimerStartTime)}});
    ReportEvent("Word_Match_CorrectWord", {{"WORD", word}});
    StartTimer();
}

void WordGameAnalyticsTimer::OnWordFail(const std::string& word) { ReportEvent("Word_Match_IncorrectWord", {{"WORD", word}}); }

void WordGameAnalyticsTimer::OnSuccess() {
    ReportEvent("Word_Match_Success");
    FinishGame();
}

void WordGameAnalyticsTimer::OnFail() {
    ReportEvent("Word_Match_Failed");
    FinishGame();
}

void WordGameAnalyticsTimer::FinishGame() { reportInFirstEvent("Onboarding_O_001_A_Comprehension_Finish"); }
