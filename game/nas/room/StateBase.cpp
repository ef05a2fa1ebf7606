#include "game/nas/room/StateBase.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "game/nas/room/NASObject.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(StateDialogueHandler, MEMBER(Dialogues))
DESCRIBE(StateBase, MEMBER(AnimatorTrigger_), MEMBER(ContainedObjects_), MEMBER(ThreatLevelChange_), MEMBER(DefaultPosition_),
    MEMBER(MovedPosition_), MEMBER(UseMoveRotation_), MEMBER(DisableTargeting_), MEMBER(OverrideTargetLocation_))
DESCRIBE(DefaultState, BASE(StateBase))
DESCRIBE(BrokenState, BASE(DefaultState))
DESCRIBE(FilledState, BASE(DefaultState))
DESCRIBE(GenericSwitchState, BASE(DefaultState))
DESCRIBE(MovedState, BASE(StateBase))

const DialogueData* StateDialogueHandler::GetDialogueData(std::string_view verb) const {
    auto own = std::ranges::find(Dialogues, verb, [](auto& each) -> std::string_view { return each.ActionID.str(); });
    return own != Dialogues.end() ? &*own : Dialogues.empty() ? nullptr : &Dialogues.front();
}

void StateBase::Activate() {
    // The contained objects join the room when this state starts for the first time. Afterwards they stay there.
    for (auto& inside : std::exchange(ContainedObjects_, {})) if (inside) inside->SetEnabled();
    if (DefaultPosition_ && MovedPosition_) Move();
}

void StateBase::Deactivate() {
    for (auto& inside : ContainedObjects_) {
        if (inside) inside->Deactivate();
        else
            logError("DESIGNERS: One of the contained objects on object [" + (object().parent() ? object().parent()->name : "")
                + "], state [" + object().name + "] is null in the array.");
    }
}

void StateBase::Move() {
    auto thing = object().parent();
    if (!thing) return;
    auto place = mIsMoved ? DefaultPosition_ : MovedPosition_;
    auto position = place->transform.worldPosition();          // read before the thing moves, because `place` moves together with the thing
    auto rotation = place->transform.worldRotation();
    if (auto owner = thing->get<NASObject>()) owner->MoveTo(position);
    else thing->transform.setWorldPosition(position);
    if (UseMoveRotation_) thing->transform.setWorldRotation(rotation);
    mIsMoved = !mIsMoved;
}

void StateBase::SetPose(Ref<Animator> figure) { figure->setTrigger(std::string(nameOf(AnimatorTrigger_))); }

void DefaultState::Activate() {
    object().setActive(true);
    StateBase::Activate();
}
void DefaultState::Deactivate() {
    object().setActive(false);
    StateBase::Deactivate();
}

std::string GenericSwitchState::GetStateID() const { return object().name; }

}
