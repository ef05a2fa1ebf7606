// The first coin of all, found in the city: what it is for, and where it leads.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace Onboarding {

ENUM(OnboardingMainGameTraversalStateIDs, Hidden, PickUpToken)

class OnboardingMainGameTraversalEvent : public OnboardingEventBase<OnboardingMainGameTraversalEvent, OnboardingMainGameTraversalStateIDs> {
public:
    void Activate() override {}                // it waits for the coin
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::MainGameTraversal; }

private:
    Routine Play(States) override { return PickUpToken(); }
    void Step(float seconds) override;
    Routine PickUpToken();
    DESCRIBED(OnboardingMainGameTraversalEvent);
};

}
