#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "engine/core/Describe.h"

namespace Onboarding {

DESCRIBE(OnboardingMainGameTraversalEvent)

// Pauses the hero until the player taps the button with the coins. Waits while an event in the street hides this button.
Routine OnboardingMainGameTraversalEvent::PickUpToken() {
    while (!FindInView("TokenButton")) co_await seconds(1);
    HeroPause pause;
    ShowAside(NarratorLocation::Left_Middle);
    RequireTap(FindInView("TokenButton"));
    while (FindInView("TokenButton")) co_await seconds(1);
}

// If the player leaves the street during the explanation, the explanation ends, so that it doesn't lock other screens.
void OnboardingMainGameTraversalEvent::Step(float) {
    if (LocksScreen() && !FindInView("TokenButton")) ChangeState(States::Hidden);
}

}
