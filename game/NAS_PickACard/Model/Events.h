// An event is one encounter of a run. It has targets, the verbs that the hero can use, the objectives, triggers that change the encounter
// while it is played, and dialogs and comics.
#pragma once
#include "game/NAS_PickACard/Model/Dialogs.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::Model {

struct EventTarget {                       // a target's index is its position in TargetIds, starting with 0
    Text TargetId;
    bool IsReactionSetOverridden = false;
    Text OverridenReactionSetId;           // id in NASCustomReactionBundleCollection; replaces the target's own reactions
    bool IsTargetAdjectiveOverridden = false;
    Text OverridenAdjectiveId;             // id of the adjective that the target has for all verbs, instead of its own ones
    DESCRIBED(EventTarget);
};

// ---- triggers. Reactions refer to a trigger by its index in EventTriggers

struct EventTriggerActionBase {
    virtual ~EventTriggerActionBase() = default;
    virtual TriggerActionId GetEventTriggerActionType() const = 0;
    static Own<EventTriggerActionBase> GetPrototype(TriggerActionId);
    DESCRIBED(EventTriggerActionBase);
};
struct EventTriggerActionSwitchHeroAndLoadDeck : EventTriggerActionBase {
    QuenorHeroID HeroId{};
    Text DeckId;
    TriggerActionId GetEventTriggerActionType() const override { return TriggerActionId::SwitchHeroAndLoadDeck; }
    DESCRIBED(EventTriggerActionSwitchHeroAndLoadDeck);
};
struct VARORAEventTrigger {
    List<Own<EventTriggerActionBase>> TriggerActions = NONE;
    DESCRIBED(VARORAEventTrigger);
};

// ---- objectives

struct EventObjectiveTaskBase_V2 : IDataValidation {
    virtual EventObjectiveTaskType_V2 GetObjectiveType() const = 0;
    virtual void Initialize() = 0;         // sets the default values; the target isn't chosen yet
    std::string ToString() const;          // returns a description for developers, or an error text if the data is invalid
    static Own<EventObjectiveTaskBase_V2> GetPrototype(EventObjectiveTaskType_V2);
    DESCRIBED(EventObjectiveTaskBase_V2);
protected:
    static constexpr int DEFAULT_TARGET_INDEX = -1;
    virtual std::string Description() const = 0;
};
struct DefeatTargetObjectiveTask : EventObjectiveTaskBase_V2 {
    int TargetIndex = 0;                   // index of the task's target in the event; -1: not chosen yet
    EventObjectiveTaskType_V2 GetObjectiveType() const override { return EventObjectiveTaskType_V2::Defeat_Target; }
    void Initialize() override { TargetIndex = DEFAULT_TARGET_INDEX; }
    bool IsValidData(std::string& error) const override {
        return require(error, TargetIndex != DEFAULT_TARGET_INDEX, "Target index is invalid");
    }
    DESCRIBED(DefeatTargetObjectiveTask);
private:
    std::string Description() const override { return "Defeat Target " + std::to_string(TargetIndex); }
};
struct ActionAginstTargetObjectiveTask : EventObjectiveTaskBase_V2 {
    ActionCardType ActionType{};
    // Index of the primary target; for Throw and Give, there can also be the index of a secondary one.
    List<int> TargetIndexes = NONE;
    EventObjectiveTaskType_V2 GetObjectiveType() const override { return EventObjectiveTaskType_V2::Action_Aginst_Target; }
    void Initialize() override { ActionType = ActionCardType::Attack; TargetIndexes = {DEFAULT_TARGET_INDEX}; }
    bool CanSupportSecondaryTarget() const { return ActionType == ActionCardType::Throw || ActionType == ActionCardType::Give; }
    bool IsValidData(std::string& error) const override;
    DESCRIBED(ActionAginstTargetObjectiveTask);
private:
    // Only tasks with the verb Throw or Give can have a secondary target.
    bool HasSecondary() const { return CanSupportSecondaryTarget() && TargetIndexes.size() > 1; }
    std::string Description() const override;
};
struct EventObjective_V2 : IDataValidation {
    List<Own<EventObjectiveTaskBase_V2>> EventObjectiveTasks;              // the objective is completed when all these tasks have succeeded
    bool IsValidData(std::string& error) const override {
        return require(error, !EventObjectiveTasks.empty(), "Event Objective task are empty.");
    }
    std::string ToString() const;
    DESCRIBED(EventObjective_V2);
};

// An older format of objectives, which data files may still contain. The game ignores it.
struct EventObjectiveTaskBase : IDataValidation {
    Model::ActionCardType ActionCardType{};
    List<Model::ActionCardType> ActionCardTypes = NONE;
    List<int> EventTargetsIndex = NONE;

    virtual EventObjectiveTaskType GetObjectiveType() const = 0;
    bool IsMultiActionTask() const { return GetObjectiveType() == EventObjectiveTaskType::Defeat_Target; }
    bool IsMultiTargetTask() const;
    bool IsValidData(std::string& error) const override;
    std::string ToString() const;
    // Returns a task for the event's first target, or for the first two targets if this type of task needs two.
    static Own<EventObjectiveTaskBase> GetPrototype(EventObjectiveTaskType);
    DESCRIBED(EventObjectiveTaskBase);
};
template<EventObjectiveTaskType type> struct EventObjectiveTask : EventObjectiveTaskBase {
    EventObjectiveTaskType GetObjectiveType() const override { return type; }
};
struct EventObjective : IDataValidation {
    List<Own<EventObjectiveTaskBase>> EventObjectivesTasks = NONE;
    bool IsValidData(std::string& error) const override;
    DESCRIBED(EventObjective);
};

// ---- the event

struct NASPickACardEvent : IDataValidation {
    static constexpr int MAX_TARGETS_IN_EVENT = 3;

    Text EventId;
    Text ResourcePrefabPath;               // path of the encounter's template
    Text EventName;
    Text EventNarrative;                   // what the player is asked to do
    Map<std::string, bool> ActionCardAvailability = NONE;      // for each action card's id: true if hands can contain the card
    List<EventTarget> TargetIds;
    Model::EventObjective EventObjective;
    List<EventObjective_V2> EventObjectives_V2 = NONE;
    int TimeUsedInRuns = 0;
    List<VARORAEventTrigger> EventTriggers;
    // PreIntroDialogs are shown when the hero comes near the encounter, IntroDialogs when it starts.
    List<NarrativeDialogData> PreIntroDialogs = NONE, IntroDialogs = NONE;
    Text IntroSequence, OutroSequence;     // ids of comics; empty: none
    bool PlayHeroFinisherPanels = true;

    explicit NASPickACardEvent(Text id = {}) : EventId(std::move(id)) {}
    std::vector<std::string> GetAvailableActionIds() const;
    bool IsValidData(std::string& error) const override;
    DESCRIBED(NASPickACardEvent);
};

struct NASPickACardEventCollection {
    static constexpr auto FILE_NAME = "NASPickACardEventCollection";

    DesignedMap<NASPickACardEvent> NASEvents;

    Designed<NASPickACardEvent> GetEventById(const std::string& id) const { return lookUp(NASEvents, id); }
    void SortList() { sortById(NASEvents); }
    DESCRIBED(NASPickACardEventCollection);
};

}
