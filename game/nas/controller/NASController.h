// Plays an event in a room: the intro, then turn after turn until the event is won or lost.
//
// In each turn, the player builds one or more sentences, word by word: an object, a verb, an adverb and, if the verb needs one, a target.
// For each choice the screen calls one of the InteractWith... functions, and the controller tells the screen which words to offer next. The
// button "Let's go" calls BeginTheater, which plays the sentences as comics. Each comic waits for a game, either of skill or of matching
// words. The result of the game decides how the room changes. After the comics, the player sees the changed room. Choices at a wrong
// moment are ignored.
//
// The event comes from the story (IMissions), which gets the result at the end. EventStage.h has the interfaces to screens, comics and
// games. EventRoom knows the objects in the room, and decides what a sentence changes.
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
ENUM(RunningState, Objects, Actions, Adverbs, Targeting, Theater, QuickTimeEvent) // the step of the turn that the player has reached

class NASController : public VelmoSingleton<NASController> {
public:
    // ---- callbacks for tutorials and analytics. Objects are passed by their key in the room: "THIEF_ONBOARDING_1"
    static inline Event<> OnCompleteIntroTheater, OnStartWordGame;
    // Called with the event's id: OnNASIDCreated when the story has provided the event, OnNASEventStarted when play begins.
    static inline Event<std::string> OnNASIDCreated, OnNASEventStarted;
    static inline Event<std::string> OnSelectObject; // called with the object's key ("KETTLE_1") when an object or a target is chosen
    static inline Event<std::string> OnActionSelected, OnAdverbSelected;       // called with the core word, not with the synonym
    // In spite of its name, called when targets are offered, not when one is chosen. Also called if the verb needs no target. The argument
    // is the verb's id.
    static inline Event<std::string> OnSelectTarget;
    // In spite of its name, called for each object that the player chooses, and also for the first target in the event. The argument is the
    // object's key ("KETTLE_1").
    static inline Event<std::string> OnFirstObjectInteraction;
    // Called after each turn that doesn't end the event. The argument is the result of a game (true: won). It is the game of the last
    // sentence that had a reaction: one for which the object or the target has a rule (Behaviours).
    static inline Event<bool> OnCompleteRunningTheater;
    static inline Event<int> OnSuccessCondition;               // called before the event's last comic panels; 1: won, 0: lost
    Event<> OnMeanwhileTrigger; // called after each turn of an event with UseMeanwhile, unless a win or fail condition is met
    Event<> OnRoomShown; // called after each comic, except the one that ends the event
    // If something has changed elsewhere (see Meanwhile.h), the player sees it for this number of seconds before words are offered again.
    static constexpr float MeanwhileSeconds = 1.8f;

    // ---- building a sentence (SentenceBuilding.cpp)
    void InteractWithObject(const std::string& roomKey);
    void InteractWithAction(const std::string& verbId, const std::string& synonym);
    // If `synonym` is empty, the player chose the core word itself.
    void InteractWithAdverb(const std::string& adverbId, const std::string& synonym);
    void InteractWithTargetObject(const std::string& roomKey);
    void ContinueWithAction();             // called if the sentence gets no adverb: continues with the verb alone
    bool HasAdverb() const;                // true if the chosen verb can have an adverb
    void RemoveLastSentence();             // clears the unfinished sentence; finished ones stay
    void ResetOptions();                   // lets the player choose an object again
    void ShowObjectMarkers(bool isTarget, bool skipCurrentObject);

    // ---- playing the turn, and its effects (SentenceOutcome.cpp)
    void BeginTheater();                   // plays the turn's sentences as comics; called by the button "Let's go"
    bool IsTheaterActive() const { return mTheaterIsActive; }
    void QuitEvent();                      // leaves the event without a result
    void CompleteWordGame(bool isSuccess);                     // called when the sentence's game has ended
    // Changes the state of an object in the room. "None" or an empty state changes nothing.
    void SetReactionState(const std::string& state, const std::string& roomKey) { mRoom.SetState(state, roomKey, mTheaterIsActive); }
    // Adds another panel after the one with the sentence's effect. In this panel, the hero thinks `dialogue`.
    void EnvironmentTrigger(const std::string& dialogue, CharacterBlendShape);
    void CheckReaction(const std::string& state, const std::string& genericObjectId);      // checks whether this state meets an objective
    void AddNASTurns(int amount);          // adds one turn; `amount` is ignored, also by RemoveNASTurns
    void RemoveNASTurns(int amount);

    // ---- the room (EventRoom.h)
    void SetObject(const std::string& id, const std::string& state, Ref<NASObject> object) { mRoom.SetObject(id, state, object); }
    // Players can't choose the object any more; the next BeginTheater deletes it.
    void RemoveObject(const std::string& roomKey) { mRoom.RemoveObject(roomKey); }
    bool CheckObjectHasState(const std::string& state, const std::string& roomKey) const;
    Ref<NASObject> GetRoomObject(const std::string& roomKey) const;            // null if the room has no object with this key
    std::vector<std::string> RoomKeys() const { return mRoom.Keys(); }
    // Returns the room's own copy of the object's record, with the current state. Returns null if the room has no object with this key.
    const GenericObject* GetObjectData(const std::string& roomKey) const;

    const std::shared_ptr<const EventData>& ActiveEvent() const { return mActiveEvent; }
    NASState CurrentState() const { return mCurrentState; }
    using PossibleSentence = EventRoom::PossibleSentence;
    std::vector<PossibleSentence> SentencesToGoal() const;     // assumes that the finished sentences of this turn succeed
    // True if `choice` (an object, a verb or a target) leads to the goal. Also true if no choice leads there.
    bool IsGoodHint(const std::string& choice) const;
    // True after a failed turn, if the unfinished sentence can't lead to the goal, but another sentence can.
    bool ShouldClearSentence() const;

private:
    using RoomObject = EventRoom::RoomObject;
    using Sentence = EventRoom::Sentence;

    // ---- course of the event (NASController.cpp)
    void Created() override;
    void Started() override;
    void ChooseEvent();
    void StartNAS();
    void SetUpObjectives();
    bool CanHeroDo(const PossibleSentence&) const;             // true if the object offers the verb, and the hero has enough skill
    bool HasFailedTurn() const;            // true once a turn has ended without winning the event
    // Sentences that lead to the goal, and begin like the unfinished one.
    std::vector<PossibleSentence> MatchingSentencesToGoal() const;
    void FocusOnHenchman();
    void OnExitTheater();
    Routine ContinueAfterMeanwhile();      // calls ContinueEvent when the player has seen what changed elsewhere
    void ShowRoom();                       // shows the room after a comic, with all changes
    static bool ShakesRoom(const Sentence&);
    void ContinueEvent();                  // starts the next turn, or returns to the story
    // Called before the event's last panels, so that the result counts even if the player quits while they are shown. Alter ego events are
    // an exception: the hero wears a costume as soon as their result is saved, so this is called after the last panels.
    void SaveResult();
    void Leave(EventExitResult, int storyPoints);              // returns to the story; only the first call counts
    Routine FinishWithoutComic();
    bool IsActiveEvent(std::string_view id) const { return mActiveEvent && mActiveEvent->ID == id; }

    // ---- building a sentence
    bool IsBuilding() const;               // true while the player builds a sentence
    Sentence& CurrentSentence();           // the unfinished sentence
    void ShowActionMarkers(const GenericObject&);
    void ShowAction(const StateAction&);
    // `category`: the word's category if the word leads to a skill game, otherwise empty. The category of the adverb decides which skill
    // game is played.
    void ShowSynonyms(const std::string& coreWord, SynonymType, const std::string& category = "");
    void ShowAdverbs();
    void CheckTargeting();
    void TargetSelf();
    void CompleteSentence();
    void FocusOn(const RoomObject&);
    ActionPanelVariables PanelOf(const Sentence&) const;
    void PlayVerbSound(const Sentence&) const;

    // ---- the outcome of a sentence
    void OnReadyToClose();
    bool StartWordGame(const Sentence&);
    bool StartSkillGame(const Sentence&);
    // After two lost games in an event, no further one can be lost, so that all players can finish the story.
    bool CanLoseGame() const { return mLostGames < 2; }
    const StateAction* SkillGameActionFor(const Sentence&) const; // the sentence's verb if it leads to a skill game, otherwise null
    void SetUpReaction(bool isSuccess);
    void React(const Sentence&, bool isSuccess);
    void CreateReactionPanel(const Sentence&, bool isSuccess, bool isHit);
    // Returns the answer of the sentence's object or target; empty if there is none.
    List<ActionPanelDialogue> AnswerTo(const Sentence&, bool isSuccess);
    void AddStatePanels(const Sentence&);
    void UpdateActionPanelProgress(bool isSuccess);
    void SuccessCheck();
    void End(EventExitResult, DesignedSequence outro);

    Ref<NASEventLoader> NASEventLoader_;
    Ref<NASAchievementInterpreter> AchievementInterpreter_;

    std::shared_ptr<const EventData> mActiveEvent;
    bool mIsTest = false;                  // true: the event is played alone, without a story (NASEventPlaygroundManager)
    NASState mCurrentState{};
    RunningState mCurrentRunningState{};

    EventRoom mRoom;

    // ---- data of the current turn
    std::vector<Sentence> mSentences;      // sentences of this turn; the last one may be unfinished
    int mCurrentSentenceProgress = 0;      // number of finished sentences
    int mCurrentPanelProgress = 0;         // number of sentences whose game is over
    int mCurrentActionSequenceLength = 1;  // number of sentences that this turn needs
    bool mTheaterIsActive = false, mIsInWordGame = false;

    // ---- data of the current event
    bool mFirstObjectSelection = true;     // true until a target (not an object) is chosen for the first time
    int mCurrentTurnCount = 0;             // number of turns left
    int mCurrentMeanwhileLevel = 0, mStoryPointReward = 0;
    EventExitResult mIsEventSuccess{};
    bool mIsResultSaved = false, mHasLeft = false, mPlaysComic = false;
    bool mLastWordGameWasWin = false;
    int mLostGames = 0;                    // number of lost matching games and skill games
    std::string mEnvironmentPanelDialogue; // text for EnvironmentTrigger's panel; empty: there is no such panel
    CharacterBlendShape mEnvironmentReactionBlendShape{};
    DESCRIBED(NASController);
};

}
