#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "engine/core/Describe.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviours.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/nas_1_5/street/VelmoNASEnvironmentScreen.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASRestoreHealthModule)
DESCRIBE(NASDispenseItemModule)

void NASRestoreHealthModule::Activate(int health) {
    auto hero = NASPlayerManager::Get();
    int oldHealth = hero->GetPlayerHP();
    hero->RecoverHP(health);
    stop(mFlight);
    mFlight = start(ShowFlight(oldHealth));
}

// The counter shows the new heart when it arrives.
Routine NASRestoreHealthModule::ShowFlight(int oldHealth) {
    constexpr float flightSeconds = 2, pauseSeconds = 1.5f;
    auto player = NASPlayerManager::Get();
    auto hero = PlayerController::VelmoPlayerController::Get();
    auto screen = VelmoNASEnvironmentScreen::Current();
    if (!hero || !screen) co_return;
    PlayParticleEffect(NASParticleEffect::HealthRestore, hero->GetPosition() + Vector3(0, 1.9f, -0.3f));
    screen->ShowHP(oldHealth, player->GetMaxHP());
    screen->FlyHeart(player->GetPlayerHP(), flightSeconds);
    co_await seconds(flightSeconds);
    if (screen) screen->ShowHP(player->GetPlayerHP(), player->GetMaxHP());
    co_await seconds(pauseSeconds);
}

// The hidden item flies out of `from` to the item's own position, where the hero can pick it up.
Routine NASDispenseItemModule::Activate(Ref<NASInteractableObject> from, std::string item) {
    auto found = from->Event()->GetInteractableObject(item);
    if (!found || !std::exchange(found->IsHidden_, false)) co_return;
    from->Event()->EnableLiveInteractable(item);
    auto place = found->transform().worldPosition();
    found->transform().setWorldPosition(from->Middle());
    PlayParticleEffect(NASParticleEffect::Search, from->Middle());
    fly(&found->object(), place, 1.2f, 0.7f, 360);
    co_await seconds(0.75);
    if (found) found->Thing().Hop();
}

}
