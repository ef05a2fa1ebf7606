// Base class for the four tutorial events, each of which explains a part of the main game. An event is in one state at a time. Each state
// is a short routine that shows a text, points at something, and waits for the player. Changing the state ends the routine, and hides the
// hand and a text that was shown with ShowAside().
//
//   event->ChangeState(OnboardingNASEventStateIDs::Objectives);
//
// Some states lock the rest of the game until the player has closed the text, or touched what the hand points at. Escape still leads back,
// so that the player is never locked in. OnboardingManager changes the states when something happens in the game.
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"

namespace Onboarding {

using Tarnwick::NASPickACard::GamePlay::NarratorLocation;

// Pauses the hero as long as this object exists. If the hero is on an obstacle, the pause starts after it.
struct HeroPause {
    HeroPause();
    ~HeroPause();
};

class IOnboardingEvent {
public:
    virtual ~IOnboardingEvent() = default;
    virtual void Activate() = 0;               // starts with the state that suits the tutorial's progress
    virtual void DeActivate() = 0;
    virtual bool IsActive() const = 0;
    virtual OnboardingEventUniqueID GetOnboardingEventType() const = 0;
    virtual void GoTo(const std::string& stateName) = 0;       // for testers: starts with the state of this name

protected:
    void EnterState(std::string_view state);   // hides the hand and the ShowAside() text of the last state, and stores the new state's name
    // These functions show the dialog that belongs to the current state. ShowDialog() waits until the player has tapped through it.
    // ShowAside() lets the player continue playing, and stays until the next state begins. It can also show another dialog: `dialog` is its
    // id without "Onboarding_".
    Routine ShowDialog(NarratorLocation) const;
    Routine ShowEscapableDialog();             // like ShowDialog(), but the player can go back with Escape
    Routine PauseHeroForDialog();              // like ShowEscapableDialog(), but also pauses the hero in the street
    void ShowAside(NarratorLocation, std::string_view dialog = "");
    Routine ShowOnlyAside(NarratorLocation);   // plays a state that only shows a dialog
    void Look(Ref<Object> at);                 // points at the object with an arrow
    void HighlightWithArrow(Ref<Object> at);   // like Look(), but darkens everything else
    void Tap(Ref<Object> what);                // a hand points at the object until the next state begins
    void RequireTap(Ref<Object> what, Ref<Object> alsoLit = {}); // like Tap(), but darkens and locks everything except `what` and `alsoLit`
    void Hold(Ref<Object> place);
    void StopPointing();
    bool IsPointingAt(Ref<Object> what) const { return mHint && mHint->tap == what; }
    static Ref<Object> FindInView(std::string_view name);      // returns an object of the open view by its name
    virtual bool LocksScreen() const { return mLocksScreen; }  // true while the player can't use the back button
    void HandleBackKey();                      // on Escape, goes back if the tutorial has locked the back button

private:
    void ShowHint(HintSettings);
    std::string mName;                         // name of the current state
    Hint mHint;
    bool mHasAside = false, mLocksScreen = false;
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
        EnterState(nameOf(next));
        if (next != StateIDs::Hidden) this->start(Play(next));
    }
    void DeActivate() override {
        ChangeState(StateIDs::Hidden);
        mIsActive = false;
    }
    bool IsActive() const override { return mIsActive; }
    StateIDs CurrentState() const { return mState; }

protected:
    void LateStep(float) override { HandleBackKey(); }
    void Begin(StateIDs first) {               // starts the event with this state; if this is the current state already, starts it again
        ChangeState(StateIDs::Hidden);
        mIsActive = true;
        ChangeState(first);
    }

private:
    virtual Routine Play(StateIDs) = 0;        // never called for the state Hidden
    bool mIsActive = false;
    StateIDs mState{};
};

}
