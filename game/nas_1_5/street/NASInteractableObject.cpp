#include "game/nas_1_5/street/NASInteractableObject.h"
#include "engine/core/Describe.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/StreetBubble.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASBehaviourBase)
DESCRIBE(NASInteractableObject, MEMBER(InteractableId_), MEMBER(Adjective_), MEMBER(IsHidden_), MEMBER(Ring_))

NASInteractableObject& NASBehaviourBase::Self() const { return *object().get<NASInteractableObject>(); }

RoomThing& NASInteractableObject::Thing() const { return *object().get<RoomThing>(); }
const std::string& NASInteractableObject::InstanceId() const { return Thing().id; }
const std::string& NASInteractableObject::State() const { return Thing().state; }
const std::string& NASInteractableObject::Name() const { return Thing().name; }
Vector3 NASInteractableObject::Middle() const { return Thing().Middle(); }

// ---- what can be done with it

std::vector<std::shared_ptr<const Trait>> NASInteractableObject::Traits() const {
    std::vector<std::shared_ptr<const Trait>> traits;
    auto data = Data();
    if (!data) return traits;
    for (auto& id : data->TraitIds) {
        auto trait = NASDataHandler::Find<Trait>(id.str());
        bool isBlocked = trait && std::ranges::any_of(trait->BlockedByStates, [this](auto& state) { return state == State(); });
        if (trait && !isBlocked) traits.push_back(trait);
    }
    return traits;
}

std::shared_ptr<const Trait> NASInteractableObject::TraitFor(std::string_view action) const {
    for (auto& trait : Traits()) for (auto& id : trait->ActionIds) if (id == action) return trait;
    return nullptr;
}

std::vector<std::string> NASInteractableObject::ActionIds() const {
    std::vector<std::string> ids;
    for (auto& trait : Traits()) for (auto& id : trait->ActionIds) if (std::ranges::find(ids, id.str()) == ids.end()) ids.push_back(id.str());
    return ids;
}

std::shared_ptr<const Adjective> NASInteractableObject::GetAdjective() const {
    for (auto& id : Adjective_) if (auto adjective = NASDataHandler::Find<Adjective>(id.str())) return adjective;
    return nullptr;
}

// ---- where

Vector3 NASInteractableObject::PlayerPosition(Vector3 from) const {
    constexpr float aside = 1.05f, inFront = 0.35f;
    auto here = transform().worldPosition();
    return {here.x + (from.x < here.x ? -aside : aside), 0, here.z - inFront};
}

// ---- what comes of a sentence

std::vector<NASReaction> NASInteractableObject::ReactionsTo(NASIO input) const {
    std::vector<NASReaction> reactions;
    for (auto& trait : Traits()) {
        if (!trait->ActionIds.empty()) continue;               // those are answers to a verb
        for (auto& reaction : trait->Reactions)
            if (reaction.Input == input && (reaction.IfActiveState.empty() || reaction.IfActiveState == State())) reactions.push_back(reaction);
    }
    return reactions;
}

bool NASInteractableObject::HearsAbout(NASIO input) const { return !ReactionsTo(input).empty(); }

Ref<NASBehaviourBase> NASInteractableObject::BehaviourOf(NASBehaviour id) const {
    for (auto& each : object().findAllBelow<NASBehaviourBase>(Find::All)) if (each->GetBehaviourId() == id) return each;
    return nullptr;
}

Ref<NASBehaviourBase> NASInteractableObject::BehaviourFor(const Trait& trait) const {
    return trait.Reactions.empty() ? nullptr : BehaviourOf(trait.Reactions[0].Behaviour);
}

Routine NASInteractableObject::React(std::vector<NASReaction> reactions, TrackDegreeOfSuccess degree) {
    for (auto& reaction : reactions) {
        if (reaction.Behaviour == NASBehaviour::ChangeState) Thing().SetState(reaction.Value.str());
        auto behaviour = BehaviourOf(reaction.Behaviour);
        if (behaviour) {
            auto routine = behaviour->OnSucceed(reaction.Value.str(), degree);
            co_await std::move(routine);
        }
    }
}

void NASInteractableObject::Say(const std::string& words) { if (!words.empty()) StreetBubble::Say(object(), words); }

}
