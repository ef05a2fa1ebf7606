// Events that are played in the street itself. Whoever comes near is in one; whoever walks off leaves it, and finds it as it was. Who has
// said something there is asked first. The hero stands in the middle of it: a sentence is done where it is said, and everybody sees it.
//
// NASEvent tells of the hero's coming and going, VelmoNASEnvironmentScreen of what the player chooses. Between them the event goes from
// state to state (NASStateController): a thing, what to do with it, at whom, how; then it happens.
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
    virtual void OnUpdate() {}             // each frame
    virtual void OnExit(NASStates /*next*/) {}
    virtual NASStates GetStateId() const = 0;
};

class NASStateController : public VelmoSingleton<NASStateController> {         // its states are the components on it and below it
public:
    void ChangeState(NASStates);
    NASStates GetActiveStateId() const { return mCurrentState; }
    NASStates GetPreviousStateId() const { return mPreviousState; }
    bool IsIn(std::initializer_list<NASStates> states) const { return std::ranges::find(states, mCurrentState) != states.end(); }

private:
    Ref<INASState> GetState(NASStates) const;
    void Created() override;
    void Step(float seconds) override;
    NASStates mPreviousState{}, mCurrentState{};               // makers see in which one an event hangs
    Ref<INASState> mState;
    DESCRIBED(NASStateController);
};

class NASManager : public VelmoSingleton<NASManager> {
public:
    // ---- the event where the hero is
    void EnterEvent(Ref<NASEvent>);
    void ExitEvent();                      // the hero has left its zone
    void ConfirmExit();                    // and isn't part of it any more
    void CancelExit();                     // or comes back, and goes on where they were
    bool IsPlaying() const { return bool(mEvent); }
    Ref<NASEvent> Event() const { return mEvent; }
    Ref<NASLiveDataHandler> LiveDataHandler() const;
    const List<NAS::EventWinCondition>& GetWinConditions() const;
    bool IsWon() const;
    bool PlayerHasInteracted() const { return mPlayerHasInteracted; }          // since they came
    void SetPlayerHasInteracted() { mPlayerHasInteracted = true; }
    void RecordDialogue(const std::string& instanceId, NASBehaviour, const std::string& value);                // this has come about
    Routine TriggerReactionDialogue();     // what is said about it all
    void RememberSentence();               // for the player's comic book, with what came of it
    void Complete(EventExitResult, float pause);               // counts at once. After the pause its comic, and then it is gone

    // ---- what the player chooses
    void OnInteractableSelected(const std::string& instanceId);
    void OnActionSelected(const std::string& actionId);
    void OnTargetSelected(const std::string& instanceId);
    void OnAdverbSelected(const std::string& adverbId);
    void OnCompleteTracks(TrackDegreeOfSuccess);               // a game of skill has ended
    void OnCancelInteraction();            // not once it happens
    void WalkOut();                        // the hero leaves

    TrackDegreeOfSuccess Degree{};         // of success, of the sentence that is done now

private:
    void Step(float seconds) override;
    std::shared_ptr<MissionSystem::ComicPanelSequence> TellEnd() const;        // into the player's comic book, too; or none
    Routine ShowEnd(std::shared_ptr<MissionSystem::ComicPanelSequence> comic, float pause);
    void Count();                          // once
    void OnComicEnds();
    void ReportTime();                     // that the hero was there; then, until they had decided to leave
    const NAS::EventWinCondition* MetWinCondition() const;     // or none

    Ref<NASEvent> mEvent;
    float mEventTime = 0;                  // seconds since the last report
    bool mIsOver = false;                  // until its comic has ended
    std::string mUncounted;                // the event that is over, until the story knows
    int mPoints = 0;
    EventExitResult mResult{};
    bool mIsInside = false, mPlayerHasInteracted = false;
    DESCRIBED(NASManager);
};

}
