// The matching game, which is played in rooms after sentences without a skill game, and decides whether the sentence succeeds. Before the
// time is up, the child has to drag the sentence's verb, and its adverb if it has one, to words with the same meaning. The timer pauses
// while a tutorial explains the game.
//
//   WordMiniGameManager::Get()->Initialise({"Hand", "Caringly"}, {"Give", "Kindly"}, {this, &Rules::Won}, {this, &Rules::Lost});
//
// At the end of the game, one of the two callbacks is called, while the game is still visible. If the view is closed during the game,
// neither is called. The game appears on the screen "WordGame" of the current view (resources/Prefabs/UI/NAS/WordGameScreen.xml). If the
// game can't be played, it counts as won, so that the story continues.
#pragma once
#include "game/Game.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"
#include <string>

// Reports how long players need for the words of the matching game, and which words they match. This component is on the same object as
// WordMiniGameManager.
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

ENUM(WordMiniGameScreens, WordGame)

class UIScreenBase;
class WordMiniGameUI;

class WordMiniGameManager : public VelmoSingleton<WordMiniGameManager>, public Tarnwick::NAS::IWordGame {
public:
    void Initialise(const List<std::string>& synonyms, const List<std::string>& coreWords, Action onSuccess, Action onFail) override;
    void OnDragCorrect();                      // called when a word lies in its right place
    void OnDragFalse();
    void PauseTimer();                         // stops the timer until the next word is dragged
    void ResumeTimer();
    bool IsRunning() const { return mState == State::Running || mState == State::Paused; }

private:
    enum class State { Idle, Running, Paused, Result };

    void Created() override;
    void Step(float seconds) override;
    bool FindScreen();
    void End(bool isSuccess);
    Routine ShowSuccessScreen(bool isSuccess);
    void CloseSuccessScreen(bool isSuccess);

    float TimeLimit_ = 10;                     // in seconds
    Action mOnSuccess, mOnFail;
    Ref<UIScreenBase> mWordGameScreen;
    Ref<WordMiniGameUI> mUI;
    Ref<WordGameAnalyticsTimer> mWordGameAnalytics;
    std::size_t mNumberOfWordsToCheck = 0, mCurrentCorrectWordProgress = 0;
    State mState = State::Idle;
    float mTime = 0;                           // seconds since the game began, without pauses
    std::string mSelectedWord;                 // the word that the player dropped most recently
    DESCRIBED(WordMiniGameManager);
};
