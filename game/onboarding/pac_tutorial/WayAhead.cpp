#include "game/onboarding/pac_tutorial/WayAhead.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/player/VelmoPlayerController.h"

using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::PlayerController::VelmoPlayerController;

DESCRIBE(WayAhead)

void WayAhead::ShowNow() { mRest = patience; }

// Small steps lead nowhere: they count as standing.
void WayAhead::Step(float seconds) {
    constexpr float ahead = 4, about = 2.5f;   // metres
    auto hero = VelmoPlayerController::Get();
    auto encounters = VARORAEventManager::Get();
    auto comics = TheaterSession::Get();
    if (!hero || !encounters) return;
    bool isFree = encounters->CurrentState() == VARORAManagerStates::Inactive && UIPopupBase::ActivePopups().empty()
        && !(comics && comics->IsPlaying());
    auto place = hero->GetPosition();
    bool isResting = isFree && (place - mPlace).length() < about;
    if (!isResting) mPlace = place;
    mRest = isResting ? mRest + seconds : 0;
    if (mIsPointing == (mRest > patience)) return;
    mIsPointing = !mIsPointing;
    transform().setWorldPosition(place + Vector3(ahead, 0.2f, -0.5f));
    // A finger that stays: after a tap the hero stands again
    if (auto pointing = manager<Pointing>(); pointing && mIsPointing) pointing->Hold(&object());
    else PointAt(&object(), false);
}
