// The matching game between what a sentence says and what comes of it: the child brings its words to the core words that they stand for,
// before time is up. Whoever does finds a coin, and the sentence comes true. Time stands still while somebody explains.
//
//   WordMiniGameManager::Get()->Initialise({"Hand", "Caringly"}, {"Give", "Kindly"}, {this, &Rules::Won}, {this, &Rules::Lost});
//
// One of the two is called, once, while the game is still seen. The game shows itself on the screen "WordGame" of the view that is
// open (resources/Prefabs/UI/NAS/WordGameScreen.xml). Where it can't be played it counts as won, so that the story goes on.
#pragma once
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventStage.h"
#include <string>

ENUM(WordMiniGameScreens, WordGame)

class UIScreenBase;
class WordGameAnalyticsTimer;
class WordMiniGameUI;

class WordMiniGameManager : public VelmoSingleton<WordMiniGameManager>, public Tarnwick::NAS::IWordGame {
public:
    void Initialise(const List<std::string>& synonyms, const List<std::string>& coreWords, Action onSuccess, Action onFail) override;
    void OnDragCorrect();                      // a word lies where it belongs
    void OnDragFalse();
    void PauseTimer();                         // until the next word is dragged
    void ResumeTimer();
    bool IsRunning() const { return mState == State::Running || mState == State::Held; }

private:
    enum class State { Idle, Running, Held, Result };

    void Created() override;
    void Step(float seconds) override;
    bool FindScreen();
    void End(bool isSuccess);
    Routine ShowSuccessScreen(bool isSuccess);
    void CloseSuccessScreen(bool isSuccess);

    float TimeLimit_ = 10, ResultTime_ = 1;    // seconds; the result goes sooner when it is touched
    Action mOnSuccess, mOnFail;
    Ref<UIScreenBase> mWordGameScreen;
    Ref<WordMiniGameUI> mUI;
    Ref<WordGameAnalyticsTimer> mWordGameAnalytics;
    std::size_t mNumberOfWordsToCheck = 0, mCurrentCorrectWordProgress = 0;
    State mState = State::Idle;
    float mTime = 0;                           // seconds
    bool mIsResultSeen = false;
    std::string mSelectedWord;                 // the one that was dropped last
    DESCRIBED(WordMiniGameManager);
};
