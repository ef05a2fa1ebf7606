#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "engine/core/Describe.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAchievements.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas_1_5/street/NASAreaOfEffect.h"
#include "game/nas_1_5/street/NASDialogue.h"
#include "game/nas_1_5/street/NASPeople.h"
#include "game/nas_1_5/street/NASPlayerManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASLiveDataHandler)

std::vector<Ref<NASInteractableObject>> NASLiveDataHandler::LiveInteractables() const {
    return object().findAllBelow<NASInteractableObject>();
}

Ref<NASInteractableObject> NASLiveDataHandler::GetInteractableObject(std::string_view id) const {
    for (auto& each : object().findAllBelow<NASInteractableObject>(engine::Find::All)) if (each->InstanceId() == id) return each;
    return nullptr;
}

bool NASLiveDataHandler::ActionIsBlockedByEnvironmentState(const List<Text>& states) const {
    return !states.empty() && std::ranges::any_of(LiveInteractables(), [&](auto& each) { return each->ActionIsBlockedByState(states); });
}

TraitRecord NASLiveDataHandler::GetActiveTraitData() const {
    auto thing = ActiveInteractable();
    return thing ? thing->TraitFor(Active.ActionId) : nullptr;
}

Ref<INASBehaviour> NASLiveDataHandler::ActiveBehaviour() const {
    auto trait = GetActiveTraitData();
    return trait ? ActiveInteractable()->BehaviourFor(*trait) : nullptr;
}

bool NASLiveDataHandler::NeedsTarget() const {
    auto action = GetActiveAction();
    return action && action->TargetingType != NASActionTargetingType::None;
}

std::vector<Ref<NASInteractableObject>> NASLiveDataHandler::TargetsOf(const NASInteractableObject& thing, const Trait& trait) const {
    auto targets = LiveInteractables();
    std::erase_if(targets, [&](auto& each) { return &each->object() == &thing.object() || !each->HearsAbout(trait.BehaviourOutput); });
    return targets;
}

// ---- how

std::shared_ptr<const Adjective> NASLiveDataHandler::ActiveAdjective() const {
    auto noun = Noun();
    auto trait = GetActiveTraitData();
    return noun && trait ? noun->GetAdjective(*trait) : nullptr;
}

std::optional<AdjectiveDeck> NASLiveDataHandler::GetActiveDeck() const {
    auto adjective = ActiveAdjective();
    if (!adjective) return {};
    auto kind = Noun()->Data();
    if (auto* own = kind ? kind->GetAdjectiveDeck(adjective->Id) : nullptr)
        return AdjectiveDeck{.MissAdverbs = own->AdverbsMiss, .PassAdverbs = own->AdverbsPass, .PerfectAdverbs = own->AdverbsPerfect};
    auto deck = NASDataHandler::GetObjectByID<AdjectiveDeck>(adjective->Deck.str());
    return deck ? std::optional(*deck) : std::nullopt;
}

std::vector<std::string> NASLiveDataHandler::GetActiveAdverbDeck() const {
    auto deck = GetActiveDeck();
    auto action = GetActiveAction();
    std::vector<std::string> offer;
    if (!deck || !action) return offer;
    for (auto* words : {&deck->MissAdverbs, &deck->PerfectAdverbs, &deck->PassAdverbs})
        offer.push_back(NASPlayerManager::Get()->GetRandomAdverb(*words, action->Class));
    return offer;
}

TrackDegreeOfSuccess NASLiveDataHandler::DegreeOf(const std::string& adverb) const {
    auto deck = GetActiveDeck();
    return deck ? deck->DegreeOf(adverb) : TrackDegreeOfSuccess::Mid_Success;
}

// ---- what comes of it

// First what the thing itself does, then what that means to its target.
Routine NASLiveDataHandler::RegisterActiveBehaviour() {
    auto trait = GetActiveTraitData();
    auto thing = ActiveInteractable(), target = Target();
    auto item = Active.InstanceId;
    mReached = {item};
    if (!trait) co_return;
    auto own = thing->React(trait, NASIO::Itself, Active.Degree);
    co_await std::move(own);
    thing->RememberAction(Active.ActionId);
    if (target) {
        if (Active.ActionId == "Throw") ReportProgress(AchievementIDS::THROW_OBJECT);
        auto answer = ApplyExternalOutput({target}, trait->BehaviourOutput, item);
        co_await std::move(answer);
    }
}

Routine NASLiveDataHandler::ApplyExternalOutput(std::vector<Ref<NASInteractableObject>> to, NASIO output, std::string item) {
    for (auto& each : to) {
        auto answer = each && !mReached.contains(each->InstanceId()) ? each->AnswerTo(output, item) : nullptr;
        if (answer) {
            mReached.insert(each->InstanceId());
            auto routine = each->React(answer, output, TrackDegreeOfSuccess::Perfect_Success);
            co_await std::move(routine);
        }
    }
}

Routine NASLiveDataHandler::ApplyAreaOfEffect(Ref<NASInteractableObject> from, NASIO effect) {
    auto area = from->object().get<NASAreaOfEffect>();
    area->SetAreaOfEffect(effect);
    co_await seconds(0.5);
    auto telling = ApplyExternalOutput(area->UpdateAreaOfEffectSphere(LiveInteractables()), effect, from->InstanceId());
    co_await std::move(telling);
}

Routine NASLiveDataHandler::ApplyHit(Ref<NASInteractableObject> by, Vector3 from, Vector3 to) {
    auto inTheWay = LiveInteractables();
    auto way = to - from;
    std::erase_if(inTheWay, [&](auto& each) {
        auto at = each->transform().worldPosition();
        float part = std::clamp(dot(at - from, way) / std::max(dot(way, way), 0.01f), 0.f, 1.f);
        return each == by || (from + way * part - at).length() > 0.9f;
    });
    auto telling = ApplyExternalOutput(inTheWay, NASIO::Hit, by->InstanceId());
    co_await std::move(telling);
}

Routine NASLiveDataHandler::ApplyFailBehaviour() {
    auto behaviour = ActiveBehaviour();
    auto noun = Noun();
    if (behaviour) {
        auto routine = behaviour->OnFail();
        co_await std::move(routine);
    }
    if (!IsWrongWord()) {                  // it was the hands
        auto talk = NASDialogueHandler::Get()->StartDialogue("Clumsy", nullptr);
        co_await std::move(talk);
        co_return;
    }
    if (auto adjective = ActiveAdjective()) {
        PlayFX(GameSFX::SFX::NAS150_SFX_Failed_Action);
        noun->Thing().Hop();
        noun->Say(adjective->Description.str());
        co_await seconds(1.6);
    }
    auto rival = noun ? noun->object().get<NASNPCBehaviour>() : nullptr;
    auto hero = PlayerController::VelmoPlayerController::Get();
    if (rival && !rival->Rival_.empty() && hero) {
        auto bumping = rival->TriggerAttack(&hero->object());
        co_await std::move(bumping);
        NASPlayerManager::ApplyCharacterAnimation("NAS_Dazed");
    }
}

void NASLiveDataHandler::RegisterInteractables() {
    for (auto& thing : LiveInteractables()) {
        thing->EnableSFX();
        thing->InitBehaviours();
    }
}

void NASLiveDataHandler::ClearLiveData() {
    CleanUpActiveData();
    for (auto& thing : LiveInteractables()) thing->DisableSFX();
}

void NASLiveDataHandler::CleanUpActiveData() {
    if (auto thing = ActiveInteractable())
        for (auto& each : thing->object().findAllBelow<INASBehaviour>(engine::Find::All)) each->OnReset();
    Active = {};
}

}
