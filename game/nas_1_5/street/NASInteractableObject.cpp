#include "game/nas_1_5/street/NASInteractableObject.h"
#include "engine/core/Describe.h"
#include "engine/sound/Sound.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/StreetBubble.h"
#include <algorithm>
#include <cmath>

namespace Tarnwick::NAS_1_5 {

DESCRIBE(INASBehaviour)
DESCRIBE(NASInteractableObject, MEMBER(InteractableId_), MEMBER(Adjective_), MEMBER(FailTargets_), MEMBER(IsHidden_))

NASInteractableObject& INASBehaviour::Self() const { return *object().get<NASInteractableObject>(); }

RoomThing& NASInteractableObject::Thing() const { return *object().get<RoomThing>(); }
Ref<NASLiveDataHandler> NASInteractableObject::Event() const { return object().findAbove<NASLiveDataHandler>(); }
const std::string& NASInteractableObject::InstanceId() const { return object().name; }
LiveInteractable& NASInteractableObject::LiveData() const { return Event()->GetLiveInteractableByInstanceId(InstanceId()); }
NASInteractableStateController& NASInteractableObject::StateController() const { return *object().get<NASInteractableStateController>(); }
const std::string& NASInteractableObject::Name() const { return Thing().name; }
Vector3 NASInteractableObject::Middle() const { return Thing().Middle(); }

bool NASInteractableObject::IsIn(std::string_view state) const {
    return !state.empty() && (LiveData().ActiveBaseState == state || LiveData().ActiveAdditionalState == state);
}

// Returns the place beside the thing where the hero hides the fewest other things, because players have to see the sentence's effects. If
// several places are equally good, prefers the side from which the hero comes.
Vector3 NASInteractableObject::PlayerPosition(Vector3 from) const {
    constexpr float aside = 1.05f, further = 1.4f, inFront = 0.35f, width = 0.7f, maxDistance = 3.3f;
    auto centre = transform().worldPosition();
    auto event = Event();
    float side = from.x < centre.x ? -1.f : 1.f;
    auto things = event->InteractableObjects();
    auto hiddenFrom = [&](Vector3 place) {     // number of things that the hero would hide at this place
        return std::ranges::count_if(things, [&](auto& each) {
            auto position = each->transform().worldPosition();
            return &*each != this && position.z > place.z && std::abs(position.x - place.x) < width;
        });
    };
    Vector3 best;
    auto fewestHidden = std::ptrdiff_t(things.size()) + 1;
    for (float offset : {side * aside, -side * aside, side * further, -side * further}) {
        Vector3 place{centre.x + offset, 0, centre.z - inFront};
        bool isOutside = std::abs(place.x - event->transform().worldPosition().x) > maxDistance && offset != side * aside;
        if (isOutside || hiddenFrom(place) >= fewestHidden) continue;
        best = place;
        fewestHidden = hiddenFrom(place);
    }
    return best;
}

Ref<Object> NASInteractableObject::FailTarget(Vector3 from) const {
    Ref<Object> nearest = &object();
    float best = 100;
    for (auto& id : FailTargets_) {
        auto thing = Event()->GetInteractableObject(id.str());
        auto place = thing ? Ref<Object>(&thing->object()) : object().find(id.str());
        float distance = place && place->isActive() ? (place->transform.worldPosition() - from).length() : best;
        if (distance < best) best = distance, nearest = place;
    }
    return nearest;
}

// ---- what sentences can do with the thing

bool NASInteractableObject::ActionIsBlockedByState(const List<Text>& states) const {
    return std::ranges::any_of(states, [this](auto& state) { return IsIn(state.str()); });
}

std::vector<TraitRecord> NASInteractableObject::Traits() const {
    std::vector<TraitRecord> traits;
    auto data = Data();
    // True if the reaction would remove a state that the thing doesn't have.
    auto removesMissingState = [&](const NASReaction& reaction) {
        return reaction.Behaviour == NASBehaviour::RemoveState && !IsIn(reaction.Value.str());
    };
    auto isBlocked = [&](const Trait& trait) {
        return ActionIsBlockedByState(trait.BlockedByStates) || Event()->ActionIsBlockedByEnvironmentState(trait.BlockedByEnvironmentStates)
            || std::ranges::any_of(trait.Reactions, removesMissingState);
    };
    if (data)
        for (auto& id : data->TraitIds)
            if (auto trait = NASDataHandler::GetObjectByID<Trait>(id.str()); trait && !isBlocked(*trait)) traits.push_back(trait);
    return traits;
}

std::vector<std::string> NASInteractableObject::ActionIds() const {
    std::vector<std::string> ids;
    auto& done = LiveData().SuccessfulOneShotActionIds;
    auto isOffered = [&](const Trait& trait, const Text& id) {
        auto action = NASDataHandler::GetObjectByID<Action>(id.str());
        bool isForNobody = action && action->TargetingType != NASActionTargetingType::None && Event()->TargetsOf(*this, trait).empty();
        return !isForNobody && std::ranges::find(done, id) == done.end() && std::ranges::find(ids, id.str()) == ids.end();
    };
    for (auto& trait : Traits()) for (auto& id : trait->ActionIds) if (isOffered(*trait, id)) ids.push_back(id.str());
    return ids;
}

bool NASInteractableObject::HidesSomething() const {
    auto isHidden = [&](const NASReaction& reaction) {
        bool reveals = reaction.Behaviour == NASBehaviour::RevealObject || reaction.Behaviour == NASBehaviour::Break;
        auto thing = reveals && !reaction.Value.empty() ? Event()->GetInteractableObject(reaction.Value.str()) : nullptr;
        return thing && thing->IsHidden_;
    };
    auto traits = Traits();
    return std::ranges::any_of(traits, [&](auto& trait) { return std::ranges::any_of(trait->Reactions, isHidden); });
}

bool NASInteractableObject::ReactsTo(NASIO output, const std::string& item) const {
    auto isMeant = [&](const NASReaction& reaction) {
        return reaction.Input == output && (item.empty() || reaction.IfItem.empty() || reaction.IfItem == item)
            && (reaction.IfActiveState.empty() || IsIn(reaction.IfActiveState.str()));
    };
    for (auto& trait : Traits()) if (trait->ActionIds.empty() && std::ranges::any_of(trait->Reactions, isMeant)) return true;
    return false;
}

// ---- the thing's behaviours

void NASInteractableObject::InitBehaviours() {
    for (auto& each : object().findAllBelow<INASBehaviour>(Find::All)) each->OnInitialise();
}

Ref<INASBehaviour> NASInteractableObject::BehaviourOf(NASBehaviour id) const {
    for (auto& each : object().findAllBelow<INASBehaviour>(Find::All)) if (each->GetBehaviourId() == id) return each;
    return nullptr;
}

Routine NASInteractableObject::ApplyBehaviour(NASBehaviour id, std::string value, TrackDegreeOfSuccess degree) {
    if (id == NASBehaviour::ChangeState) StateController().ChangeState(value);
    if (id == NASBehaviour::RemoveState) StateController().RemoveState(value);
    auto behaviour = BehaviourOf(id);
    if (!behaviour) co_return;
    logInfo("Success: " + std::string(nameOf(degree)));
    auto routine = behaviour->OnSucceed(value, degree);
    co_await std::move(routine);
}

Routine NASInteractableObject::FailBehaviour(NASBehaviour id) {
    auto behaviour = BehaviourOf(id);
    if (!behaviour) co_return;
    auto routine = behaviour->OnFail();
    co_await std::move(routine);
}

void NASInteractableObject::ResetBehaviours() { for (auto& each : object().findAllBelow<INASBehaviour>(Find::All)) each->OnReset(); }

// ---- the thing's speech and sounds

// If there is something over the speaker's head, such as a gull, the bubble appears above it, so that both are visible.
void NASInteractableObject::Say(const std::string& words) {
    if (words.empty()) return;
    float height = StreetBubble::DefaultHeight;
    for (auto& other : Event()->InteractableObjects()) {
        auto way = other->transform().worldPosition() - transform().worldPosition();
        bool isOverHead = way.y > 1 && std::abs(way.x) < 1;
        if (isOverHead) height = std::max(height, way.y + 1.2f);
    }
    StreetBubble::Say(object(), words, height);
}

void NASInteractableObject::EnableSFX() { if (auto sound = object().get<Sound>()) sound->play(); }
void NASInteractableObject::DisableSFX() { if (auto sound = object().get<Sound>()) sound->stop(); }

}
