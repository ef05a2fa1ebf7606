// The two walks along Tower Street: how the hero runs, the stick, the radar, and the way to whoever waits.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"
#include "game/world/ExploreContext.h"
#include <deque>

namespace Onboarding {

ENUM(OnboardingTraversalEventStateIDs, Hidden, TapToMove, JoystickToggle, JoystickMove, PickupToken, MinimapState, GoToSecondEvent)

class OnboardingTraversalEvent : public OnboardingEventBase<OnboardingTraversalEvent, OnboardingTraversalEventStateIDs> {
public:
    void Activate() override;                  // the hero stands in the street
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::Traversal; }
    // Zones of the street. One lesson ends before the next begins, however fast the hero runs.
    void OnCharacterReachedJoystickTrigger();
    void OnCharacterReachedTrigger();

private:
    Routine Play(States) override;
    void Step(float seconds) override;
    Routine GoToEvent();                       // TapToMove, GoToSecondEvent
    Routine JoystickToggle();
    Routine JoystickMove();
    Routine PickupToken();
    Routine MinimapState();
    Routine Arrive();
    Routine ShowWay();                         // until the hero has set off
    void GoOn() { ChangeState(States::Hidden); }
    bool mKnowsStick = false, mKnowsRadar = false;
    std::deque<States> mNext;                  // lessons that wait for their turn
    DESCRIBED(OnboardingTraversalEvent);
};

// In the street: what closes the tower's forecourt until the first event is over. Stories don't have it.
class OnboardingSceneManager : public Component {
    void Created() override;                   // before the ways are measured
    Ref<Object> OnboardingBlocker_;
    DESCRIBED(OnboardingSceneManager);
};

// The mode of the walks: the city's own, in Tower Street and without a story.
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
