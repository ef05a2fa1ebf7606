#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASInteractableObject.h"
#include "game/nas_1_5/street/NASParticleEffectsHandler.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASInteractableObjectState, MEMBER(TriggerFX_), MEMBER(OnActivateFX_), MEMBER(OnActivateSFX_))
DESCRIBE(NASInteractableStateController, MEMBER(StartingAdditionalState_))

void NASInteractableObjectState::Activate(bool isOnInit) {
    if (isOnInit || !TriggerFX_) return;
    PlayParticleEffect(OnActivateFX_, object().parent()->get<RoomThing>()->Middle());
    auto audio = OnActivateSFX_.empty() ? nullptr : GameAudio();
    if (audio) audio->PlayAudioData(OnActivateSFX_.str());
}

const std::string& NASInteractableStateController::State() const { return object().get<RoomThing>()->state; }

bool NASInteractableStateController::IsIn(std::string_view state) const {
    return State() == state || (!mAdditionalState.empty() && mAdditionalState == state);
}

void NASInteractableStateController::ChangeState(const std::string& id, bool isOnInit) {
    for (auto& state : object().findAllBelow<NASInteractableObjectState>()) if (state->object().name == id) state->Activate(isOnInit);
    auto thing = object().get<RoomThing>();
    auto record = NASDataHandler::GetObjectByID<NAS_1_5::State>(object().get<NASInteractableObject>()->InteractableId_ + "_" + id);
    if (!record || record->Type == NASInteractableStateType::Base) return thing->SetState(id);
    RemoveState(std::string(mAdditionalState));
    mAdditionalState = id;
    if (auto original = loadTemplate("VelmoTheater/Props/" + thing->id + "_" + id)) mShownOver = instantiate(original, &object());
    thing->Hop();
}

void NASInteractableStateController::RemoveState(const std::string& id) {
    if (id.empty() || id != mAdditionalState) return;
    mAdditionalState.clear();
    if (mShownOver) mShownOver->destroy();
    mShownOver = nullptr;
    object().get<RoomThing>()->Hop();
}

}
