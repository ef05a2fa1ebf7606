#include "game/nas/room/NASEnvironment.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/nas/controller/NASController.h"
#include "game/nas/room/NASObject.h"
#include <algorithm>

namespace Tarnwick::NAS {

DESCRIBE(EnvironmentAffector, MEMBER(EnvironmentState), MEMBER(State), MEMBER(StateNumber))
DESCRIBE(NASEnvironmentAffector, MEMBER(EnvironmentAffectors))
DESCRIBE(EnvironmentEvent, MEMBER(NASObject), MEMBER(ObjectState))
DESCRIBE(EnvironmentEventState, MEMBER(EnvironmentState), MEMBER(Dialogue), MEMBER(CharacterBlendShape), MEMBER(Events))
DESCRIBE(NASEnvironmentManager, MEMBER(EnvironmentEventStates))
DESCRIBE(EnvironmentSFXTrigger, MEMBER(AudioSource_))

void NASEnvironmentAffector::TriggerAffector(const std::string& state) {
    auto room = NASEnvironmentManager::Get();
    for (auto& affector : EnvironmentAffectors) if (room && affector.State == state) room->SetState(affector.EnvironmentState);
}

void NASEnvironmentManager::SetState(EnvironmentState newState) {
    auto controller = NASController::Get();
    if (!controller || std::ranges::find(mStatesBeingSet, newState) != mStatesBeingSet.end()) return;
    mStatesBeingSet.push_back(newState);
    for (auto& each : EnvironmentEventStates) {
        if (each.EnvironmentState != newState) continue;
        for (auto& event : each.Events) {
            if (!event.NASObject) continue;
            controller->SetReactionState(event.ObjectState, event.NASObject->GetUniqueID());
            logInfo("TRIGGERED: " + event.NASObject->object().name + " to state " + event.ObjectState);
        }
        controller->EnvironmentTrigger(each.Dialogue, each.CharacterBlendShape);
    }
    mStatesBeingSet.pop_back();
}

void EnvironmentSFXTrigger::ZoneEntered(Collider& other) { if (other.object().tag == "Player" && AudioSource_) PlayTake(*AudioSource_); }

}
