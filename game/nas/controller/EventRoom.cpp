#include "game/nas/controller/EventRoom.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/VelmoTheater/Rig.h"
#include "game/nas/IStoryInPlay.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/StateBase.h"
#include <algorithm>

namespace Tarnwick::NAS {

using Store = NASObjectDataHandler;

// ---- who is there

EventRoom::RoomObject* EventRoom::Find(const std::string& key) {
    auto found = std::ranges::find(mObjects, key, &RoomObject::key);
    return found == mObjects.end() ? nullptr : &*found;
}

std::vector<std::string> EventRoom::Keys() const {
    std::vector<std::string> keys;
    for (auto& each : mObjects) keys.push_back(each.key);
    return keys;
}

void EventRoom::SetObject(const std::string& id, const std::string& state, Ref<NASObject> object) {
    if (auto* here = Find(object->GetUniqueID())) return void(here->isLeaving = false);
    auto designed = Store::GetGenericObjectByID(id);
    if (!designed) return;
    RoomObject joining{.key = id + "_" + std::to_string(++mObjectCounter),
        .object = object,
        .data = designed->CopyForRoom(),
        .uniqueName = {},
        .uniqueId = {}};
    if (auto* current = designed->GetState(state)) joining.data.CurrentState = own<GenericObjectState>(*current);
    object->SetUniqueID(joining.key);

    auto& overrideId = object->PanelObjectOverrideID_;
    auto unique = ChooseUniqueObject(joining.data, overrideId);
    joining.uniqueId = unique ? unique->ID.str() : id;         // nobody fits: it stands for itself
    joining.uniqueName = unique ? unique->Name.str() : id;
    if (!overrideId.empty()) tell(&IPanelBuilder::AddToReplacementDictionary, overrideId, joining.uniqueId);
    object->SetUniqueObject(joining.uniqueId);
    logInfo("Add object: " + joining.key);
    logInfo("Prop loaded: " + joining.uniqueId);
    if (auto story = manager<IStoryInPlay>(); story && !overrideId.empty()) story->RecordPersistentObject(overrideId, joining.uniqueId);
    mObjects.push_back(std::move(joining));
}

std::shared_ptr<const UniqueObject> EventRoom::ChooseUniqueObject(const GenericObject& object, const std::string& overrideId) const {
    auto story = manager<IStoryInPlay>();
    if (auto persistent = story && !overrideId.empty() ? story->PersistentObject(overrideId) : ""; !persistent.empty()) {
        logInfo("Using persistent object [" + overrideId + "] as unique object [" + persistent + "]");
        return Store::GetUniqueObjectByID(persistent);
    }
    auto theater = object.IsImportant ? manager<IEventTheater>() : nullptr;
    // As this room shows them, or any other one
    if (auto actor = theater ? theater->ActorOf(object.ImportantTag) : ""; !actor.empty())
        for (auto& id : {object.ID.str() + "_" + actor, actor}) if (auto found = Store::GetUniqueObjectByID(id)) return found;
    std::vector<std::string> taken;
    for (auto& each : mObjects) taken.push_back(each.uniqueId);
    return Store::GetRandomUniqueObject(object.CurrentState ? object.CurrentState->ObjectTags : List<Text>(), taken);
}

void EventRoom::RemoveObject(const std::string& key) { if (auto* leaving = Find(key)) leaving->isLeaving = true; }

void EventRoom::RemoveAllObjectsFromRemovalList() {
    std::erase_if(mObjects, [](auto& each) {
        if (each.isLeaving) logInfo("REMOVING: " + each.key);
        return each.isLeaving;
    });
}

// ---- in which state

void EventRoom::SetState(const std::string& state, const std::string& key, bool isUnseen) {
    if (state.empty() || state == "None") return;
    auto* changed = Find(key);
    if (!changed) return logError("Missing Generic Object data " + key);
    auto* known = changed->data.GetState(state);
    bool isMove = state == "Moved";
    if (known || isMove) changed->hasChanged = isUnseen;
    if (known && !isMove) {
        changed->stateBefore = changed->State();
        changed->data.CurrentState = own<GenericObjectState>(*known);
    }
    if (auto object = changed->object) object->SetState(state);
}

void EventRoom::ForgetWhatChanged() { for (auto& each : mObjects) each.stateBefore.clear(); }
bool EventRoom::HasChangedSomething() const {
    return std::ranges::any_of(mObjects, [](auto& each) { return !each.stateBefore.empty(); });
}

std::string EventRoom::RoomObject::ShownState() const {
    bool isToldLater = data.CurrentState && data.CurrentState->UseStatePanel && !stateBefore.empty();
    return isToldLater ? stateBefore : State();
}

std::string EventRoom::RigIn(const std::string& uniqueId, const std::string& state) {
    auto inState = uniqueId + "_" + state;
    return rigOf(hasResource(rigPath(inState), ".xml") ? inState : uniqueId);
}

// Each rule needs an object of its own. A condition without rules always holds.
const EventWinCondition* EventRoom::FindMet(const List<EventWinCondition>& conditions) const {
    for (auto& condition : conditions) {
        std::set<const RoomObject*> matched;
        bool isMet = std::ranges::all_of(condition.WinConditionRules, [&](auto& rule) {
            for (auto& each : mObjects)
                if (each.data.ID == rule.ObjectID && each.State() == rule.StateID.str() && matched.insert(&each).second) return true;
            return false;
        });
        if (isMet) return &condition;
    }
    return nullptr;
}

// ---- what comes of a sentence

namespace {

// The first rule for this verb and side of the sentence, whose tag the acting object carries.
std::optional<Behaviours> ruleFor(const GenericObjectState* state, const Text& verb, const GenericObject& acting, BehaviourTarget side) {
    auto carries = [&](const Text& tag) {
        return acting.CurrentState && std::ranges::find(acting.CurrentState->ObjectTags, tag) != acting.CurrentState->ObjectTags.end();
    };
    if (state)
        for (auto& rule : state->Behaviours)
            if (rule.Action == verb && rule.Target == side && (rule.Tag.empty() || carries(rule.Tag))) return rule;
    return std::nullopt;
}

}

std::string EventRoom::Sentence::AdverbCategory() const {
    auto how = adverb.empty() ? nullptr : Store::GetAdverbByID(adverb);
    return how ? how->Category.str() : "";
}

EventRoom::Rules EventRoom::RulesFor(const Sentence& sentence) const {
    auto* object = Find(sentence.object);
    if (!object) return {};
    auto* target = Find(sentence.target);
    auto rule = [&](const RoomObject& whose, BehaviourTarget side) {
        return ruleFor(whose.data.CurrentState.get(), sentence.action->ID, object->data, side);
    };
    Rules rules;
    if (target) rules.target = rule(*target, BehaviourTarget::ReactTo);
    rules.object = rule(*object, BehaviourTarget::Targeting);
    if (!rules.object) rules.object = rule(*object, BehaviourTarget::Self);
    return rules;
}

bool EventRoom::ComesToSomething(const Sentence& sentence) const {
    if (sentence.target.empty() && sentence.action->TargetType == TargetType::All) {
        auto with = [&](const RoomObject& target) {
            auto whole = sentence;
            whole.target = target.key;
            return target.key != sentence.object && ComesToSomething(whole);
        };
        return std::ranges::any_of(mObjects, with);
    }
    auto *object = Find(sentence.object), *target = Find(sentence.target);
    auto changes = [](auto& rule, const RoomObject* thing) {
        return rule && !rule->NewState.empty() && rule->NewState != "None" && rule->NewState != thing->State();
    };
    auto rules = RulesFor(sentence);
    auto* hit = target ? target : object;
    bool isHit = sentence.action->IsCombatAction && hit && hit->object && hit->object->HasHP();
    return isHit || changes(rules.object, object) || changes(rules.target, target);
}

const StateAction* EventRoom::DeedOf(const Sentence& sentence) const {
    auto* object = Find(sentence.object);
    if (!object || !object->data.CurrentState || !sentence.action || !ComesToSomething(sentence)) return nullptr;
    auto& offered = object->data.CurrentState->StateActions;
    auto deed = std::ranges::find(offered, sentence.action->ID, &StateAction::Action);
    return deed == offered.end() ? nullptr : &*deed;
}

// ---- targets

// Friends aren't fought.
bool EventRoom::CanBeTarget(const RoomObject& each, const Sentence& sentence) const {
    bool isFriend = each.data.IsCharacter && !each.data.IsAntagonist;
    return !each.object->TargetingDisabled() && !(sentence.action && sentence.action->IsCombatAction && isFriend);
}

bool EventRoom::HasTarget(const Sentence& sentence) const {
    if (sentence.action->TargetType != TargetType::All) return true;
    return std::ranges::any_of(mObjects,
        [&](auto& each) { return !each.isLeaving && each.object && each.key != sentence.object && CanBeTarget(each, sentence); });
}

// ---- ways to the goal

const GenericObjectState* EventRoom::StateAfter(Said said, const RoomObject& each) const {
    const GenericObjectState* state = each.data.CurrentState.get();
    for (auto& sentence : said) {
        auto* object = Find(sentence.object);
        if (!object || !sentence.action || (object != &each && sentence.target != each.key)) continue;
        auto side = object == &each ? BehaviourTarget::Self : BehaviourTarget::ReactTo;
        auto rule = ruleFor(state, sentence.action->ID, object->data, side);
        if (auto* next = rule ? each.data.GetState(rule->NewState.str()) : nullptr) state = next;
    }
    return state;
}

// "Calm" of the star itself, "Chimney_Calm" of what leads it there
static bool leadsTo(const std::vector<std::string>& states, const std::string& next) {
    return std::ranges::any_of(states, [&](auto& id) { return next == id || next.ends_with("_" + id); });
}

std::vector<EventRoom::Way> EventRoom::WaysTo(const std::vector<std::string>& states, Said said) const {
    std::vector<Way> ways;
    for (auto& each : mObjects) {
        auto* state = StateAfter(said, each);
        // Who is there by then may say it once more
        if (state && std::ranges::find(states, state->StateID.str()) != states.end()) state = each.data.CurrentState.get();
        if (!state) continue;
        for (auto& rule : state->Behaviours) {
            if (!leadsTo(states, rule.NewState.str())) continue;
            bool isTarget = rule.Target == BehaviourTarget::ReactTo;
            auto acts = [&](auto& other) { return isTarget ? other.data.ID == rule.Tag : &other == &each; };
            auto object = std::ranges::find_if(mObjects, acts);
            if (object != mObjects.end()) ways.push_back({object->key, rule.Action, isTarget ? each.key : ""});
        }
    }
    return ways;
}

std::vector<EventRoom::Way> EventRoom::WaysToGoal(const EventData& event, Said said) const {
    if (event.WinConditions.empty() || event.WinConditions.front().WinConditionRules.empty()) return {};
    auto& goal = event.WinConditions.front().WinConditionRules.front();
    auto ways = WaysTo({goal.StateID.str()}, said);
    auto star = std::ranges::find_if(mObjects, [&](auto& each) { return each.data.ID == goal.ObjectID; });
    if (!ways.empty() || star == mObjects.end()) return ways;
    std::vector<std::string> nearer;
    for (auto& state : star->data.States)
        for (auto& rule : state.Behaviours)
            if (rule.NewState == goal.StateID) nearer.push_back(state.StateID.str());
    return WaysTo(nearer, said);
}

// ---- what they say

const DialogueData* EventRoom::DialogueOf(const RoomObject& thing, const std::string& verb) const {
    auto state = thing.object ? thing.object->GetCurrentState() : nullptr;
    auto talk = state ? state->GetStateDialogueHandler() : nullptr;
    return talk ? talk->GetDialogueData(verb) : nullptr;
}

const DefaultDialogueData* EventRoom::OwnLinesFor(const Sentence& sentence) const {
    auto* object = Find(sentence.object);
    return object && object->object ? object->object->GetReplacementDialogue(sentence.action->ID.str()) : nullptr;
}

// Panels have room for two people, so somebody who is sent to a thing speaks for it.
std::string EventRoom::OwnAnswer(const Sentence& sentence) {
    auto *object = Find(sentence.object), *target = Find(sentence.target);
    auto* asked = target && (target->data.IsCharacter || !object->data.IsCharacter) ? target : object;
    auto how = sentence.AdverbCategory();
    for (auto& verb : {sentence.action->ID.str(), std::string()}) {
        auto* says = DialogueOf(*asked, verb);
        if (says) for (auto& answer : says->NegativeSentences)
                if ((answer.Category.empty() || answer.Category == how) && mAnswers.insert(asked->key + answer.Sentence.str()).second)
                    return answer.Sentence;
    }
    return "";
}

}
