#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "engine/core/Describe.h"

namespace Onboarding {

DESCRIBE(OnboardingMainGameTraversalEvent)

Routine OnboardingMainGameTraversalEvent::PickUpToken() {
    constexpr double flight = 1.2;             // of the coin
    co_await seconds(flight);
    while (!InView("TokenButton")) co_await seconds(1);        // it lay in an event, or one has begun meanwhile
    co_await Teach();
    Press(InView("TokenButton"));
}

// Who leaves the street in the middle of it isn't held anywhere else.
void OnboardingMainGameTraversalEvent::Step(float) {
    if (HoldsPlayer() && !InView("TokenButton")) ChangeState(States::Hidden);
}

}
