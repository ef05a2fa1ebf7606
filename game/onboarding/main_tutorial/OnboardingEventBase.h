// The tutorial of the main game has four events. Each is in one state at a time, and a state is a short routine: it says its text,
// points, and waits until that was done. The next state ends it, and takes the hand and the words away.
//
//   event->ChangeState(OnboardingNASEventStateIDs::Objectives);
//
// What is explained holds everything else until it was heard, or touched where the hand is. Nobody is locked in by it: it ends with what
// the hand points at, and Escape leads back at any time. What happens in the game, OnboardingManager tells them.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/onboarding/OnboardingManager.h"

class Pointing;

namespace Onboarding {

using Tarnwick::NASPickACard::GamePlay::NarratorLocation;

class IOnboardingEvent {
public:
    virtual ~IOnboardingEvent() = default;
    virtual void Activate() = 0;               // begins with the state that suits the tutorial's progress
    virtual void DeActivate() = 0;
    virtual bool IsActive() const = 0;
    virtual OnboardingEventUniqueID GetOnboardingEventType() const = 0;
    virtual void GoTo(const std::string& stateName) = 0;       // for testers

protected:
    void Enter(std::string_view state);        // away with what the last one showed
    // What the state says, or a dialog that belongs to it. A tap anywhere leads on; an aside lets the player play.
    Routine Tell(NarratorLocation) const;
    Routine Explain();                         // the same, and the player waits for it
    Routine Teach();                           // in the street the hero does, too
    void Mention(NarratorLocation, std::string_view dialog = "");
    Routine Remark(NarratorLocation);          // a state that does no more than that
    void Look(Ref<Object> at);                 // an arrow
    void Light(Ref<Object> at);                // the same, and all else lies in the shade
    void Tap(Ref<Object> what);                // a hand, which stays until the next state
    void Press(Ref<Object> what, Ref<Object> seen = {});       // the same, and nothing else can be touched but what is to be seen with it
    void Hold(Ref<Object> place);
    void Release();                            // hand or arrow go
    bool IsShown(Ref<Object> what) const { return mShown == what; }
    static Ref<Object> InView(std::string_view name);          // of the view that is open
    virtual bool HoldsPlayer() const { return mHolds; }
    void LeadBack();                           // when the key is pressed and its button can't be

private:
    Ref<Pointing> Take(Ref<Object> target);
    std::string mName;                         // of the state
    Ref<Object> mShown;
    bool mMentions = false, mHolds = false;
};

template<class T, class StateIDs> class OnboardingEventBase : public VelmoSingleton<T>, public IOnboardingEvent {
public:
    using States = StateIDs;

    void GoTo(const std::string& name) override {
        if (StateIDs state; valueOf(name, state)) Begin(state);
    }

    void ChangeState(StateIDs next) {
        if (std::exchange(mState, next) == next) return;
        this->stopRoutines();
        Enter(nameOf(next));
        if (next != StateIDs::Hidden) this->start(Play(next));
    }
    void DeActivate() override {
        ChangeState(StateIDs::Hidden);
        mIsActive = false;
    }
    bool IsActive() const override { return mIsActive; }
    StateIDs CurrentState() const { return mState; }

protected:
    void LateStep(float) override { LeadBack(); }
    void Begin(StateIDs first) {               // also when it was left there
        ChangeState(StateIDs::Hidden);
        mIsActive = true;
        ChangeState(first);
    }

private:
    virtual Routine Play(StateIDs) = 0;        // any but Hidden
    bool mIsActive = false;
    StateIDs mState{};
};

}
