#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "engine/core/Describe.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/ListExtensions.h"
#include "game/nas/room/RoomThing.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASLiveDataHandler)

std::vector<Ref<NASInteractableObject>> NASLiveDataHandler::Interactables() const { return object().findAllBelow<NASInteractableObject>(); }

Ref<NASInteractableObject> NASLiveDataHandler::Find(std::string_view id) const {
    for (auto& each : object().findAllBelow<NASInteractableObject>(engine::Find::All)) if (each->InstanceId() == id) return each;
    return nullptr;
}

std::shared_ptr<const Trait> NASLiveDataHandler::GetActiveTrait() const {
    auto thing = ActiveInteractable();
    return thing ? thing->TraitFor(Active.ActionId) : nullptr;
}

bool NASLiveDataHandler::NeedsTarget() const {
    auto action = NASDataHandler::Find<Action>(Active.ActionId);
    return action && action->TargetingType != NASActionTargetingType::None;
}

std::vector<Ref<NASInteractableObject>> NASLiveDataHandler::Targets() const {
    auto trait = GetActiveTrait();
    auto targets = Interactables();
    std::erase_if(targets, [&](auto& each) { return !trait || each->InstanceId() == Active.InstanceId || !each->HearsAbout(trait->BehaviourOutput); });
    return targets;
}

// ---- how

std::vector<std::string> NASLiveDataHandler::GetActiveAdverbDeck() const {
    auto noun = Noun();
    auto adjective = noun ? noun->GetAdjective() : nullptr;
    auto deck = adjective ? NASDataHandler::Find<AdjectiveDeck>(adjective->Id.str()) : nullptr;
    std::vector<std::string> offer;
    if (!deck) return offer;
    for (auto* words : {&deck->MissAdverbs, &deck->PassAdverbs, &deck->PerfectAdverbs}) if (!words->empty()) offer.push_back(RandomItem(*words).str());
    host().shuffles.shuffle(offer);
    return offer;
}

TrackDegreeOfSuccess NASLiveDataHandler::DegreeOf(const std::string& adverb) const {
    auto noun = Noun();
    auto adjective = noun ? noun->GetAdjective() : nullptr;
    auto deck = adjective ? NASDataHandler::Find<AdjectiveDeck>(adjective->Id.str()) : nullptr;
    return deck ? deck->DegreeOf(adverb) : TrackDegreeOfSuccess::Mid_Success;
}

// ---- what comes of it

Ref<NASBehaviourBase> NASLiveDataHandler::ActiveBehaviour() const {
    auto trait = GetActiveTrait();
    return trait ? ActiveInteractable()->BehaviourFor(*trait) : nullptr;
}

Routine NASLiveDataHandler::StartAction() {
    auto behaviour = ActiveBehaviour();
    if (behaviour) {
        auto routine = behaviour->OnStartAction();
        co_await std::move(routine);
    }
}

// First what the thing itself does, then what that means to its target.
Routine NASLiveDataHandler::Succeed() {
    auto trait = GetActiveTrait();
    auto target = Target();
    if (trait) {
        auto own = ActiveInteractable()->React({trait->Reactions.begin(), trait->Reactions.end()}, Active.Degree);
        co_await std::move(own);
    }
    if (trait && target) {
        auto answer = target->React(target->ReactionsTo(trait->BehaviourOutput), Active.Degree);
        co_await std::move(answer);
    }
}

Routine NASLiveDataHandler::Fail() {
    auto behaviour = ActiveBehaviour();
    auto noun = Noun();
    if (behaviour) {
        auto routine = behaviour->OnFail();
        co_await std::move(routine);
    }
    auto adjective = noun ? noun->GetAdjective() : nullptr;
    if (adjective) {
        PlayFX(GameSFX::SFX::NAS150_SFX_Failed_Action);
        noun->Thing().Hop();
        noun->Say(adjective->Description.str());
        co_await seconds(1.6);
    }
}

void NASLiveDataHandler::CleanUpActiveData() {
    if (auto behaviour = ActiveBehaviour()) behaviour->OnReset();
    Active = {};
}

}
