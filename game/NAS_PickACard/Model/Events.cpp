#include "game/NAS_PickACard/Model/Events.h"
#include "engine/core/Describe.h"
#include "game/kernel/QuenorHeroID.h"

namespace Tarnwick::NASPickACard::Model {

DESCRIBE(EventTarget, MEMBER(TargetId), MEMBER(IsReactionSetOverridden), MEMBER(OverridenReactionSetId),
    MEMBER(IsTargetAdjectiveOverridden), MEMBER(OverridenAdjectiveId))
DESCRIBE(EventTriggerActionSwitchHeroAndLoadDeck, BASE(EventTriggerActionBase), MEMBER(HeroId), MEMBER(DeckId))
DESCRIBE(EventTriggerActionBase, DERIVED(EventTriggerActionSwitchHeroAndLoadDeck))
DESCRIBE(VARORAEventTrigger, MEMBER(TriggerActions))

DESCRIBE(DefeatTargetObjectiveTask, BASE(EventObjectiveTaskBase_V2), MEMBER(TargetIndex))
DESCRIBE(ActionAginstTargetObjectiveTask, BASE(EventObjectiveTaskBase_V2), MEMBER(ActionType), MEMBER(TargetIndexes))
DESCRIBE(EventObjectiveTaskBase_V2, DERIVED(DefeatTargetObjectiveTask), DERIVED(ActionAginstTargetObjectiveTask))
DESCRIBE(EventObjective_V2, MEMBER(EventObjectiveTasks))

using EventObjectiveDefeatPrimaryTarget = EventObjectiveTask<EventObjectiveTaskType::Defeat_Target>;
using EventObjectiveTaskAttackPrimaryTarget = EventObjectiveTask<EventObjectiveTaskType::Attack_Target>;
using EventObjectiveTaskThrowPrimaryTargetAtSecondaryTarget =
    EventObjectiveTask<EventObjectiveTaskType::Throw_PrimaryTarget_At_SecondaryTarget>;
using EventObjectiveTaskExaminePrimaryTarget = EventObjectiveTask<EventObjectiveTaskType::Examine_PrimaryTarget>;
using EventObjectiveTaskTalkToPrimaryTarget = EventObjectiveTask<EventObjectiveTaskType::Talk_PrimaryTarget>;
using EventObjectiveTaskGivePrimaryTargetToSecondaryTarget =
    EventObjectiveTask<EventObjectiveTaskType::Give_PrimaryTarget_To_SecondaryTarget>;
using EventObjectiveTaskUsePrimaryTarget = EventObjectiveTask<EventObjectiveTaskType::Use_PrimaryTarget>;
DESCRIBE(EventObjectiveDefeatPrimaryTarget, BASE(EventObjectiveTaskBase))
DESCRIBE(EventObjectiveTaskAttackPrimaryTarget, BASE(EventObjectiveTaskBase))
DESCRIBE(EventObjectiveTaskThrowPrimaryTargetAtSecondaryTarget, BASE(EventObjectiveTaskBase))
DESCRIBE(EventObjectiveTaskExaminePrimaryTarget, BASE(EventObjectiveTaskBase))
DESCRIBE(EventObjectiveTaskTalkToPrimaryTarget, BASE(EventObjectiveTaskBase))
DESCRIBE(EventObjectiveTaskGivePrimaryTargetToSecondaryTarget, BASE(EventObjectiveTaskBase))
DESCRIBE(EventObjectiveTaskUsePrimaryTarget, BASE(EventObjectiveTaskBase))
DESCRIBE(EventObjectiveTaskBase, MEMBER(ActionCardType), MEMBER(ActionCardTypes), MEMBER(EventTargetsIndex),
    DERIVED(EventObjectiveDefeatPrimaryTarget), DERIVED(EventObjectiveTaskAttackPrimaryTarget),
    DERIVED(EventObjectiveTaskThrowPrimaryTargetAtSecondaryTarget), DERIVED(EventObjectiveTaskExaminePrimaryTarget),
    DERIVED(EventObjectiveTaskTalkToPrimaryTarget), DERIVED(EventObjectiveTaskGivePrimaryTargetToSecondaryTarget),
    DERIVED(EventObjectiveTaskUsePrimaryTarget))
DESCRIBE(EventObjective, MEMBER(EventObjectivesTasks))

DESCRIBE(NASPickACardEvent, MEMBER(EventId), MEMBER(ResourcePrefabPath), MEMBER(EventName), MEMBER(EventNarrative),
    MEMBER(ActionCardAvailability), MEMBER(TargetIds), MEMBER(EventObjective), MEMBER(EventObjectives_V2), MEMBER(TimeUsedInRuns),
    MEMBER(EventTriggers), MEMBER(PreIntroDialogs), MEMBER(IntroDialogs), MEMBER(IntroSequence), MEMBER(OutroSequence),
    MEMBER(PlayHeroFinisherPanels))
DESCRIBE(NASPickACardEventCollection, MEMBER(NASEvents))

Own<EventTriggerActionBase> EventTriggerActionBase::GetPrototype(TriggerActionId id) {
    if (id == TriggerActionId::SwitchHeroAndLoadDeck) return own<EventTriggerActionSwitchHeroAndLoadDeck>();
    return nullptr;
}

// ---- objectives

Own<EventObjectiveTaskBase_V2> EventObjectiveTaskBase_V2::GetPrototype(EventObjectiveTaskType_V2 type) {
    Own<EventObjectiveTaskBase_V2> task;
    if (type == EventObjectiveTaskType_V2::Defeat_Target) task = own<DefeatTargetObjectiveTask>();
    if (type == EventObjectiveTaskType_V2::Action_Aginst_Target) task = own<ActionAginstTargetObjectiveTask>();
    if (task) task->Initialize();
    return task;
}

std::string EventObjectiveTaskBase_V2::ToString() const {
    std::string error;
    return IsValidData(error) ? Description() : "** Error : " + error;
}

bool ActionAginstTargetObjectiveTask::IsValidData(std::string& error) const {
    return require(error, !TargetIndexes.empty() && TargetIndexes[0] != -1, "Primary Target index is invalid")
        && require(error, !HasSecondary() || TargetIndexes[1] != -1, "Secondary Target index is invalid");
}

std::string ActionAginstTargetObjectiveTask::Description() const {
    auto text = std::string(nameOf(ActionType)) + " Target " + std::to_string(TargetIndexes[0]) + " ";
    return HasSecondary() ? text + "to Target " + std::to_string(TargetIndexes[1]) : text;
}

std::string EventObjective_V2::ToString() const {
    if (EventObjectiveTasks.empty()) return "No Objective tasks available";
    std::string text;
    for (auto& task : EventObjectiveTasks) text += (text.empty() ? "" : " AND ") + task->ToString();
    return text;
}

// ---- the older format of objectives

namespace {

using enum ActionCardType;

// The rules for each type of task. If an error text is null, its check is skipped.
struct LegacyTaskRule {
    std::vector<ActionCardType> actions;
    const char *targetCountError, *firstTargetError, *secondTargetError, *actionError;
    bool allowsOneAction;                  // true: ActionCardTypes must contain exactly one action
    const char *firstTargetText, *secondTargetText;            // texts for ToString, each followed by the index of a target
};
const LegacyTaskRule& legacyTaskRule(EventObjectiveTaskType type) {
    static const LegacyTaskRule all[] = {                      // one rule for each EventObjectiveTaskType, in the same order
        {{Attack, Examine, Give, Talk, Throw, Use}, "Objective task require Target", "Target index is invalid", nullptr, nullptr, false,
            "Defeat Target ", nullptr},
        {{Attack}, "Require target", "Target range is invalid", nullptr, "Wrong action type", false, "Attack Target ", nullptr},
        {{Throw}, "Require 2 targets", "Target 0 index is invalid", "Target 1 index is invalid", "Wrong type of action", true,
            "Throw Target ", nullptr},
        {{Examine}, "Require target", "Target index is invalid", nullptr, "Wrong type of action", false, "Examine Target ", nullptr},
        {{Talk}, "Require target", "Target index is invalid", nullptr, "Wrong action", true, "Talk Target ", nullptr},
        {{Give}, "Require 2 targets", "Target 0 range is invalid", "Target 1 range is invalid", "Wrong action type", true, "Give Target ",
            " to Target "},
        {{Use}, "Require target", "Target index is invalid", nullptr, "Wrong type of action", true, "Use Target ", nullptr},
    };
    return all[std::size_t(type)];
}

}

bool EventObjectiveTaskBase::IsMultiTargetTask() const { return legacyTaskRule(GetObjectiveType()).secondTargetError; }

bool EventObjectiveTaskBase::IsValidData(std::string& error) const {
    auto& rule = legacyTaskRule(GetObjectiveType());
    auto isTarget = [&](int i) { return EventTargetsIndex[i] >= 0 && EventTargetsIndex[i] < NASPickACardEvent::MAX_TARGETS_IN_EVENT; };
    bool hasAction = !ActionCardTypes.empty() && ActionCardTypes[0] == rule.actions[0];
    error = EventTargetsIndex.size() != (rule.secondTargetError ? 2u : 1u) ? rule.targetCountError
        : !isTarget(0) ? rule.firstTargetError
        : rule.secondTargetError && !isTarget(1) ? rule.secondTargetError
        : rule.actionError && (!hasAction || (rule.allowsOneAction && ActionCardTypes.size() > 1)) ? rule.actionError : "";
    return error.empty();
}

std::string EventObjectiveTaskBase::ToString() const {
    auto& rule = legacyTaskRule(GetObjectiveType());
    auto target = [&](std::size_t i) { return i < EventTargetsIndex.size() ? std::to_string(EventTargetsIndex[i]) : "?"; };
    return rule.firstTargetText + target(0) + (rule.secondTargetText ? rule.secondTargetText + target(1) : "");
}

Own<EventObjectiveTaskBase> EventObjectiveTaskBase::GetPrototype(EventObjectiveTaskType type) {
    using enum EventObjectiveTaskType;
    Own<EventObjectiveTaskBase> task;
    switch (type) {
    case Defeat_Target: task = own<EventObjectiveDefeatPrimaryTarget>(); break;
    case Attack_Target: task = own<EventObjectiveTaskAttackPrimaryTarget>(); break;
    case Throw_PrimaryTarget_At_SecondaryTarget: task = own<EventObjectiveTaskThrowPrimaryTargetAtSecondaryTarget>(); break;
    case Examine_PrimaryTarget: task = own<EventObjectiveTaskExaminePrimaryTarget>(); break;
    case Talk_PrimaryTarget: task = own<EventObjectiveTaskTalkToPrimaryTarget>(); break;
    case Give_PrimaryTarget_To_SecondaryTarget: task = own<EventObjectiveTaskGivePrimaryTargetToSecondaryTarget>(); break;
    case Use_PrimaryTarget: task = own<EventObjectiveTaskUsePrimaryTarget>(); break;
    }
    if (!task) {
        logError("Un defined switch path !");
        return task;
    }
    for (auto action : legacyTaskRule(type).actions) task->ActionCardTypes.push_back(action);
    task->EventTargetsIndex = {0};
    if (task->IsMultiTargetTask()) task->EventTargetsIndex.push_back(1);
    return task;
}

bool EventObjective::IsValidData(std::string& error) const {
    error = EventObjectivesTasks.empty() ? "Missing event objectives Tasks" : "";
    for (auto& task : EventObjectivesTasks) if (!task->IsValidData(error)) return false;
    return error.empty();
}

// ---- the event

std::vector<std::string> NASPickACardEvent::GetAvailableActionIds() const {
    if (ActionCardAvailability.isNone())
        logWarning("Event " + EventId + " is missing available action data info. Please contact the Design Dpt. ");
    std::vector<std::string> ids;
    for (auto& [id, isAvailable] : ActionCardAvailability) if (isAvailable) ids.push_back(id);
    return ids;
}

bool NASPickACardEvent::IsValidData(std::string& error) const {
    error = ActionCardAvailability.empty() ? "Action card data reqire to fillin or refresh data by open and save. "
        : isBlank(ResourcePrefabPath) ? "Prefab path is missing."
        : TargetIds.empty() ? "Missing Target data."
        : EventObjectives_V2.empty() ? "Missing Objective data." : "";
    for (auto& objective : EventObjectives_V2) if (!error.empty() || !objective.IsValidData(error)) return false;
    return error.empty();
}

}
