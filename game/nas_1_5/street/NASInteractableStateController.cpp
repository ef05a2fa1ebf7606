#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASBehaviours.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASInteractableObjectState, MEMBER(TriggerFX_), MEMBER(OnActivateFX_), MEMBER(OnActivateSFX_))
DESCRIBE(NASInteractableStateController, MEMBER(StartingAdditionalState_))

void NASInteractableObjectState::Activate(bool isOnInit) {
    if (isOnInit || !TriggerFX_) return;
    PlayParticleEffect(OnActivateFX_, object().parent()->get<RoomThing>()->Middle());
    PlayAudioData(OnActivateSFX_);
}

const std::string& NASInteractableStateController::StartingBaseState() const { return object().get<RoomThing>()->state; }

void NASInteractableStateController::ChangeState(const std::string& id, bool isOnInit) {
    auto thing = object().get<RoomThing>();
    auto record = object().get<NASInteractableObject>()->StateData(id);
    if (!record) return;                       // there is no record of this state, so there is no picture to show
    for (auto& state : object().findAllBelow<NASInteractableObjectState>()) if (state->object().name == id) state->Activate(isOnInit);
    if (record->Type == NASInteractableStateType::Base) return thing->SetState(id);
    RemoveState(std::string(mAdditionalState));
    mAdditionalState = id;
    if (auto original = loadTemplate("VelmoTheater/Props/" + thing->id + "_" + id)) mAdditionalPicture = instantiate(original, &object());
    thing->Hop();
}

void NASInteractableStateController::RemoveState(const std::string& id) {
    if (id.empty() || id != mAdditionalState) return;
    mAdditionalState.clear();
    if (mAdditionalPicture) mAdditionalPicture->destroy();
    mAdditionalPicture = nullptr;
    object().get<RoomThing>()->Hop();
}

}
