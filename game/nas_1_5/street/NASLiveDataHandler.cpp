#include "game/nas_1_5/street/NASLiveDataHandler.h"
#include "engine/core/Describe.h"
#include "game/nas_1_5/street/NASAreaOfEffect.h"
#include "game/nas_1_5/street/NASHighlight.h"
#include "game/nas_1_5/street/NASInteractableStateController.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/nas_1_5/street/NASPlayerManager.h"

namespace Tarnwick::NAS_1_5 {

DESCRIBE(NASLiveDataHandler)

NASLiveDataHandler& LiveEvent() { return *NASManager::Get()->LiveDataHandler(); }

// ---- the event's things

void NASLiveDataHandler::RegisterInteractables() {
    auto all = object().findAllBelow<NASInteractableObject>(engine::Find::All);
    for (auto& thing : all) {
        auto& live = mLiveInteractables[thing->InstanceId()];
        if (!live.InstanceId.empty()) continue;
        auto& states = thing->StateController();
        live = {.InstanceId = thing->InstanceId(),
            .ActiveBaseState = states.StartingBaseState(),
            .ActiveAdditionalState = states.StartingAdditionalState_.str(),
            .IsEnabled = !thing->IsHidden_,
            .ActiveAdjectives = thing->Adjective_};
    }
    for (auto& thing : all) thing->InitBehaviours();
}

void NASLiveDataHandler::ClearLiveData() {
    CleanUpActiveData();
    mLiveInteractables.clear();
}

std::vector<Ref<NASInteractableObject>> NASLiveDataHandler::InteractableObjects() const {
    return object().findAllBelow<NASInteractableObject>();
}

Ref<NASInteractableObject> NASLiveDataHandler::GetInteractableObject(std::string_view id) const {
    for (auto& each : object().findAllBelow<NASInteractableObject>(engine::Find::All)) if (each->InstanceId() == id) return each;
    return nullptr;
}

void NASLiveDataHandler::EnableLiveInteractable(const std::string& id) {
    mLiveInteractables[id].IsEnabled = true;
    if (auto thing = GetInteractableObject(id)) thing->Enable();
}

void NASLiveDataHandler::DisableLiveInteractable(const std::string& id) {
    mLiveInteractables[id].IsEnabled = false;
    if (auto thing = GetInteractableObject(id)) thing->Disable();
}

void NASLiveDataHandler::RecordState(const std::string& id, NASBehaviour behaviour, const std::string& state) {
    auto thing = GetInteractableObject(id);
    auto record = thing ? thing->StateData(state) : nullptr;
    bool isState = behaviour == NASBehaviour::ChangeState || behaviour == NASBehaviour::RemoveState;
    if (!record && isState) return logError("Couldn't apply state [" + state + "]");
    if (!record) return;                       // `state` isn't the name of a state, but for example of a thing
    auto& live = mLiveInteractables[id];
    if (record->Type == NASInteractableStateType::Base) live.ActiveBaseState = state;
    else if (isState) live.ActiveAdditionalState = behaviour == NASBehaviour::ChangeState ? state : "";
}

bool NASLiveDataHandler::ActionIsBlockedByEnvironmentState(const List<Text>& states) const {
    return !states.empty() && std::ranges::any_of(InteractableObjects(), [&](auto& each) { return each->ActionIsBlockedByState(states); });
}

void NASLiveDataHandler::EnableInteractableHighlight(const std::string& id, const HighlightGradient& gradient) {
    auto thing = GetInteractableObject(id);
    if (thing) for (auto& glow : thing->object().findAllBelow<NASHighlight>(engine::Find::All)) glow->Show(gradient);
}

void NASLiveDataHandler::DisableHighlights() {
    for (auto& glow : object().findAllBelow<NASHighlight>(engine::Find::All)) glow->Hide();
}

// ---- the sentence that the player is building

void NASLiveDataHandler::RegisterActiveInteractable(const std::string& id) {
    mActiveInteraction.InstanceId = id;
    auto thing = ActiveInteractable();
    auto kind = thing->Data();
    logInfo("Showing interactable: " + (kind ? kind->Name.str() : id));
    for (auto& trait : thing->Traits()) for (auto& action : trait->ActionIds) {
        bool isNew = !mActionListeners.contains(action);
        if (isNew) mActionListeners[action] = trait;
        else logError("We can't add action [" + action + "] because it already has a trait on interactable [" + kind->Name.str() + "] ?");
    }
}

void NASLiveDataHandler::RegisterActiveTarget(const std::string& id) {
    mActiveInteraction.TargetInstanceId = id;
    mTargetingInitialised = false;
}

void NASLiveDataHandler::RegisterSecondaryNoun(const std::string& id) {
    mActiveInteraction.SecondaryNoun = id;
    mTargetingInitialised = false;
}

TraitRecord NASLiveDataHandler::GetActiveTraitData() const {
    auto* trait = mActionListeners.find(mActiveInteraction.ActionId);
    return trait ? *trait : nullptr;
}

Ref<NASInteractableObject> NASLiveDataHandler::Noun() const {
    auto action = mActiveInteraction.GetActiveAction();
    bool hasTwoNouns = action && action->SentenceStructure == NASSentenceStructure::Vertion02_Adv_Ver_Nou_Adj_Nou;
    return hasTwoNouns ? GetInteractableObject(mActiveInteraction.SecondaryNoun) : ActiveInteractable();
}

// The verb decides which adjective counts: a person can be sad when they are hugged, and busy when something is thrown at them.
std::shared_ptr<const Adjective> NASLiveDataHandler::GetAdjective(const Trait& trait, const std::string& id) {
    auto& adjectives = mLiveInteractables[id].ActiveAdjectives;
    for (auto& wanted : trait.AdjectiveIds)
        if (std::ranges::find(adjectives, wanted) != adjectives.end()) return NASDataHandler::GetObjectByID<Adjective>(wanted.str());
    return nullptr;
}

void NASLiveDataHandler::RefreshActiveAdjective() {
    auto noun = Noun();
    auto trait = GetActiveTraitData();
    ActiveAdjective = noun && trait ? GetAdjective(*trait, noun->InstanceId()) : nullptr;
}

void NASLiveDataHandler::InitialiseTargeting() {
    auto trait = GetActiveTraitData();
    if (!trait || trait->Reactions.empty() || std::exchange(mTargetingInitialised, true)) return;
    mActiveInteraction.Behaviour = trait->Reactions[0].Behaviour;
    if (auto behaviour = ActiveInteractable()->BehaviourOf(mActiveInteraction.Behaviour)) behaviour->OnStartAction();
}

void NASLiveDataHandler::CleanUpActiveData() {
    if (auto thing = ActiveInteractable()) thing->ResetBehaviours();
    mTargetingInitialised = false;
    mActionListeners.clear();
    mActiveInteraction = {};
}

bool NASLiveDataHandler::NeedsTarget() const {
    auto action = mActiveInteraction.GetActiveAction();
    return action && action->TargetingType != NASActionTargetingType::None;
}

std::vector<Ref<NASInteractableObject>> NASLiveDataHandler::TargetsOf(const NASInteractableObject& thing, const Trait& trait) const {
    auto targets = InteractableObjects();
    std::erase_if(targets, [&](auto& each) { return &each->object() == &thing.object() || !each->ReactsTo(trait.BehaviourOutput); });
    return targets;
}

// ---- adverbs of the sentence

const InteractiableAdjectiveDeck* NASLiveDataHandler::ActiveDeck() const {
    auto noun = Noun();
    // This function returns a pointer into this record; it stays valid, because records are never unloaded.
    auto kind = noun ? noun->Data() : nullptr;
    const InteractiableAdjectiveDeck* last = nullptr;
    if (kind && ActiveAdjective)
        for (auto& deck : kind->InteractiableAdjectiveDecks)
            if (deck.AdjectiveId == ActiveAdjective->Id) last = &deck;
    return last;
}

std::vector<std::string> NASLiveDataHandler::GetActiveAdverbDeck() const { return GetAdverbDeck(NASPlayerManager::GetHeroAdverbDeck()); }

std::vector<std::string> NASLiveDataHandler::GetAdverbDeck(const List<Text>& heroAdverbs) const {
    std::vector<std::string> offer;
    if (!Noun()) logError("Error, No active interactable data !");
    else if (!ActiveAdjective) logError("Error, No active Adjective data !");
    auto* deck = ActiveDeck();
    if (!deck) return offer;
    auto add = [&](const List<Text>& adverbs, int amount) {
        auto chosen = GetRandomAdverb(heroAdverbs, adverbs, amount);
        offer.insert(offer.end(), chosen.begin(), chosen.end());
    };
    add(deck->AdverbsMiss, 1);
    add(deck->AdverbsPerfect, 1);
    add(deck->AdverbsPass, 3 - int(offer.size()));
    return offer;
}

std::vector<std::string> NASLiveDataHandler::GetRandomAdverb(
    const List<Text>& heroAdverbs, const List<Text>& interactableAdverbs, int amount) {
    std::vector<std::string> common;
    for (auto& word : heroAdverbs)
        if (std::ranges::find(interactableAdverbs, word) != interactableAdverbs.end()
            && std::ranges::find(common, word.str()) == common.end())
            common.push_back(word);
    if (common.empty()) return common;
    engine::host().shuffles.shuffle(common);
    common.resize(std::size_t(amount), std::string(common.back()));
    return common;
}

TrackDegreeOfSuccess NASLiveDataHandler::DegreeOf(const std::string& adverb) const {
    auto* deck = ActiveDeck();
    return deck ? deck->DegreeOf(adverb) : TrackDegreeOfSuccess::Mid_Success;
}

// ---- effects of the sentence

Routine NASLiveDataHandler::RegisterActiveBehaviour(NASReaction reaction, TrackDegreeOfSuccess degree) {
    auto action = mActiveInteraction.GetActiveAction();
    auto id = mActiveInteraction.InstanceId;
    auto& done = mLiveInteractables[id].SuccessfulOneShotActionIds;
    if (action && action->IsOneShot && std::ranges::find(done, action->Id) == done.end()) done.push_back(action->Id);
    return RegisterBehaviour(id, degree, reaction);
}

Routine NASLiveDataHandler::RegisterBehaviour(std::string id, TrackDegreeOfSuccess degree, NASReaction reaction) {
    auto thing = GetInteractableObject(id);
    if (!thing || (!reaction.IfActiveState.empty() && !thing->IsIn(reaction.IfActiveState.str()))) co_return;
    if (!reaction.Value.empty()) RecordState(id, reaction.Behaviour, reaction.Value);
    if (auto game = NASManager::Get()) game->RecordDialogue(id, reaction.Behaviour, reaction.Value);
    auto routine = thing->ApplyBehaviour(reaction.Behaviour, reaction.Value, degree);
    co_await std::move(routine);
}

// Lets a thing react to an effect. The reaction can spread an effect to things nearby: this effect starts from `source`. If `source` is
// null, it doesn't spread.
Routine NASLiveDataHandler::React(std::string id, NASIO output, TrackDegreeOfSuccess degree, Ref<NASInteractableObject> source) {
    auto thing = GetInteractableObject(id);
    auto traits = thing ? thing->Traits() : std::vector<TraitRecord>();
    auto item = mActiveInteraction.InstanceId;
    for (auto& trait : traits) {
        for (auto& reaction : trait->Reactions) {
            if (reaction.Input != output || (!reaction.IfItem.empty() && reaction.IfItem != item)) continue;
            auto answer = RegisterBehaviour(id, degree, reaction);
            co_await std::move(answer);
            SpreadEffect(source, trait->AreaOfEffectTrigger);
        }
    }
}

Routine NASLiveDataHandler::RegisterTargetBehaviour(NASIO output, TrackDegreeOfSuccess degree) {
    return React(mActiveInteraction.TargetInstanceId, output, degree, Target());
}

Routine NASLiveDataHandler::ApplyExternalOutput(NASIO output, TrackDegreeOfSuccess degree, std::string id) {
    logInfo("Applying external behaviour output [" + std::string(nameOf(output)) + "]");
    return React(id, output, degree, ActiveInteractable());
}

void NASLiveDataHandler::SpreadEffect(Ref<NASInteractableObject> from, NASIO trigger) {
    auto area = from && trigger != NASIO::Itself ? from->object().get<NASAreaOfEffect>() : nullptr;
    if (area) area->SetAreaOfEffect(trigger);
}

Routine NASLiveDataHandler::UpdateAreaOfEffect() {
    auto things = InteractableObjects();
    for (auto& thing : things) {
        auto area = thing ? thing->object().get<NASAreaOfEffect>() : nullptr;
        if (!area || area->ActiveAOE() == NASIO::Itself) continue;
        auto reached = area->UpdateAreaOfEffectSphere(InteractableObjects());
        auto telling = ApplyAOEBehaviours(reached, area->ActiveAOE());
        co_await std::move(telling);
    }
}

Routine NASLiveDataHandler::ApplyAOEBehaviours(std::vector<std::string> ids, NASIO effect) {
    for (auto& id : ids) {
        auto answer = React(id, effect, TrackDegreeOfSuccess::Perfect_Success, nullptr);
        co_await std::move(answer);
    }
}

}
