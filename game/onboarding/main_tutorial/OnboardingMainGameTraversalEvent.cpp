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
    if (hero && !InView("TokenButton")) hero->Resume();        // it lay in an event, or one has begun meanwhile
    while (!InView("TokenButton")) co_await seconds(1);
    if (hero) hero->PauseWithDelay();
    Mention(NarratorLocation::Left_Bottom);
    Tap(InView("TokenButton"));
    co_await seconds(enough);
    if (hero) hero->Resume();
    ChangeState(States::Hidden);
}

}
