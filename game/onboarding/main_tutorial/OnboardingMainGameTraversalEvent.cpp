#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "engine/core/Describe.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Onboarding {

DESCRIBE(OnboardingMainGameTraversalEvent)

using Tarnwick::PlayerController::VelmoPlayerController;

const OnboardingMainGameTraversalEvent::Play OnboardingMainGameTraversalEvent::Routines[]{
    nullptr, &OnboardingMainGameTraversalEvent::PickUpToken};

Routine OnboardingMainGameTraversalEvent::PickUpToken() {
    constexpr double flight = 1.2, enough = 12;                // of the coin; and of the hand
    auto hero = VelmoPlayerController::Get();
    if (hero) hero->PauseWithDelay();
    co_await seconds(flight);
    auto button = InView("TokenButton");       // none when an event has begun meanwhile
    if (button) {
        Look(button);
        co_await Tell(NarratorLocation::Left_Bottom);
    }
    if (hero) hero->Resume();
    Tap(button);
    co_await seconds(enough);
    ChangeState(States::Hidden);
}

}
