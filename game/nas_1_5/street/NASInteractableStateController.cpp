#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "engine/core/Describe.h"
#include "engine/core/Template.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASInteractableObject.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASInteractableStateController, MEMBER(StartingAdditionalState_))

const std::string& NASInteractableStateController::State() const { return object().get<RoomThing>()->state; }

bool NASInteractableStateController::IsIn(std::string_view state) const {
    return State() == state || (!mAdditionalState.empty() && mAdditionalState == state);
}

void NASInteractableStateController::ChangeState(const std::string& id) {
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
