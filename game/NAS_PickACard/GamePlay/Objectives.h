// The objectives of an encounter. To win, the hero must complete all tasks of one objective. The encounter is lost when no objective can be
// completed.
#pragma once
#include "game/NAS_PickACard/GamePlay/RoundResult.h"
#include "game/NAS_PickACard/Model/Events.h"
#include "game/NAS_PickACard/ModelRuntime/ActiveDecks.h"

namespace Tarnwick::NASPickACard::GamePlay {

struct RuntimeEventTrigger {
    const VARORAEventTrigger& DesignerData;
    int HitCount = 0;                          // number of rounds in which the trigger was carried out
};

ENUM(ObjectiveTaskState, Waiting, Failed, Success)
ENUM(ObjectiveState, WaitingToResolve, Failed, Success)
ENUM(EventObjectiveState, ResultWaiting, Failed, Success)

// A task that has succeeded or failed doesn't change any more.
class RuntimeEventObjectiveTask_V2 {
public:
    virtual ~RuntimeEventObjectiveTask_V2() = default;
    virtual void UpdateTaskProgress(const EventRoundResult&) = 0;
    virtual std::string ToDebugString() const = 0;
    static std::unique_ptr<RuntimeEventObjectiveTask_V2> GetPrototype(const EventObjectiveTaskBase_V2&, const ActiveEventDeck&);

    ObjectiveTaskState TaskState{};

protected:
    struct TaskTarget { std::string runtimeId, cardId; int index; };
    static TaskTarget FindTarget(int targetIndex, const ActiveEventDeck&);
    static bool IsDefeated(const TaskTarget&, const EventRoundResult&);
    std::string StateText() const;
};

class RuntimeEventObjective_V2 {
public:
    RuntimeEventObjective_V2(const EventObjective_V2&, const ActiveEventDeck&);
    void UpdateObjectiveState(const EventRoundResult&);
    ObjectiveState GetObjectiveState() const;
    std::string ToString() const;

    ObjectiveState LastKnownState{};

private:
    std::vector<std::unique_ptr<RuntimeEventObjectiveTask_V2>> mRuntimeObjectiveTasks;
};

class RuntimeEventObjectiveCollection {
public:
    RuntimeEventObjectiveCollection(const List<EventObjective_V2>&, const ActiveEventDeck&);
    void UpdateObjectiveStates(const EventRoundResult&);
    EventObjectiveState GetLastKnownEventObjectiveState() const;
    std::string ToDebugString() const;

    std::vector<RuntimeEventObjective_V2> ObjectiveCollection;
};

}
