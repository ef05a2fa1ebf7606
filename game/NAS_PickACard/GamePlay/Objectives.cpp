#include "game/NAS_PickACard/GamePlay/Objectives.h"
#include "engine/core/Log.h"

namespace Tarnwick::NASPickACard::GamePlay {

namespace {

using enum ObjectiveTaskState;

class RuntimeDefeatTargetObjectiveTask : public RuntimeEventObjectiveTask_V2 {
public:
    RuntimeDefeatTargetObjectiveTask(const DefeatTargetObjectiveTask& task, const ActiveEventDeck& deck)
        : mTarget(FindTarget(task.TargetIndex, deck)) {}
    void UpdateTaskProgress(const EventRoundResult& round) override { if (IsDefeated(mTarget, round)) TaskState = Success; }
    std::string ToDebugString() const override {
        return "Defeat Target " + std::to_string(mTarget.index) + "-(" + mTarget.cardId + "), \t Result = " + StateText();
    }
private:
    TaskTarget mTarget;
};

class RuntimeActionAginstTargetObjectiveTask : public RuntimeEventObjectiveTask_V2 {
public:
    RuntimeActionAginstTargetObjectiveTask(const ActionAginstTargetObjectiveTask& task, const ActiveEventDeck& deck)
        : mAction(task.ActionType) {
        for (int index : task.TargetIndexes)
            if (mTargets.empty() || task.CanSupportSecondaryTarget()) mTargets.push_back(FindTarget(index, deck));
    }
    void UpdateTaskProgress(const EventRoundResult& round) override {
        if (std::ranges::any_of(round.ActionPerformed, [&](auto& action) { return IsFulfilledBy(action); })) TaskState = Success;
        // The task can't succeed once one of its targets is defeated.
        else if (std::ranges::any_of(mTargets, [&](auto& target) { return IsDefeated(target, round); })) TaskState = Failed;
    }
    std::string ToDebugString() const override {
        auto name = [](const TaskTarget& target) { return "Target " + std::to_string(target.index) + "-(" + target.cardId + ")"; };
        std::string text = std::string(nameOf(mAction)) + " ";
        if (mTargets.size() == 1) return text + name(mTargets[0]) + ", \t Result = " + StateText();
        if (mTargets.size() == 2) return text + name(mTargets[0]) + " to " + name(mTargets[1]) + " \t Result = " + StateText();
        return "Error";
    }
private:
    bool IsFulfilledBy(const EventRoundResultAction& action) const {
        auto isTarget = [&](std::size_t i) {
            return i < action.TargetsInteracted.size() && action.TargetsInteracted[i]->UniqueRuntimeId == mTargets[i].runtimeId;
        };
        return !mTargets.empty() && action.ActionResult == ActionResult::Success && action.ActionPerformed->ActionCardType() == mAction
            && isTarget(0) && (mTargets.size() < 2 || isTarget(1));
    }
    ActionCardType mAction;
    std::vector<TaskTarget> mTargets;
};

}

std::unique_ptr<RuntimeEventObjectiveTask_V2> RuntimeEventObjectiveTask_V2::GetPrototype(
    const EventObjectiveTaskBase_V2& task, const ActiveEventDeck& deck) {
    if (auto* defeat = dynamic_cast<const DefeatTargetObjectiveTask*>(&task))
        return std::make_unique<RuntimeDefeatTargetObjectiveTask>(*defeat, deck);
    if (auto* action = dynamic_cast<const ActionAginstTargetObjectiveTask*>(&task))
        return std::make_unique<RuntimeActionAginstTargetObjectiveTask>(*action, deck);
    return nullptr;
}

RuntimeEventObjectiveTask_V2::TaskTarget RuntimeEventObjectiveTask_V2::FindTarget(int index, const ActiveEventDeck& deck) {
    if (auto target = deck.GetTargetByIndex(index)) return {target->UniqueRuntimeId, target->CardId(), index};
    logError("An objective of the event needs a target with the index " + std::to_string(index) + ", but there is none");
    return {"", "", index};
}

bool RuntimeEventObjectiveTask_V2::IsDefeated(const TaskTarget& taskTarget, const EventRoundResult& round) {
    auto* target = round.Targets.find(taskTarget.runtimeId);
    return target && (*target)->IsDefeted;
}

std::string RuntimeEventObjectiveTask_V2::StateText() const {
    const char* colour = TaskState == Failed ? "red" : TaskState == Success ? "green" : "yellow";
    return std::string("<color=") + colour + ">" + std::string(nameOf(TaskState)) + "</color>\n";
}

RuntimeEventObjective_V2::RuntimeEventObjective_V2(const EventObjective_V2& data, const ActiveEventDeck& deck) {
    for (auto& task : data.EventObjectiveTasks)
        if (auto runtimeTask = task ? RuntimeEventObjectiveTask_V2::GetPrototype(*task, deck) : nullptr)
            mRuntimeObjectiveTasks.push_back(std::move(runtimeTask));
}

void RuntimeEventObjective_V2::UpdateObjectiveState(const EventRoundResult& round) {
    for (auto& task : mRuntimeObjectiveTasks) if (task->TaskState == Waiting) task->UpdateTaskProgress(round);
    LastKnownState = GetObjectiveState();
}

ObjectiveState RuntimeEventObjective_V2::GetObjectiveState() const {
    auto isAny = [&](ObjectiveTaskState state) {
        return std::ranges::any_of(mRuntimeObjectiveTasks, [=](auto& task) { return task->TaskState == state; });
    };
    return isAny(Failed) ? ObjectiveState::Failed : isAny(Waiting) ? ObjectiveState::WaitingToResolve : ObjectiveState::Success;
}

std::string RuntimeEventObjective_V2::ToString() const {
    std::string text;
    for (auto& task : mRuntimeObjectiveTasks) text += task->ToDebugString();
    return text;
}

RuntimeEventObjectiveCollection::RuntimeEventObjectiveCollection(const List<EventObjective_V2>& data, const ActiveEventDeck& deck) {
    for (auto& objective : data) ObjectiveCollection.emplace_back(objective, deck);
}

void RuntimeEventObjectiveCollection::UpdateObjectiveStates(const EventRoundResult& round) {
    for (auto& objective : ObjectiveCollection) objective.UpdateObjectiveState(round);
}

EventObjectiveState RuntimeEventObjectiveCollection::GetLastKnownEventObjectiveState() const {
    auto isAny = [&](ObjectiveState state) {
        return std::ranges::any_of(ObjectiveCollection, [=](auto& o) { return o.LastKnownState == state; });
    };
    if (isAny(ObjectiveState::Success)) return EventObjectiveState::Success;
    return isAny(ObjectiveState::WaitingToResolve) ? EventObjectiveState::ResultWaiting : EventObjectiveState::Failed;
}

std::string RuntimeEventObjectiveCollection::ToDebugString() const {
    std::string text;
    for (std::size_t i = 0; i < ObjectiveCollection.size(); ++i)
        text += "Objective " + std::to_string(i) + "\n\n" + ObjectiveCollection[i].ToString() + "\n\n\n";
    return text;
}

}
