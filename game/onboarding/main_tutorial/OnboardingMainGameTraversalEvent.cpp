#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "engine/core/Describe.h"

namespace Onboarding {

DESCRIBE(OnboardingMainGameTraversalEvent)

Routine OnboardingMainGameTraversalEvent::PickUpToken() {
    constexpr double flight = 1.2;             // seconds until the coin has reached the counter
    co_await seconds(flight);
    while (!FindInView("TokenButton")) co_await seconds(1);    // waits while an event in the street hides the button
    co_await PauseHeroForDialog();
    RequireTap(FindInView("TokenButton"));
}

// If the player leaves the street during the explanation, the explanation ends, so that it doesn't lock other screens.
void OnboardingMainGameTraversalEvent::Step(float) {
    if (LocksScreen() && !FindInView("TokenButton")) ChangeState(States::Hidden);
}

}
