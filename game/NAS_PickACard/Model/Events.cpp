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

bool DefeatTargetObjectiveTask::IsValidData(std::string& error) const {
    error = TargetIndex == -1 ? "Target index is invalid" : "";
    return error.empty();
}

bool ActionAginstTargetObjectiveTask::IsValidData(std::string& error) const {
    bool hasSecondary = CanSupportSecondaryTarget() && TargetIndexes.size() > 1;
    error = TargetIndexes.empty() || TargetIndexes[0] == -1 ? "Primary Target index is invalid"
        : hasSecondary && TargetIndexes[1] == -1 ? "Secondary Target index is invalid" : "";
    return error.empty();
}

bool EventObjective_V2::IsValidData(std::string& error) const {
    error = EventObjectiveTasks.empty() ? "Event Objective task are empty." : "";
    return error.empty();
}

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
