#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "engine/core/Describe.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviours.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASRestoreHealthModule, MEMBER(Time_))
DESCRIBE(NASDispenseItemModule)

Routine NASRestoreHealthModule::Activate(int health) {
    NASPlayerManager::Get()->RecoverHP(health);
    auto hero = PlayerController::VelmoPlayerController::Get();
    if (hero) PlayParticleEffect(NASParticleEffect::HealthRestore, hero->GetPosition() + Vector3(0, 1.9f, -0.3f));
    co_await seconds(Time_);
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
