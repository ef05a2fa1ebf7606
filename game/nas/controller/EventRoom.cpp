#include "game/nas/controller/EventRoom.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/VelmoTheater/Rig.h"
#include "game/nas/ActionPanelVariables.h"
#include "game/nas/controller/EventStage.h"
#include "game/nas/data/NASObjectDataHandler.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/StateBase.h"
#include <algorithm>

namespace Tarnwick::NAS {

using Store = NASObjectDataHandler;

// ---- objects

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
    if (auto* existing = Find(object->GetUniqueID())) return void(existing->isLeaving = false);
    auto designed = Store::GetGenericObjectByID(id);
    if (!designed) return;
    RoomObject newObject{.key = id + "_" + std::to_string(++mObjectCounter),
        .object = object,
        .data = designed->CopyForRoom(),
        .uniqueName = {},
        .uniqueId = {}};
    if (auto* current = designed->GetState(state)) newObject.data.CurrentState = own<GenericObjectState>(*current);
    object->SetUniqueID(newObject.key);

    auto& overrideId = object->PanelObjectOverrideID_;
    auto unique = ChooseUniqueObject(newObject.data, overrideId);
    newObject.uniqueId = unique ? unique->ID.str() : id;       // if no UniqueObject fits, the object's own id is used
    newObject.uniqueName = unique ? unique->Name.str() : id;
    if (!overrideId.empty()) tell(&IPanelBuilder::AddToReplacementDictionary, overrideId, newObject.uniqueId);
    object->SetUniqueObject(newObject.uniqueId);
    logInfo("Add object: " + newObject.key);
    logInfo("Prop loaded: " + newObject.uniqueId);
    if (auto story = manager<IMissions>(); story && !overrideId.empty()) story->RecordPersistentObject(overrideId, newObject.uniqueId);
    mObjects.push_back(std::move(newObject));
}

std::shared_ptr<const UniqueObject> EventRoom::ChooseUniqueObject(const GenericObject& object, const std::string& overrideId) const {
    auto story = manager<IMissions>();
    if (auto persistent = story && !overrideId.empty() ? story->PersistentObject(overrideId) : ""; !persistent.empty()) {
        logInfo("Using persistent object [" + overrideId + "] as unique object [" + persistent + "]");
        return Store::GetUniqueObjectByID(persistent);
    }
    auto theater = object.IsImportant ? manager<IEventTheater>() : nullptr;
    // If there is a UniqueObject for exactly this object and this actor, uses that one. Otherwise, uses the actor's usual UniqueObject.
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

// ---- states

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

void EventRoom::ClearChanges() { for (auto& each : mObjects) each.stateBefore.clear(); }
bool EventRoom::HasChangedSomething() const {
    return std::ranges::any_of(mObjects, [](auto& each) { return !each.stateBefore.empty(); });
}

Ref<Object> EventRoom::RoomObject::PictureIn(const std::string& state) const {
    auto path = "VelmoTheater/Props/" + uniqueId + "_" + state;
    return hasResource(path, ".xml") ? loadTemplate(path) : nullptr;
}

PanelActor EventRoom::RoomObject::InPanel() const {
    auto picture = PictureIn(State());
    bool isPerson = data.IsCharacter && (!picture || picture->find("Figure"));     // a thief who has hidden in a shoe is a thing
    PanelActor actor{.Id = uniqueId, .Rig = isPerson ? RigIn(uniqueId, State()) : "", .State = State()};
    if (auto& state = data.CurrentState) {
        actor.Footprint = state->Footprint;
        actor.Height = state->Height;
    }
    return actor;
}

bool EventRoom::RoomObject::KeepsTrace() const {
    bool hasStatePanel = data.CurrentState && data.CurrentState->UseStatePanel && !stateBefore.empty();
    auto drawingIn = [&](const std::string& state) {
        auto picture = hasStatePanel ? PictureIn(state) : nullptr;
        auto body = picture ? picture->find("Body") : nullptr;
        return body && body->isSwitchedOn() ? body->get<Image>()->drawing : nullptr;
    };
    auto now = drawingIn(State());
    return now && now == drawingIn(stateBefore);
}

std::string EventRoom::RigIn(const std::string& uniqueId, const std::string& state) {
    auto inState = uniqueId + "_" + state;
    return rigOf(hasResource(rigPath(inState), ".xml") ? inState : uniqueId);
}

// Each rule has to be met by a different object. A condition without rules is always met.
const EventWinCondition* EventRoom::FindMetCondition(const List<EventWinCondition>& conditions) const {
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

// ---- effects of a sentence

namespace {

// Returns the first rule for this verb and this side of the sentence (object or target). `acting` is the object of the sentence: if a rule
// has a tag, `acting` must have the same tag.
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
    auto record = adverb.empty() ? nullptr : Store::GetAdverbByID(adverb);
    return record ? record->Category.str() : "";
}

EventRoom::Rules EventRoom::RulesFor(const Sentence& sentence) const {
    auto* object = Find(sentence.object);
    if (!object) return {};
    auto* target = Find(sentence.target);
    auto rule = [&](const RoomObject& reacting, BehaviourTarget side) {
        return ruleFor(reacting.data.CurrentState.get(), sentence.action->ID, object->data, side);
    };
    Rules rules;
    if (target) rules.target = rule(*target, BehaviourTarget::ReactTo);
    rules.object = rule(*object, BehaviourTarget::Targeting);
    if (!rules.object) rules.object = rule(*object, BehaviourTarget::Self);
    return rules;
}

const EventRoom::RoomObject* EventRoom::ChangedBy(const Behaviours& rule, const std::string& key) const {
    if (rule.Object.empty()) return Find(key);
    auto found = std::ranges::find_if(mObjects, [&](auto& each) { return each.data.ID == rule.Object; });
    return found == mObjects.end() ? nullptr : &*found;
}

bool EventRoom::WouldChangeSomething(const Sentence& sentence) const {
    if (sentence.target.empty() && sentence.action->TargetType == TargetType::All) {
        auto changesWithTarget = [&](const RoomObject& target) {
            auto completeSentence = sentence;
            completeSentence.target = target.key;
            return target.key != sentence.object && WouldChangeSomething(completeSentence);
        };
        return std::ranges::any_of(mObjects, changesWithTarget);
    }
    auto *object = Find(sentence.object), *target = Find(sentence.target);
    auto changes = [&](auto& rule, const std::string& key) {
        auto* changed = rule && !rule->NewState.empty() && rule->NewState != "None" ? ChangedBy(*rule, key) : nullptr;
        return changed && rule->NewState != changed->State();
    };
    auto rules = RulesFor(sentence);
    auto* opponent = target ? target : object;
    bool costsHitPoint = sentence.action->IsCombatAction && opponent && opponent->object && opponent->object->HasHP();
    return costsHitPoint || changes(rules.object, sentence.object) || changes(rules.target, sentence.target);
}

const StateAction* EventRoom::StateActionFor(const Sentence& sentence) const {
    auto* object = Find(sentence.object);
    if (!object || !object->data.CurrentState || !sentence.action || !WouldChangeSomething(sentence)) return nullptr;
    auto& offered = object->data.CurrentState->StateActions;
    auto found = std::ranges::find(offered, sentence.action->ID, &StateAction::Action);
    return found == offered.end() ? nullptr : &*found;
}

// ---- targets

// Friendly characters can't be the target of a fight. Some verbs only suit certain targets: "dip" needs a container.
bool EventRoom::CanBeTarget(const RoomObject& each, const Sentence& sentence) const {
    bool isFriend = each.data.IsCharacter && !each.data.IsAntagonist;
    if (each.object->TargetingDisabled() || (sentence.action && sentence.action->IsCombatAction && isFriend)) return false;
    return !sentence.action || std::ranges::all_of(sentence.action->AttributeRelationshipTags, [&](auto& tag) {
        return each.data.CurrentState && std::ranges::count(each.data.CurrentState->ObjectTags, tag);
    });
}

bool EventRoom::HasTarget(const Sentence& sentence) const {
    if (sentence.action->TargetType != TargetType::All) return true;
    return std::ranges::any_of(mObjects,
        [&](auto& each) { return !each.isLeaving && each.object && each.key != sentence.object && CanBeTarget(each, sentence); });
}

// ---- sentences that lead to the goal

const GenericObjectState* EventRoom::StateAfter(EarlierSentences earlier, const RoomObject& each) const {
    const GenericObjectState* state = each.data.CurrentState.get();
    for (auto& sentence : earlier) {
        auto* object = Find(sentence.object);
        if (!object || !sentence.action) continue;
        for (auto& [key, side] : {std::pair(sentence.object, BehaviourTarget::Self), {sentence.target, BehaviourTarget::ReactTo}}) {
            auto* reacting = Find(key);
            if (!reacting) continue;
            auto rule = ruleFor(reacting == &each ? state : reacting->data.CurrentState.get(), sentence.action->ID, object->data, side);
            if (auto* next = rule && ChangedBy(*rule, key) == &each ? each.data.GetState(rule->NewState.str()) : nullptr) state = next;
        }
    }
    return state;
}

std::vector<EventRoom::PossibleSentence> EventRoom::SentencesToReach(
    const std::vector<std::string>& states, EarlierSentences earlier) const {
    std::vector<PossibleSentence> sentences;
    for (auto& each : mObjects) {
        auto* state = StateAfter(earlier, each);
        // If earlier sentences of this turn already lead to one of these states, uses the object's state before those sentences. So a
        // sentence that leads there directly is in the result again, and the player can repeat it.
        if (state && std::ranges::find(states, state->StateID.str()) != states.end()) state = each.data.CurrentState.get();
        if (!state) continue;
        for (auto& rule : state->Behaviours) {
            if (std::ranges::find(states, rule.NewState.str()) == states.end()) continue;
            bool isTarget = rule.Target == BehaviourTarget::ReactTo;
            auto acts = [&](auto& other) { return isTarget ? other.data.ID == rule.Tag : &other == &each; };
            auto object = std::ranges::find_if(mObjects, acts);
            if (object != mObjects.end()) sentences.push_back({object->key, rule.Action, isTarget ? each.key : ""});
        }
    }
    return sentences;
}

std::vector<EventRoom::PossibleSentence> EventRoom::SentencesToGoal(const EventData& event, EarlierSentences earlier) const {
    if (event.WinConditions.empty() || event.WinConditions.front().WinConditionRules.empty()) return {};
    auto& goal = event.WinConditions.front().WinConditionRules.front();
    auto sentences = SentencesToReach({goal.StateID.str()}, earlier);
    auto goalObject = std::ranges::find_if(mObjects, [&](auto& each) { return each.data.ID == goal.ObjectID; });
    if (!sentences.empty() || goalObject == mObjects.end()) return sentences;
    std::vector<std::string> previousStates;
    for (auto& state : goalObject->data.States)
        for (auto& rule : state.Behaviours)
            if (rule.NewState == goal.StateID) previousStates.push_back(state.StateID.str());
    return SentencesToReach(previousStates, earlier);
}

// ---- dialogue

const DialogueData* EventRoom::DialogueOf(const RoomObject& thing, const std::string& verb) const {
    auto state = thing.object ? thing.object->GetCurrentState() : nullptr;
    auto talk = state ? state->GetStateDialogueHandler() : nullptr;
    return talk ? talk->GetDialogueData(verb) : nullptr;
}

const DefaultDialogueData* EventRoom::OwnLinesFor(const Sentence& sentence) const {
    auto* object = Find(sentence.object);
    return object && object->object ? object->object->GetReplacementDialogue(sentence.action->ID.str()) : nullptr;
}

// The target of the sentence answers or, if there is none, the object. But if the player uses a character on a thing, the character
// answers, because the panel doesn't show the thing.
std::string EventRoom::OwnAnswer(const Sentence& sentence) {
    auto *object = Find(sentence.object), *target = Find(sentence.target);
    auto* asked = target && (target->data.IsCharacter || !object->data.IsCharacter) ? target : object;
    auto category = sentence.AdverbCategory();
    for (auto& verb : {sentence.action->ID.str(), std::string()}) {
        auto* dialogue = DialogueOf(*asked, verb);
        if (dialogue) for (auto& answer : dialogue->NegativeSentences)
                if ((answer.Category.empty() || answer.Category == category) && mAnswers.insert(asked->key + answer.Sentence.str()).second)
                    return answer.Sentence;
    }
    return "";
}

}
