// Base class of the skill games: short games that decide whether the hero succeeds.
//
// A skill game begins with an intro, which shows the instruction, and ends with an outro, which shows the result. The class of a game
// builds the board in InitializeMinigame, adds points, and calls CompleteSucceed when the player has won. When the time is up, the game is
// lost, unless the class overrides Countdown. The template of a game is in resources/Minigames/Prefabs/, and has the name of the game's
// MinigamesType. The balloon game (TwoTapQuickTimeEvent) is different: it has neither intro nor outro, and its template is in
// resources/Prefabs/UI/Minigames/.
#pragma once
#include "game/minigames/skill/MinigamesSettings.h"
#include "game/onboarding/Guide/Pointing.h"

class MinigamesUIHandler;

class MinigamesBase : public Component {
public:
    float TimeLeft = 40;                       // seconds until the time for the game is up
    bool CanBeLost = true;                     // false: the game goes on until the player has won

    virtual void SetUp(const MinigamesSettingsBase&, int /*action*/) {}        // `action`: difficulty level, 0 to 3; negative: the easiest
    virtual void StartIntro();
    virtual void CompleteSucceed() { CloseMinigame(true); }
    virtual void CompleteFail() { CloseMinigame(false); }
    void Leave();                              // called when the player goes back: the game is lost. During the intro, it closes at once
    void SetSimulateMinigames(bool isSimulated) { mIsSimulated = isSimulated; } // true: practice, whose result isn't reported
    // Returns the figure of the hero who is shown in the game. It has no costume while the player plays as the alter ego. Practice games
    // always show the costume.
    std::string HeroFigure() const;
    bool IsRunning() const { return mIsRunning; }
    bool HasClosed() const { return mHasClosed; }              // true as soon as the game is won or lost

protected:
    virtual void InitializeMinigame() {}
    virtual void Countdown(float seconds);
    void Step(float seconds) override;
    void SetInstruction(const std::string& instruction);       // this text is shown in the intro and during the game
    static Ref<MinigamesUIHandler> UI();
    // Returns the figure of the character in the player's sentence. If the sentence has no character, or the character has no figure,
    // returns a random one of `townspeople`.
    static std::string ChooseFigure(const List<std::string>& townspeople);
    static void PopIn(Ref<Object>);            // lets an object pop up to its full size, when it appears or is hit
    // Shows a random one of `words` beside an object for two seconds. `decal` is the template for the text.
    Ref<Object> Exclaim(const Ref<Object>& decal, const List<std::string>& words, const Object& beside);

    // Lets the pointing hand show what to do, until the next call or the end of the game. The first hint appears at once: it explains the
    // game to players who can't read. Later ones appear only if the player hesitates.
    void PointAt(HintSettings);
    void SetMaxSuccessPoints(float);
    void SetSuccessPoints(float);
    void AddSuccessPoints(float);              // can be negative; the total never falls below 0
    float GetSuccessPoints() const;

    void ReturnToNAS(bool isSuccess);          // removes the game, and reports its result unless it was a practice game
    bool mIsRunning = false, mHasClosed = false;
    Hint mHint;

private:
    void StartMinigame();
    void CloseMinigame(bool isSuccess);        // only the first call counts
    void OutroEnded();

    float mStartTimeLeft = 0;
    bool mIsSimulated = false, mHasSucceeded = false;
};

// Base class of the games with difficulty levels. `Settings` is the class that contains the settings of all levels.
template<class Settings> class MinigameWithLevels : public MinigamesBase {
public:
    void SetUp(const MinigamesSettingsBase& settings, int action) override {
        mData = dynamic_cast<const Settings&>(settings).ForAction(action);
        SetInstruction(Instruction());
    }

protected:
    virtual std::string Instruction() const = 0;               // tells the player what to do
    decltype(Settings::Action1) mData;                         // settings of the level that is played
};
