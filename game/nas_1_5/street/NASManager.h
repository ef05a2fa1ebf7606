// Plays the events that happen in the street, and not in a room. The hero enters such an event by coming near it, and leaves it by walking
// away. If the player has made a sentence, a popup asks before the hero leaves. The event keeps its state until the hero comes back.
//
// NASEvent reports when the hero comes and goes, and VelmoNASEnvironmentScreen reports what the player chooses. The NASStateController
// leads the event from state to state: the player chooses a thing, a verb, a target (only for some verbs) and an adverb, and then the
// sentence takes effect.
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/VelmoTheater/ComicPanelSequence.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"

namespace Tarnwick::NAS_1_5 {

class NASEvent;

ENUM(NASStates, None, PlayerEntry, Interactable, Noun, Action, Targeting, Tracks, Behaviour, CleanUp, CheckSuccess, LeaveEarly,
    EventComplete, EventFailure, Adjective, Adverb, SentenceResolveState, NounSecond)

struct INASState {
    virtual ~INASState() = default;
    virtual void OnEnter() {}
    virtual void OnUpdate() {}             // called in each frame
    virtual void OnExit(NASStates /*next*/) {}
    virtual NASStates GetStateId() const = 0;
};

class NASStateController : public VelmoSingleton<NASStateController> { // its states are components on the same object and on child objects
public:
    void ChangeState(NASStates);
    NASStates GetActiveStateId() const { return mCurrentState; }
    NASStates GetPreviousStateId() const { return mPreviousState; }
    bool IsIn(std::initializer_list<NASStates> states) const { return std::ranges::find(states, mCurrentState) != states.end(); }

private:
    Ref<INASState> GetState(NASStates) const;
    void Created() override;
    void Step(float seconds) override;
    NASStates mPreviousState{}, mCurrentState{}; // the inspector (F1) shows mCurrentState, to find out where an event is stuck
    Ref<INASState> mState;
    DESCRIBED(NASStateController);
};

class NASManager : public VelmoSingleton<NASManager> {
public:
    // ---- the event where the hero is
    void EnterEvent(Ref<NASEvent>);
    // Begins to leave the event; a popup may ask the player first. Called when the hero has left the zone, the event is over, or its street
    // was unloaded.
    void ExitEvent();
    void ConfirmExit();                    // lets the hero leave the event
    void CancelExit();                     // the hero stays in the event, which returns to the state before ExitEvent()
    bool IsPlaying() const { return bool(mEvent); }
    Ref<NASEvent> Event() const { return mEvent; }
    Ref<NASLiveDataHandler> LiveDataHandler() const;
    const List<NAS::EventWinCondition>& GetWinConditions() const;
    bool IsWon() const;
    // True if the player has completed a sentence since the hero entered the event.
    bool PlayerHasInteracted() const { return mPlayerHasInteracted; }
    void SetPlayerHasInteracted() { mPlayerHasInteracted = true; }
    // Collects the dialogue that belongs to this behaviour of this thing.
    void RecordDialogue(const std::string& instanceId, NASBehaviour, const std::string& value);
    Routine TriggerReactionDialogue();     // plays the collected dialogue
    void RecordSentence();                 // adds a comic panel with the sentence and its result to NASEvent::Sentences
    // Saves the result, and shows the final comic after `pause` seconds. The result of an alter ego event is saved after the comic.
    void Complete(EventExitResult, float pause);

    // ---- what the player chooses
    void OnInteractableSelected(const std::string& instanceId);
    void OnActionSelected(const std::string& actionId);
    void OnTargetSelected(const std::string& instanceId);
    void OnAdverbSelected(const std::string& adverbId);
    void OnCompleteTracks(TrackDegreeOfSuccess);               // called when a skill game has ended
    void OnCancelInteraction();            // cancels the sentence; does nothing if its adverb was already chosen
    void WalkOut();                        // sends the hero out of the event; does nothing during a sentence

    TrackDegreeOfSuccess Degree{};         // how well the current sentence succeeds

private:
    void Step(float seconds) override;
    // Returns the event's final comic, or null if there is none. If the event was won, also adds the whole event to the player's comic
    // book: its beginning, the sentences and the final comic.
    std::shared_ptr<MissionSystem::ComicPanelSequence> RecordComic() const;
    Routine ShowOutro(std::shared_ptr<MissionSystem::ComicPanelSequence> comic, float pause);
    void ReportResult();                   // reports the result to the story, once
    void OnComicEnds();
    void ReportTime();                     // sends the seconds since the last report to the analytics
    const NAS::EventWinCondition* MetWinCondition() const;     // null if no condition for winning the event is met

    Ref<NASEvent> mEvent;
    float mEventTime = 0;                  // seconds since the last ReportTime()
    bool mIsOver = false;                  // true from the end of the event until the end of its comic
    std::string mUnreportedEvent;          // instance id of an event whose result isn't reported yet; empty: none
    int mPoints = 0;
    EventExitResult mResult{};
    bool mIsInside = false, mPlayerHasInteracted = false;
    DESCRIBED(NASManager);
};

}
