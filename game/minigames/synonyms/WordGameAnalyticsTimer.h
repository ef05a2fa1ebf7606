// Reports how long the matching game's words take, and which are found. It stands beside the game's manager.
#pragma once
#include "game/Game.h"
#include <string>

class WordGameAnalyticsTimer : public Component {
public:
    void StartTimer();                         // a new word's time begins
    void StartGame();
    void OnWordSuccess(const std::string& word);
    void OnWordFail(const std::string& word);
    void OnSuccess();
    void OnFail();
    void FinishGame();

private:
    double mTimerStartTime = 0;
    DESCRIBED(WordGameAnalyticsTimer);
};
