// Plays one event of the sentence mode: the intro, then turn after turn until it is won or lost.
//
// A turn is built word by word. The player chooses an object, a verb, an adverb and, if the verb wants one, a target; the screen tells
// each choice to one of the InteractWith... operations, and is told what to offer next. "Let's go" (BeginTheater) plays the sentences as
// comics, and what they say comes true. Only what takes skill is decided by a game of skill. When all has been told, the room is seen as
// it is now; then there is a word game for words that are new to the child. It pays, and decides nothing. Calls that don't fit the moment
// do nothing.
//
// The event is the story's (IStoryInPlay), and goes back to it at the end. It shows itself through EventStage.h.
#pragma once
#include "game/VelmoTheater/BlendShapeSetting.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"
#include "game/nas/EventDialogue.h"
#include "game/nas/RoomObjects.h"
#include "game/nas/Words.h"
#include <optional>
#include <set>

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
    void RemoveLastSentence();             // what is built of the current one; once all are built, the whole turn
    void ResetOptions();                   // offers the objects again
    void ShowObjectMarkers(bool isTarget, bool skipCurrentObject);

    // ---- playing the turn, and what comes of it (SentenceOutcome.cpp)
    void BeginTheater();                   // "Let's go"
    bool IsTheaterActive() const { return mTheaterIsActive; }
    void QuitEvent();                      // it goes back to the story as it was
    void CompleteWordGame(bool isSuccess);                     // a game of skill has decided
    void SetReactionState(const std::string& state, const std::string& roomKey);           // "None" or empty: nothing
    void EnvironmentTrigger(const std::string& dialogue, CharacterBlendShape);             // the hero says so after the next reaction
    void CheckReaction(const std::string& state, const std::string& genericObjectId);
    void AddNASTurns(int amount);          // one, whatever is asked for
    void RemoveNASTurns(int amount);

    // ---- the room (RoomRegistry.cpp)
    void SetObject(const std::string& id, const std::string& state, Ref<NASObject>);       // gives it its room key, unless it is there
    void RemoveObject(const std::string& roomKey);             // not offered any more; gone from the next "Let's go" on
    bool CheckObjectHasState(const std::string& state, const std::string& roomKey) const;
    Ref<NASObject> GetRoomObject(const std::string& roomKey) const;            // or none
    std::vector<std::string> RoomKeys() const;                 // in the order in which they came
    const GenericObject* GetObjectData(const std::string& roomKey) const;      // the room's own copy, in its current state; or none

    const std::shared_ptr<const EventData>& ActiveEvent() const { return mActiveEvent; }
    NASState CurrentState() const { return mCurrentState; }
    struct Way { std::string object, verb, target; };          // room keys; the target may be empty
    std::vector<Way> WaysToGoal() const;   // sentences that win, or else lead nearer, after what this turn has said already
    // An object, a verb or a target. From the third miss on only what leads to the goal is one
    bool IsGoodHint(const std::string& choice) const;


private:
    struct RoomObject {
        std::string key;
        Ref<NASObject> object;
        GenericObject data;                // the room's own copy
        std::string uniqueName, uniqueId;  // of what fills it
        bool isLeaving = false;
        bool hasChanged = false;           // while nobody saw it
        std::string stateBefore;           // the sentence that changed it; empty: none has
    };
    struct Sentence {
        std::string object, target;        // room keys
        std::shared_ptr<const Action> action;
        std::string verbSynonym, adverb, adverbSynonym;
        std::shared_ptr<const DialogueData> dialogue;
        bool usesHeroAction = false;
    };

    // ---- the event's way (NASController.cpp)
    void Created() override;
    void Started() override;
    void ChooseEvent();
    void StartNAS();
    void SetUpObjectives();
    bool CanBeMet(const EventObjective&) const;                // by this hero
    void FocusOnHenchman();
    void OnExitTheater();
    Routine LookFirst();                   // at the room, and then at the words
    void ShowRoom();                       // as it is now; once after each comic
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
    bool HasTarget(const Action&);         // there is one for this verb
    bool CanBeTarget(const RoomObject&, const Sentence&) const;                // of the sentence in the making
    void TargetSelf();
    void CompleteSentence();
    void FocusOn(const RoomObject&);
    ActionPanelVariables PanelOf(const Sentence&) const;
    void LetHear(const Sentence&) const;
    std::string CategoryOf(const Sentence&) const;             // its adverb's

    // ---- outcome
    const GenericObjectState* StateByNow(const RoomObject&) const;             // when this turn's sentences so far have come true
    struct Rules { std::optional<Behaviours> object, target; };                // what becomes of them
    Rules RulesFor(const Sentence&) const;
    bool IsDecidedByGame(const Sentence&) const;
    void OnReadyToClose();
    bool HasNewWords() const;
    bool StartWordGame();
    const StateAction* FeatOf(const Sentence&) const;          // its verb, when that takes skill here; or none
    bool StartSkillGame(const Sentence&);
    void SetUpReaction(bool isSuccess);
    void React(const Sentence&, bool isSuccess);
    void CreateReactionPanel(const Sentence&, bool isSuccess, bool isHit);
    void Threaten();                       // what things have become may bring the event nearer to being lost
    const DialogueData* DialogueOf(const RoomObject&, const std::string& verb) const;      // in its state; or none
    std::string OwnAnswer(const Sentence&);                    // of whoever it turned to; empty: they have said it all
    std::string ShownState(const RoomObject&) const;
    void AddStatePanels();
    void UpdateActionPanelProgress(bool isSuccess);
    void SuccessCheck();
    const EventWinCondition* FindMet(const List<EventWinCondition>&) const;
    void End(EventExitResult, DesignedSequence outro);

    // ---- the room
    RoomObject* Find(const std::string& roomKey);              // or none
    const RoomObject* Find(const std::string& roomKey) const { return const_cast<NASController*>(this)->Find(roomKey); }
    void RemoveAllObjectsFromRemovalList();
    std::shared_ptr<const UniqueObject> ChooseUniqueObject(const GenericObject&, const std::string& overrideId) const;

    Ref<NASEventLoader> NASEventLoader_;
    Ref<NASAchievementInterpreter> AchievementInterpreter_;

    std::shared_ptr<const EventData> mActiveEvent;
    bool mIsTest = false;                  // it is no story's
    NASState mCurrentState{};
    RunningState mCurrentRunningState{};

    std::vector<RoomObject> mRoomObjects;  // in the order in which they came
    int mObjectCounter = 0;

    std::vector<Sentence> mSentences;      // of this turn; the last may still be in the making
    int mCurrentSentenceProgress = 0;      // sentences built
    int mCurrentPanelProgress = 0;         // sentences resolved
    int mCurrentActionSequenceLength = 1;  // sentences in a turn
    std::vector<std::string> mHeroActions; // verbs that are offered as the hero's own
    bool mFirstObjectSelection = true;     // no target was chosen yet

    int mCurrentTurnCount = 0;             // turns left
    int mCurrentMeanwhileLevel = 0, mStoryPointReward = 0, mThreatLevel = 0;
    EventExitResult mIsEventSuccess{};
    bool mIsCounted = false, mHasLeft = false, mTheaterIsActive = false, mIsRoomShown = false, mIsInWordGame = false, mHadWordGame = false,
         mHadSkillGame = false, mPlaysComic = false, mLastWordGameWasWin = false;
    std::set<std::string> mAnswers;        // that were given
    std::string mEnvironmentPanelDialogue; // empty: no panel waits
    CharacterBlendShape mEnvironmentReactionBlendShape{};
    DESCRIBED(NASController);
};

}
