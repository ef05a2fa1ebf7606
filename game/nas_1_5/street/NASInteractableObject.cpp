#include "game/nas_1_5/street/NASInteractableObject.h"
#include "engine/core/Describe.h"
#include "engine/screen/Screen.h"
#include "engine/sound/Sound.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/ObjectMarkers.h"
#include "game/nas_1_5/street/NASEvent.h"
#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "game/nas_1_5/street/StreetBubble.h"
#include <algorithm>
#include <cmath>
#include <limits>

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

// Returns how much would be hidden if the hero stood at this place: parts of things behind the hero, and of the hero behind things. 1 is as
// much as one whole thing. The camera only moves to `eye` when the thing is chosen, so the current picture doesn't show this.
static float HiddenParts(const NASLiveDataHandler& event, Vector3 eye, Vector3 heroPlace) {
    constexpr float heroHeight = 1.9f, heroWidth = 0.9f;       // in metres
    auto seenFromEye = [&](Vector3 middle, Vector2 size) {
        float scale = 1 / (middle.z - eye.z);
        return Rectangle{((middle - eye).xy() - size * 0.5f) * scale, size * scale};
    };
    auto hero = seenFromEye(heroPlace + Vector3(0, heroHeight / 2, 0), {heroWidth, heroHeight});
    float hidden = 0;
    for (auto& thing : event.InteractableObjects()) {
        auto place = thing->transform().worldPosition();
        auto onScreen = [&](float aside) { return screen().toScreen(thing->object(), place + Vector3(aside, 0, 0)).value_or(Vector2{}).x; };
        float unitsPerMetre = std::max(1.f, onScreen(1) - onScreen(0));
        auto box = seenFromEye(thing->Middle(), thing->Thing().Box().size * (1 / unitsPerMetre));
        auto& behind = place.z > heroPlace.z ? box : hero;
        hidden += sharedArea(hero, box) / std::max(1e-6f, behind.size.x * behind.size.y);
    }
    return hidden;
}

// Returns the place beside the thing where the hero and the event's things hide each other the least, because players have to see what a
// sentence is about, and its effects. A small thing in front can have large ones behind it: then the hero goes further to the side, or
// behind the small one. If several places are about equally good, prefers the nearest one, on the side from which the hero comes.
Vector3 NASInteractableObject::PlayerPosition(Vector3 from) const {
    constexpr float usualAside = 1.05f, usualInFront = 0.35f;
    constexpr float maxDistance = 3.3f;        // from the middle of the event; further away, the hero would leave it
    auto event = Event();
    auto centre = transform().worldPosition(), best = centre;
    auto eye = event->object().get<NASEvent>()->CameraWithWords_->transform.worldPosition();
    float side = from.x < centre.x ? -1.f : 1.f, least = std::numeric_limits<float>::max();
    for (float aside : {usualAside, 1.4f, 1.75f})
        for (float inFront : {usualInFront, -0.2f, -0.75f, -1.3f})
            for (float direction : {side, -side}) {
                Vector3 place{centre.x + direction * aside, 0, centre.z - inFront};
                if (std::abs(place.x - event->transform().worldPosition().x) > maxDistance) continue;
                float detour = (aside - usualAside) * 0.1f + (usualInFront - inFront) * 0.05f + (direction == side ? 0 : 0.05f);
                float cost = HiddenParts(*event, eye, place) + detour;
                if (cost < least) best = place, least = cost;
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
