// Reports how long players need for the words of the matching game, and which words they match. This component is on the same object as
// WordMiniGameManager.
#pragma once
#include "game/Game.h"
#include <string>

class WordGameAnalyticsTimer : public Component {
public:
    void StartTimer();                         // starts to measure the time for the next word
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
