// The states of an encounter, in the order in which they run. Each is a component on a descendant of the VARORAEventManager, which has the
// encounter's data. changeTo() enters the next state before it returns, and this can already end the encounter or start it again. So don't
// use event(), round() or the state's own variables after changeTo().
#pragma once
#include "game/NAS_PickACard/GamePlay/CardSelection.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"

namespace Tarnwick::NASPickACard::GamePlay {

template<VARORAManagerStates id> class EncounterState : public VARORAStateBase {
public:
    VARORAManagerStates GetStateId() const override { return id; }
protected:
    ActiveEventDataContainer& event() { return *StateHolder->Event(); }
    EventRoundDataContainer& round() { return *event().ActiveRoundData; }
    View::INASPickACardScreen& screen() { return StateHolder->UIScreen(); }
    void changeTo(VARORAManagerStates next) { StateHolder->ChangeState(next); }
    void SetUpCardHand();                      // fills the hand with the new cards, face down
};

// ---- entering an encounter

class VARORAInactiveState : public EncounterState<VARORAManagerStates::Inactive> {
    void OnEnterState() override {}
    DESCRIBED(VARORAInactiveState);
};

class VARORAEnteringEventIntroState : public EncounterState<VARORAManagerStates::EnteringEventIntro> {
    void OnEnterState() override;
    DESCRIBED(VARORAEnteringEventIntroState);
};

class VARORAEnteringEventState : public EncounterState<VARORAManagerStates::EnteringEvent> {
    void OnEnterState() override;
    void UpdateState() override;
    void BringUIComponents();
    void ShowEventIntroText();

    enum class SubState { InActive, PlayerAndCameraRePositioning, UiComponentAnimating } mCurrentSubState{};
    bool mIsThresholdMeterVisible = false, mIsHandVisible = false, mIsUserOnDefaultPos = false, mIsCameraOnDefaultPos = false,
         mIsHandOpen = false;
    DESCRIBED(VARORAEnteringEventState);
};

// ---- playing a round

class VARORAUpdatingEventState : public EncounterState<VARORAManagerStates::UpdateEvent> {
    void OnEnterState() override;
    void OnExitState() override;
    void OnUserSelectCard(View::OnSelectCardActionEventParm parm) { mReactionStrategy->OnSelectCard(parm.CardInfo); }
    void OnUserDeselectCard(View::OnSelectCardActionEventParm parm) { mReactionStrategy->OnDeselectCard(parm.CardInfo); }
    void OnuserPressPlayButton();
    void OnuserPressChainButton();

    std::optional<NASCardSelectDeselectStrategy> mReactionStrategy;
    DESCRIBED(VARORAUpdatingEventState);
};

class VARORAStartNewChainState : public EncounterState<VARORAManagerStates::StartNewChain> {
    void OnEnterState() override;
    void UpdateState() override { if (mIsFinishAnimated) changeTo(VARORAManagerStates::UpdateEvent); }
    void OnExitState() override;
    void SetUpUiWithNewUi();

    bool mIsFinishAnimated = false;
    DESCRIBED(VARORAStartNewChainState);
};

class VARORAActionResolveState : public EncounterState<VARORAManagerStates::ActionResolve> {
    void OnEnterState() override;
    void UpdateState() override;

    bool mFinishedHandOfCardsAnim = false, mFinishedThresholdBarAnim = false;
    DESCRIBED(VARORAActionResolveState);
};

class VARORARendeingTheaterState : public EncounterState<VARORAManagerStates::RenderingTheaterPanel> {
    void OnEnterState() override;
    void AddComingFriend(std::vector<EventRoundResultPanel>&);
    void TheaterManagerOnEndEvents();
    DESCRIBED(VARORARendeingTheaterState);
};

class VARORAHandleEventTriggerState : public EncounterState<VARORAManagerStates::HandleEventTriggers> {
    void OnEnterState() override;
    void HandleEventTriggerActions(RuntimeEventTrigger&);
    void ShowActiveHero();
    DESCRIBED(VARORAHandleEventTriggerState);
};

class VARORAFinishRoundState : public EncounterState<VARORAManagerStates::FinishRoundState> {
    void OnEnterState() override;
    // These functions show the cards that the round has unlocked, one type of card after the other.
    void UnlockNewWildCards();
    void UnlockNewMastermindCards();
    void UnlockNewHeroEffectCards();
    void ShowUnlocked(CardList, void (VARORAFinishRoundState::*next)());

    CardIds mHeroEffects;                      // ids of the effect cards that are still to be shown
    DESCRIBED(VARORAFinishRoundState);
};

class VARORADamageSummaryState : public EncounterState<VARORAManagerStates::DamageSummaryState> {
    void OnEnterState() override;
    void OnExitState() override;
    bool HeroDamaged();
    bool CheckForEnemyDamage();
    Routine StartDelayedStateExit();
    void SelectDestinationState();
    void UpdateInWorldTargets();

    float TimeToWait_ = 4;                     // seconds for which the damage is shown; the meter's animation is 2 seconds shorter
    DESCRIBED(VARORADamageSummaryState);
};

class VARORAStartNewRoundState : public EncounterState<VARORAManagerStates::StartNewRound> {
    void OnEnterState() override;
    void UpdateState() override;
    void StartFlipAnimation();

    bool mIsThresholdMeterVisible = false, mIsHandVisible = false;
    DESCRIBED(VARORAStartNewRoundState);
};

// ---- the end of an encounter

class VARORAEventSuccessState : public EncounterState<VARORAManagerStates::EventSuccess> {
    void OnEnterState() override;
    void OnFinishClose();
    DESCRIBED(VARORAEventSuccessState);
};

class VARORAEventSuccessOutroState : public EncounterState<VARORAManagerStates::SuccessOutroState> {
    void OnEnterState() override;
    DESCRIBED(VARORAEventSuccessOutroState);
};

class VARORAEventFailedState : public EncounterState<VARORAManagerStates::EventFailed> {
    void OnEnterState() override;
    void OnUserPressRetry();
    void BackToTheMap();
    DESCRIBED(VARORAEventFailedState);
};

class VARORAEventRestartState : public EncounterState<VARORAManagerStates::RestartEvent> {
    void OnEnterState() override { start(RestartSequence()); }
    Routine RestartSequence();
    DESCRIBED(VARORAEventRestartState);
};

class VARORAClearingUpState : public EncounterState<VARORAManagerStates::ClearingUp> {
    void OnEnterState() override;
    void OnExitState() override { StateHolder->ActiveEventData = nullptr; }
    DESCRIBED(VARORAClearingUpState);
};

}
