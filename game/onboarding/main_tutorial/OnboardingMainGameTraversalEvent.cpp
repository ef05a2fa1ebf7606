#include "game/onboarding/main_tutorial/OnboardingMainGameTraversalEvent.h"
#include "engine/core/Describe.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Onboarding {

DESCRIBE(OnboardingMainGameTraversalEvent)

using Tarnwick::PlayerController::VelmoPlayerController;

const OnboardingMainGameTraversalEvent::Play OnboardingMainGameTraversalEvent::Routines[]{
    nullptr, &OnboardingMainGameTraversalEvent::PickUpToken};

Routine OnboardingMainGameTraversalEvent::PickUpToken() {
    constexpr double flight = 1.2, enough = 12;                // of the coin; and of the hand, which nobody has to follow
    auto hero = VelmoPlayerController::Get();
    if (hero) hero->PauseWithDelay();
    co_await seconds(flight);
    auto button = InView("TokenButton");       // none when an event has begun meanwhile
    if (hero) hero->Resume();
    if (button) Mention(NarratorLocation::Left_Bottom);
    Tap(button);
    co_await seconds(enough);
    ChangeState(States::Hidden);
}

}
