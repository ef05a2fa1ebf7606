// Explains the tutorial's two walks along Tower Street: how the hero runs, the joystick, the radar, and the way to the event.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"
#include "game/world/ExploreContext.h"

namespace Onboarding {

ENUM(OnboardingTraversalEventStateIDs, Hidden, TapToMove, JoystickToggle, JoystickMove, PickupToken, MinimapState, GoToSecondEvent)

class OnboardingTraversalEvent : public OnboardingEventBase<OnboardingTraversalEvent, OnboardingTraversalEventStateIDs> {
public:
    void Activate() override;                  // called when the street has been loaded; the hero lands there a moment later
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::Traversal; }
    // Called when the hero enters certain zones of the street. In the first walk, the first call of each function starts a lesson (an
    // explanation), and ends the current one.
    void OnCharacterReachedJoystickTrigger();
    void OnCharacterReachedTrigger();

private:
    Routine Play(States) override;
    void Step(float seconds) override;
    Routine GoToEvent();                       // sends the player to the event, at the start of both walks
    Routine JoystickToggle();
    Routine JoystickMove();
    Routine PickupToken();
    Routine MinimapState();
    Routine WaitForLanding();
    Routine PointAtEvent();                    // points at the event until the hero has set off
    void EndLesson() { ChangeState(States::Hidden); }
    bool mKnowsJoystick = false, mKnowsRadar = false;
    DESCRIBED(OnboardingTraversalEvent);
};

// Component of the street where the tutorial takes place. Closes the forecourt of the tower until the tutorial's first event is over.
// Outside of the tutorial, the forecourt is open.
class OnboardingSceneManager : public Component {
    void Created() override;                   // runs before the navigation mesh is built, so that no path crosses the barrier
    Ref<Object> OnboardingBlocker_;
    DESCRIBED(OnboardingSceneManager);
};

// The mode of the tutorial's walks. It is like ExploreContext, but always in Tower Street and without a story.
class OnboardingContext : public ExploreContext {
public:
    Routine OnEnterContextIEnu() override;
    Routine OnExitContextIEnu(EnumName nextContext) override;
    EnumName GetContextId() const override { return GameContextId::OnboardingTraversal; }
    void ChooseForShortcut(std::vector<std::string>&) override { OnboardingManager::Get()->ResetOnboarding(); }

private:
    EnumName View() const override { return ViewID::TraversalOnboardingView; }
    DESCRIBED(OnboardingContext);
};

}
