#include "game/nas_1_5/street/NASBehaviourModules.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviours.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

void NASRestoreHealthModule::Activate(int hearts) {
    NASPlayerManager::Get()->RecoverHP(hearts);
    auto hero = PlayerController::VelmoPlayerController::Get();
    if (hero) PlayParticleEffect(NASParticleEffect::HealthRestore, hero->GetPosition() + Vector3(0, 1.9f, -0.3f));
}

// It flies to where it can be picked up.
Routine NASDispenseItemModule::Activate(Ref<NASInteractableObject> from, std::string item) {
    auto found = from->Event()->GetInteractableObject(item);
    if (!found || !found->IsHidden_) co_return;
    found->Enable();
    auto place = found->transform().worldPosition();
    found->transform().setWorldPosition(from->Middle());
    PlayParticleEffect(NASParticleEffect::Search, from->Middle());
    fly(&found->object(), place, 1.2f, 0.7f, 360);
    PlayFX(GameSFX::SFX::NAS150_SFX_NASActionSuccess);
    co_await seconds(0.75);
    if (found) found->Thing().Hop();
}

}
