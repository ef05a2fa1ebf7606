#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "engine/core/Describe.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Onboarding {

DESCRIBE(OnboardingMainGameTraversalEvent)

using Tarnwick::PlayerController::VelmoPlayerController;

Routine OnboardingMainGameTraversalEvent::PickUpToken() {
    constexpr double flight = 1.2, enough = 12;                // of the coin; and of the hand, which nobody has to follow
    auto hero = VelmoPlayerController::Get();
    if (hero) hero->PauseWithDelay();
    co_await seconds(flight);
    if (hero) hero->Resume();
    while (!InView("TokenButton")) co_await seconds(1);        // it lay in an event, or one has begun meanwhile
    Mention(NarratorLocation::Left_Bottom);
    Tap(InView("TokenButton"));
    co_await seconds(enough);
    ChangeState(States::Hidden);
}

}
