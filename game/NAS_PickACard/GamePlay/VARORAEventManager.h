// Plays one encounter after the other. It holds what the running one is made of; seventeen states, components below it, drive it
// (States.h). Whoever stands at the edge of an encounter calls StartEvent.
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

// What the tutorial sees of an encounter.
struct IVARORAStateHolder {
    virtual ~IVARORAStateHolder() = default;
    virtual View::INASPickACardScreen& UIScreen() = 0;
    virtual ActiveEventDataContainer* Event() = 0;             // none between encounters
    virtual VARORAManagerStates CurrentState() const = 0;
    virtual void ChangeState(VARORAManagerStates) = 0;
};
struct IFirstEncounterTutorial {                               // beside the manager
    virtual ~IFirstEncounterTutorial() = default;
    virtual void SetUp(IVARORAStateHolder&) = 0;
};
struct ILaterEncounterTutorial {                               // there, too, and helps wherever the first one doesn't lead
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
    struct Place {                                             // where the encounter stands in the world
        Ref<Component> cameraShots;
        Ref<Object> standPoint;                                // the hero's
        std::vector<Ref<IEventTarget>> targets;
    };
    // Does nothing when the event isn't designed, or two of its targets claim one place. onEnterEvent starts it again.
    void StartEvent(const std::string& uniqueEventId, const Place&, std::function<void()> onEnterEvent);
    void StopActiveEvent();
    void RestartEvent() { if (auto again = mRestartAction) again(); }
    std::string GetCurrentEventObjectiveStatus() const {
        return ActiveEventData ? ActiveEventData->EventObjectiveController.ToDebugString() : "";
    }

    View::INASPickACardScreen& UIScreen() override { return *mScreen; }
    ActiveEventDataContainer* Event() override { return ActiveEventData.get(); }
    VARORAManagerStates CurrentState() const override { return FSM->CurrentStateId; }
    void ChangeState(VARORAManagerStates next) override { FSM->ChangeState(next); }

    std::unique_ptr<ActiveEventDataContainer> ActiveEventData;
    std::map<int, Ref<IEventTarget>> Targets3DObjects;         // by their number in the event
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
