#include "game/nas_1_5/street/NASInteractableObject.h"
#include "engine/core/Describe.h"
#include "engine/sound/Sound.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASDialogue.h"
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
NASInteractableStateController& NASInteractableObject::StateController() const { return *object().get<NASInteractableStateController>(); }
const std::string& NASInteractableObject::State() const { return StateController().State(); }
bool NASInteractableObject::IsIn(std::string_view state) const { return StateController().IsIn(state); }
const std::string& NASInteractableObject::Name() const { return Thing().name; }
Vector3 NASInteractableObject::Middle() const { return Thing().Middle(); }

// On the side of whoever comes, unless they would stand in front of something there: what comes of a sentence has to be seen.
Vector3 NASInteractableObject::PlayerPosition(Vector3 from) const {
    constexpr float aside = 1.05f, further = 1.4f, inFront = 0.35f, width = 0.7f, most = 3.3f;
    auto here = transform().worldPosition();
    auto event = Event();
    float side = from.x < here.x ? -1.f : 1.f;
    auto things = event->LiveInteractables();
    auto hides = [&](Vector3 place) {
        return std::ranges::count_if(things, [&](auto& each) {
            auto at = each->transform().worldPosition();
            return &*each != this && at.z > place.z && std::abs(at.x - place.x) < width;
        });
    };
    Vector3 best;
    auto least = std::ptrdiff_t(things.size()) + 1;
    for (float way : {side * aside, -side * aside, side * further, -side * further}) {
        Vector3 place{here.x + way, 0, here.z - inFront};
        bool isOutside = std::abs(place.x - event->transform().worldPosition().x) > most && way != side * aside;
        if (isOutside || hides(place) >= least) continue;
        best = place;
        least = hides(place);
    }
    return best;
}

Ref<NASInteractableObject> NASInteractableObject::FailTarget(Vector3 from) const {
    auto all = Event()->LiveInteractables();
    std::erase_if(all, [this](auto& each) {
        return std::ranges::none_of(FailTargets_, [&](auto& id) { return id == each->InstanceId(); });
    });
    auto nearest = std::ranges::min_element(all, {}, [=](auto& each) { return (each->transform().worldPosition() - from).length(); });
    return nearest == all.end() ? nullptr : *nearest;
}

void NASInteractableObject::Enable() {
    IsHidden_ = false;
    object().setActive(true);
}

// ---- what can be done with it

bool NASInteractableObject::ActionIsBlockedByState(const List<Text>& states) const {
    return std::ranges::any_of(states, [this](auto& state) { return IsIn(state.str()); });
}

std::vector<TraitRecord> NASInteractableObject::Traits() const {
    std::vector<TraitRecord> traits;
    auto data = Data();
    auto isBlocked = [&](const Trait& trait) {
        return ActionIsBlockedByState(trait.BlockedByStates) || Event()->ActionIsBlockedByEnvironmentState(trait.BlockedByEnvironmentStates)
            || std::ranges::any_of(
                trait.Reactions, [&](auto& each) { return each.Behaviour == NASBehaviour::RemoveState && !IsIn(each.Value.str()); });
    };
    if (data)
        for (auto& id : data->TraitIds)
            if (auto trait = NASDataHandler::GetObjectByID<Trait>(id.str()); trait && !isBlocked(*trait)) traits.push_back(trait);
    return traits;
}

TraitRecord NASInteractableObject::TraitFor(std::string_view action) const {
    for (auto& trait : Traits()) for (auto& id : trait->ActionIds) if (id == action) return trait;
    return nullptr;
}

std::vector<std::string> NASInteractableObject::ActionIds() const {
    std::vector<std::string> ids;
    auto isOffered = [&](const Trait& trait, const std::string& id) {
        auto action = NASDataHandler::GetObjectByID<Action>(id);
        bool isOver = action && action->IsOneShot && mSuccessfulActions.contains(id);
        bool isForNobody = action && action->TargetingType != NASActionTargetingType::None && Event()->TargetsOf(*this, trait).empty();
        return !isOver && !isForNobody && std::ranges::find(ids, id) == ids.end();
    };
    for (auto& trait : Traits()) for (auto& id : trait->ActionIds) if (isOffered(*trait, id.str())) ids.push_back(id.str());
    return ids;
}

// Heavy to throw, sad to hug.
std::shared_ptr<const Adjective> NASInteractableObject::GetAdjective(const Trait& trait) const {
    auto isLikeThat = [this](auto& id) { return std::ranges::find(Adjective_, id) != Adjective_.end(); };
    auto found = std::ranges::find_if(trait.AdjectiveIds, isLikeThat);
    auto id = found != trait.AdjectiveIds.end() ? *found : Adjective_.empty() ? Text() : Adjective_[0];
    return NASDataHandler::GetObjectByID<Adjective>(id.str());
}

void NASInteractableObject::InitBehaviours() {
    for (auto& each : object().findAllBelow<INASBehaviour>(Find::All)) each->OnInitialise();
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

bool NASInteractableObject::IsMeant(const NASReaction& reaction, NASIO input) const {
    return reaction.Input == input && (reaction.IfActiveState.empty() || IsIn(reaction.IfActiveState.str()));
}

TraitRecord NASInteractableObject::AnswerTo(NASIO input, const std::string& item) const {
    auto isFor = [&](const NASReaction& reaction) {
        return IsMeant(reaction, input) && (reaction.IfItem.empty() || reaction.IfItem == item);
    };
    for (auto& trait : Traits()) if (trait->ActionIds.empty() && std::ranges::any_of(trait->Reactions, isFor)) return trait;
    return nullptr;
}

bool NASInteractableObject::HearsAbout(NASIO input) const {
    auto isFor = [&](auto& reaction) { return IsMeant(reaction, input); };
    for (auto& trait : Traits()) if (trait->ActionIds.empty() && std::ranges::any_of(trait->Reactions, isFor)) return true;
    return false;
}

// ---- what comes of a sentence

Ref<INASBehaviour> NASInteractableObject::BehaviourOf(NASBehaviour id) const {
    for (auto& each : object().findAllBelow<INASBehaviour>(Find::All)) if (each->GetBehaviourId() == id) return each;
    return nullptr;
}

Ref<INASBehaviour> NASInteractableObject::BehaviourFor(const Trait& trait) const {
    return trait.Reactions.empty() ? nullptr : BehaviourOf(trait.Reactions[0].Behaviour);
}

Routine NASInteractableObject::ApplyBehaviour(NASBehaviour id, std::string value, TrackDegreeOfSuccess degree) {
    if (id == NASBehaviour::ChangeState) {
        StateController().ChangeState(value);
        if (auto lines = Event()->object().get<NASEventDialogueListener>()) lines->RecordDialogueEvent(*this, value);
    }
    if (id == NASBehaviour::RemoveState) StateController().RemoveState(value);
    if (auto behaviour = BehaviourOf(id)) {
        auto routine = behaviour->OnSucceed(value, degree);
        co_await std::move(routine);
    }
}

Routine NASInteractableObject::React(TraitRecord trait, NASIO input, TrackDegreeOfSuccess degree) {
    auto event = Event();
    for (auto& reaction : trait->Reactions) {
        if (!IsMeant(reaction, input)) continue;
        auto routine = ApplyBehaviour(reaction.Behaviour, reaction.Value.str(), degree);
        co_await std::move(routine);
    }
    if (trait->AreaOfEffectTrigger != NASIO::Itself) {
        auto spreading = event->ApplyAreaOfEffect(this, trait->AreaOfEffectTrigger);
        co_await std::move(spreading);
    }
}

// ---- seen and heard

// Above all that is over its head: a gull wants to be seen, too.
void NASInteractableObject::Say(const std::string& words) {
    if (words.empty()) return;
    float over = 2.3f;
    auto here = transform().worldPosition();
    for (auto& each : Event()->LiveInteractables()) {
        auto there = each->transform().worldPosition();
        if (there.y > here.y + 1 && std::abs(there.x - here.x) < 1) over = std::max(over, there.y - here.y + 1.2f);
    }
    StreetBubble::Say(object(), words, over);
}

void NASInteractableObject::EnableSFX() { if (auto sound = object().get<Sound>()) sound->play(); }
void NASInteractableObject::DisableSFX() { if (auto sound = object().get<Sound>()) sound->stop(); }

}
