// Explains the first coin that the player finds in the city: what it is for, and where to use it.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace Onboarding {

ENUM(OnboardingMainGameTraversalStateIDs, Hidden, PickUpToken)

class OnboardingMainGameTraversalEvent : public OnboardingEventBase<OnboardingMainGameTraversalEvent, OnboardingMainGameTraversalStateIDs> {
public:
    void Activate() override {}                // does nothing, because the explanation starts when the player finds the coin
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::MainGameTraversal; }

private:
    Routine Play(States) override { return PickUpToken(); }
    void Step(float seconds) override;
    Routine PickUpToken();
    DESCRIBED(OnboardingMainGameTraversalEvent);
};

}
