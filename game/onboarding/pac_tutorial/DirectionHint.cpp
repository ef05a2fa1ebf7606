#include "game/onboarding/pac_tutorial/DirectionHint.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/player/VelmoPlayerController.h"

using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::PlayerController::VelmoPlayerController;

DESCRIBE(DirectionHint)

void DirectionHint::ShowNow() { mIdleSeconds = hintAfterSeconds; }

// The hero counts as standing still even after a few small steps.
void DirectionHint::Step(float seconds) {
    constexpr float handDistance = 4, standingRadius = 2.5f;   // distances from the place where the hero stands, in metres
    auto hero = VelmoPlayerController::Get();
    auto encounters = VARORAEventManager::Get();
    auto comics = TheaterSession::Get();
    if (!hero || !encounters) return;
    bool isFree = encounters->CurrentState() == VARORAManagerStates::Inactive && UIPopupBase::ActivePopups().empty()
        && !(comics && comics->IsPlaying());
    auto place = hero->GetPosition();
    bool isResting = isFree && (place - mPlace).length() < standingRadius;
    if (!isResting) mPlace = place;
    mIdleSeconds = isResting ? mIdleSeconds + seconds : 0;
    bool isPointing = mIdleSeconds > hintAfterSeconds;
    if (isPointing == bool(mHint)) return;
    transform().setWorldPosition(place + Vector3(handDistance, 0.2f, -0.5f));
    // The hand stays down instead of tapping, because the hero only runs while the player's finger is down.
    mHint = isPointing ? PointAt({.hold = &object()}) : nullptr;
}
