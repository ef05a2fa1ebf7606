// A game of skill: some seconds of play in which the player shows how well the hero does it.
//
// The frame is the same for all: "Ready, set, go!", the game, what came of it. A game builds its board in InitializeMinigame, adds points,
// and calls CompleteSucceed; when the time is up it is lost. Its template stands in resources/Minigames/Prefabs/, called like its type.
#pragma once
#include "game/Game.h"

class MinigamesSettingsBase;
class MinigamesUIHandler;

class MinigamesBase : public Component {
public:
    float TimeLeft = 40;                       // seconds
    bool CanBeLost = true;                     // otherwise it waits until it is done

    virtual void SetUp(const MinigamesSettingsBase&, int /*action*/) {}        // how hard it is, from 0 to 3
    virtual void StartIntro();
    virtual void CompleteSucceed();
    virtual void CompleteFail();
    void SetSimulateMinigames(bool isSimulated) { mIsSimulated = isSimulated; }          // for practice: nobody is told how it ended
    bool IsRunning() const { return mIsRunning; }

protected:
    virtual void InitializeMinigame() {}
    virtual void Countdown(float seconds);
    void Step(float seconds) override;
    void Say(const std::string& instruction);                  // what to do, for the intro and while it is played
    static Ref<MinigamesUIHandler> UI();
    // Whose figure plays with us: the sentence's own somebody, if there is one
    static std::string Somebody(const List<std::string>& townspeople);
    static void Swell(Ref<Object>);            // it appears, or has felt something
    // One of them, for a moment
    Ref<Object> Exclaim(const Ref<Object>& decal, const List<std::string>& words, const Object& beside);

    void SetMaxSuccessPoints(float);
    void SetSuccessPoints(float);
    void AddSuccessPoints(float);              // also fewer; never below none
    float GetSuccessPoints() const;

    bool IsSimulated() const { return mIsSimulated; }
    void PayCoin();                            // who wins has one, but for practice
    void ReturnToNAS(bool isSuccess);          // the page is free again, and whoever asked for a game hears how it ended
    bool mIsRunning = false;

private:
    void StartMinigame();
    void CloseMinigame();
    void OutroEnded();

    float mStartTimeLeft = 0;
    bool mIsSimulated = false, mHasClosed = false, mHasSucceeded = false;
};
