// Plays one event of the sentence mode: the intro, then turn after turn until it is won or lost.
//
// A turn is built word by word. The player chooses an object, a verb, an adverb and, if the verb wants one, a target; the screen tells
// each choice to one of the InteractWith... operations, and is told what to offer next. "Let's go" (BeginTheater) plays the sentences as
// comics. Each one waits for its game, which decides what becomes of the room: one of skill, or the matching of its words.
// When all has been told, the room is seen as it is now. Calls that don't fit the moment do nothing.
//
// The event is the story's (IStoryInPlay), and goes back to it at the end. It shows itself through EventStage.h. EventRoom
// knows what is in the room, and what sentences make of it.
#pragma once
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/controller/EventRoom.h"

namespace Tarnwick::NAS {

class NASAchievementInterpreter;
class NASEventLoader;
class NASObject;
struct ActionPanelVariables;
struct StateAction;

ENUM(NASState, Intro, IntroComplete, Running, Complete)
ENUM(RunningState, Objects, Actions, Adverbs, Targeting, Theater, QuickTimeEvent)          // where in a turn the player is

class NASController : public VelmoSingleton<NASController> {
public:
    // ---- what happens, for tutorials and reports. Objects are named by their room key: "THIEF_ONBOARDING_1"
    static inline Event<> OnCompleteIntroTheater, OnStartWordGame;
    static inline Event<std::string> OnNASIDCreated, OnNASEventStarted;        // the event's id: when it is chosen, and when play begins
    static inline Event<std::string> OnSelectObject;                           // as the sentence's object, or as its target
    static inline Event<std::string> OnActionSelected, OnAdverbSelected;       // core words
    static inline Event<std::string> OnSelectTarget;                           // targeting was decided, for this verb
    static inline Event<std::string> OnFirstObjectInteraction;
    static inline Event<bool> OnCompleteRunningTheater;                        // the event goes on; whether the last word game was won
    static inline Event<int> OnSuccessCondition;                               // 1: won, 0: lost
    Event<> OnMeanwhileTrigger;                                                // after each turn's meanwhile
    Event<> OnRoomShown;                                                       // after each comic
    // Seconds in which nobody asks for words, when there is something new to see
    static constexpr float LookAround = 1.8f;

    // ---- building a sentence (SentenceBuilding.cpp)
    void InteractWithObject(const std::string& roomKey);
    void InteractWithAction(const std::string& verbId, const std::string& synonym);
    void InteractWithAdverb(const std::string& adverbId, const std::string& synonym);      // an empty synonym: the core word itself
    void InteractWithTargetObject(const std::string& roomKey);
    void ContinueWithAction();             // without an adverb
    bool HasAdverb() const;                // the chosen verb can have one
    void RemoveLastSentence();             // what is built of the current one; a whole one stays
    void ResetOptions();                   // offers the objects again
    void ShowObjectMarkers(bool isTarget, bool skipCurrentObject);

    // ---- playing the turn, and what comes of it (SentenceOutcome.cpp)
    void BeginTheater();                   // "Let's go"
    bool IsTheaterActive() const { return mTheaterIsActive; }
    void QuitEvent();                      // it goes back to the story as it was
    void CompleteWordGame(bool isSuccess);                     // the game of this sentence has decided
    // "None" or empty: nothing
    void SetReactionState(const std::string& state, const std::string& roomKey) { mRoom.SetState(state, roomKey, mTheaterIsActive); }
    void EnvironmentTrigger(const std::string& dialogue, CharacterBlendShape);             // the hero says so after the next reaction
    void CheckReaction(const std::string& state, const std::string& genericObjectId);
    void AddNASTurns(int amount);          // one, whatever is asked for
    void RemoveNASTurns(int amount);

    // ---- the room (EventRoom.h)
    void SetObject(const std::string& id, const std::string& state, Ref<NASObject> object) { mRoom.SetObject(id, state, object); }
    void RemoveObject(const std::string& roomKey) { mRoom.RemoveObject(roomKey); }         // gone from the next "Let's go" on
    bool CheckObjectHasState(const std::string& state, const std::string& roomKey) const;
    Ref<NASObject> GetRoomObject(const std::string& roomKey) const;            // or none
    std::vector<std::string> RoomKeys() const { return mRoom.Keys(); }
    const GenericObject* GetObjectData(const std::string& roomKey) const;      // the room's own copy, in its current state; or none

    const std::shared_ptr<const EventData>& ActiveEvent() const { return mActiveEvent; }
    NASState CurrentState() const { return mCurrentState; }
    using Way = EventRoom::Way;
    std::vector<Way> WaysToGoal() const;   // after what this turn has said already
    bool IsGoodHint(const std::string& choice) const;          // an object, a verb or a target that leads to the goal
    bool LeadsAstray() const;              // what is begun, from the first miss on: only another sentence leads to the goal

private:
    using RoomObject = EventRoom::RoomObject;
    using Sentence = EventRoom::Sentence;

    // ---- the event's way (NASController.cpp)
    void Created() override;
    void Started() override;
    void ChooseEvent();
    void StartNAS();
    void SetUpObjectives();
    bool IsForHero(const Way&) const;          // who is good enough at its verb
    bool HasMissed() const;                    // a turn is over, and the goal isn't reached
    std::vector<Way> WaysOn() const;           // to the goal, with what is begun
    void FocusOnHenchman();
    void OnExitTheater();
    Routine LookFirst();                   // at what happened elsewhere, and then at the words
    void ShowRoom();                       // as it is now
    static bool IsMighty(const Sentence&);
    void GoOn();                           // with the next turn, or back to the story
    void Count();                          // it is over, and saved: who closes the game in its last comic has played it
    void Leave(EventExitResult, int storyPoints);              // once
    Routine FinishWithoutComic();
    bool IsActiveEvent(std::string_view id) const { return mActiveEvent && mActiveEvent->ID == id; }

    // ---- building
    bool IsBuilding() const;               // the player is at a sentence
    Sentence& Current();                   // the one in the making
    void ShowActionMarkers(const GenericObject&);
    void ShowAction(const StateAction&);
    void ShowSynonyms(const std::string& coreWord, SynonymType, const std::string& category = "");     // of a verb that takes skill
    void ShowAdverbs();
    void CheckTargeting();
    void TargetSelf();
    void CompleteSentence();
    void FocusOn(const RoomObject&);
    ActionPanelVariables PanelOf(const Sentence&) const;
    void LetHear(const Sentence&) const;

    // ---- outcome
    void OnReadyToClose();
    bool StartWordGame(const Sentence&);
    bool StartSkillGame(const Sentence&);
    const StateAction* FeatOf(const Sentence&) const;          // its verb, when that comes with a game of skill; or none
    void SetUpReaction(bool isSuccess);
    void React(const Sentence&, bool isSuccess);
    void CreateReactionPanel(const Sentence&, bool isSuccess, bool isHit);
    void Threaten();                       // what things have become may bring the event nearer to being lost
    void AddStatePanels();
    void UpdateActionPanelProgress(bool isSuccess);
    void SuccessCheck();
    void End(EventExitResult, DesignedSequence outro);

    Ref<NASEventLoader> NASEventLoader_;
    Ref<NASAchievementInterpreter> AchievementInterpreter_;

    std::shared_ptr<const EventData> mActiveEvent;
    bool mIsTest = false;                  // it is no story's
    NASState mCurrentState{};
    RunningState mCurrentRunningState{};

    EventRoom mRoom;

    // ---- of this turn
    std::vector<Sentence> mSentences;      // the last may still be in the making
    int mCurrentSentenceProgress = 0;      // sentences built
    int mCurrentPanelProgress = 0;         // sentences resolved
    int mCurrentActionSequenceLength = 1;  // sentences in a turn
    std::vector<std::string> mHeroActions; // verbs that are offered as the hero's own
    bool mTheaterIsActive = false, mIsInWordGame = false;

    // ---- of the event
    bool mFirstObjectSelection = true;     // no target was chosen yet
    int mCurrentTurnCount = 0;             // turns left
    int mCurrentMeanwhileLevel = 0, mStoryPointReward = 0, mThreatLevel = 0;
    EventExitResult mIsEventSuccess{};
    bool mIsCounted = false, mHasLeft = false, mPlaysComic = false;
    bool mLastWordGameWasWin = false;
    // One game of skill, and then the words decide; but who has lost a match plays them until a game is won: nobody is kept from a story by
    // their fingers alone, nor by their words.
    enum class SkillFor { MarkedVerbs, NoVerb, EveryVerb } mSkill{};
    std::string mEnvironmentPanelDialogue; // empty: no panel waits
    CharacterBlendShape mEnvironmentReactionBlendShape{};
    DESCRIBED(NASController);
};

}
