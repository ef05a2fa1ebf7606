// Runs the encounters, one at a time, and owns the data of the current one. An encounter starts when the hero enters its zone, which calls
// StartEvent(). It is controlled by seventeen states, which are components on the descendants of this object. States.h declares them,
// except OnBoardingIntro, which belongs to the tutorial:
//
//   Inactive > EnteringEventIntro > EnteringEvent > UpdateEvent (cards are chosen) > ActionResolve > RenderingTheaterPanel
//   > HandleEventTriggers > FinishRoundState > DamageSummaryState > StartNewRound > UpdateEvent ...
//   or EventSuccess > SuccessOutroState > ClearingUp > Inactive, or EventFailed > RestartEvent, or ClearingUp
#pragma once
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/INASPickACardScreen.h"
#include "game/NAS_PickACard/GamePlay/RoundData.h"
#include "game/kernel/VelmoFiniteStateMatchine.h"
#include "game/kernel/VelmoSingleton.h"

namespace Tarnwick::NASPickACard::GamePlay {

ENUM(VARORAManagerStates, Inactive, EnteringEvent, UpdateEvent, RenderingTheaterPanel, ClearingUp, StartNewChain, ActionResolve,
    FinishRoundState, StartNewRound, EventFailed, EventSuccess, HandleEventTriggers, OnBoardingIntro, RestartEvent, EnteringEventIntro,
    SuccessOutroState, DamageSummaryState)

class VARORAEventManager;

// The interface through which the tutorial and the card selection use an encounter.
struct IVARORAStateHolder {
    virtual ~IVARORAStateHolder() = default;
    virtual View::INASPickACardScreen& UIScreen() = 0;
    virtual ActiveEventDataContainer* Event() = 0;             // returns null while no encounter is played
    virtual VARORAManagerStates CurrentState() const = 0;
    virtual void ChangeState(VARORAManagerStates) = 0;
};
// Two tutorials, which are components on the same object as the VARORAEventManager: the first one explains the first encounter, the second
// one helps in encounters where the first one isn't active.
struct IFirstEncounterTutorial {
    virtual ~IFirstEncounterTutorial() = default;
    virtual void SetUp(IVARORAStateHolder&) = 0;
};
struct ILaterEncounterTutorial {
    virtual ~ILaterEncounterTutorial() = default;
    virtual void SetUp(IVARORAStateHolder&) = 0;
};

class VARORAStateBase : public Component, public IVelmoState<VARORAManagerStates> {
public:
    void UpdateState() override {}
    void OnExitState() override {}
    Ref<VARORAEventManager> StateHolder;
};

class VARORAEventManager : public VelmoSingleton<VARORAEventManager>, public IVARORAStateHolder {
public:
    struct WorldObjects {
        Ref<Component> cameraShots;
        Ref<Object> standPoint;                                // where the hero stands during the encounter
        std::vector<Ref<IEventTarget>> targets;
    };
    // Starts an encounter. Logs an error and doesn't start it if the event isn't in the tables, if two targets have the same index, or if
    // the hero has no deck. `onEnterEvent` is called to restart the encounter.
    void StartEvent(const std::string& uniqueEventId, const WorldObjects&, std::function<void()> onEnterEvent);
    void StopActiveEvent();                                    // returns the screen and the camera to the street
    void RestartEvent() { if (auto restart = mRestartAction) restart(); }
    std::string GetCurrentEventObjectiveStatus() const {
        return ActiveEventData ? ActiveEventData->EventObjectiveController.ToDebugString() : "";
    }

    View::INASPickACardScreen& UIScreen() override { return *mScreen; }
    ActiveEventDataContainer* Event() override { return ActiveEventData.get(); }
    VARORAManagerStates CurrentState() const override { return FSM->CurrentStateId; }
    void ChangeState(VARORAManagerStates next) override { FSM->ChangeState(next); }

    std::unique_ptr<ActiveEventDataContainer> ActiveEventData;
    std::map<int, Ref<IEventTarget>> Targets3DObjects;         // the keys are target indexes
    Ref<Object> StandPoint;

private:
    void Started() override;
    void Step(float) override { FSM->Update(); }
    static std::vector<InPlay<RunTimeCardNASTarget>> CreateRuntimeNasTargets(const List<EventTarget>&);
    static EventHeroes GetHeroDataSet(const List<VARORAEventTrigger>&);
    void ReportStart();

    Ref<Object> StatesRoot_;
    std::optional<VelmoFiniteStateMatchine<VARORAManagerStates>> FSM;
    Ref<View::INASPickACardScreen> mScreen;
    std::function<void()> mRestartAction;
    DESCRIBED(VARORAEventManager);
};

}
