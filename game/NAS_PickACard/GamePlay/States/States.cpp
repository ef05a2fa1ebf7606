#include "game/NAS_PickACard/GamePlay/States/States.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/NAS_PickACard/Controller/PickACardRunTimeDataManager.h"
#include "game/NAS_PickACard/GamePlay/Advice.h"
#include "game/NAS_PickACard/GamePlay/HeroEffects.h"
#include "game/NAS_PickACard/GamePlay/PACSentenceBuilder.h"
#include "game/NAS_PickACard/GamePlay/VARORAAnalytics.h"
#include "game/NAS_PickACard/GamePlay/VARORACameraManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"

namespace Tarnwick::NASPickACard::GamePlay {

using enum VARORAManagerStates;
using Controller::PickACardRunTimeDataManager;

DESCRIBE(VARORAInactiveState)
DESCRIBE(VARORAEnteringEventIntroState)
DESCRIBE(VARORAEnteringEventState)
DESCRIBE(VARORAUpdatingEventState)
DESCRIBE(VARORAStartNewChainState)
DESCRIBE(VARORAActionResolveState)
DESCRIBE(VARORARendeingTheaterState)
DESCRIBE(VARORAHandleEventTriggerState)
DESCRIBE(VARORAFinishRoundState)
DESCRIBE(VARORADamageSummaryState, MEMBER(TimeToWait_))
DESCRIBE(VARORAStartNewRoundState)
DESCRIBE(VARORAEventSuccessState)
DESCRIBE(VARORAEventSuccessOutroState)
DESCRIBE(VARORAEventFailedState)
DESCRIBE(VARORAEventRestartState)
DESCRIBE(VARORAClearingUpState)

namespace {

// Calls `callback` with the component that implements I. Returns false if no scene has such a component: then the state mustn't wait for an
// answer.
template<class I, class F> bool withManager(F callback) {
    auto found = manager<I>();
    if (found) callback(*found);
    return bool(found);
}

}

template<VARORAManagerStates id> void EncounterState<id>::SetUpCardHand() {
    using enum NASCardType;
    auto& hand = screen().HandOfCards();
    hand.PopulateHand(round().ActiveChain().ActiveHand.GetListOfCards(), {AdverbMultiplier, WildMultiplierCard, HeroFinisher});
    hand.SetCardsTurned(false);
}

// ---- entering an encounter

void VARORAEnteringEventIntroState::OnEnterState() {
    PlayComic(event().EventDesignerData->IntroSequence, event().ActiveHeroDeckId(), {this, [this] { changeTo(EnteringEvent); }});
}

void VARORAEnteringEventState::OnEnterState() {
    mIsThresholdMeterVisible = mIsHandVisible = mIsHandOpen = mIsUserOnDefaultPos = mIsCameraOnDefaultPos = false;
    mCurrentSubState = SubState::PlayerAndCameraRePositioning;
    bool hasHero = withManager<IEncounterHero>([this](auto& hero) {
        hero.LockUserControl();
        hero.ShowHero(event().ActiveHeroId);
        hero.MoveToDefaultPos(StateHolder->StandPoint, {this, [this] { mIsUserOnDefaultPos = true; }});
    });
    if (!hasHero) mIsUserOnDefaultPos = true;
    bool hasCameras = withManager<VARORACameraManager>([this](auto& cameras) {
        cameras.TransitTraversalToNasCamera({this, [this] { mIsCameraOnDefaultPos = true; }});
    });
    if (!hasCameras) mIsCameraOnDefaultPos = true;

    screen().RestScreen();
    withManager<ITraversalView>([](auto& view) {
        view.HideRadar();
        view.ShowEncounterScreen();
    });
    SetUpCardHand();
    if (event().IsOnBoardingEvent)
        screen().HandOfCards().SetListOfCardsInteractableByType(false, {NASCardType::Action, NASCardType::Target});
    auto& meter = screen().ThresholdMeter();
    meter.SetHeroIconActive(event().ActiveHeroId);
    meter.SetHeroHealth(event().GetHeroHealthPercentage01());
    meter.SetObjectiveText(event().EventDesignerData->EventNarrative);
    ShowEventIntroText();
}

void VARORAEnteringEventState::UpdateState() {
    if (mCurrentSubState == SubState::PlayerAndCameraRePositioning && mIsCameraOnDefaultPos && mIsUserOnDefaultPos)
        return BringUIComponents();
    if (mCurrentSubState != SubState::UiComponentAnimating || !mIsHandVisible || !mIsThresholdMeterVisible || !mIsHandOpen) return;
    mCurrentSubState = SubState::InActive;
    changeTo(event().IsOnBoardingEvent ? OnBoardingIntro : UpdateEvent);
}

void VARORAEnteringEventState::BringUIComponents() {
    mCurrentSubState = SubState::UiComponentAnimating;
    auto& hand = screen().HandOfCards();
    hand.ShowAnimated({this, [this] { mIsHandVisible = true; }});
    screen().ThresholdMeter().ShowAnimated({this, [this] { mIsThresholdMeterVisible = true; }});
    screen().PlayButtonHandler().Show();
    screen().SentenceBuilder().SetPrimaryText(round().ActiveChain().GetSentenceBuilderText());
    mIsHandOpen = event().IsOnBoardingEvent;                   // this state doesn't wait for the cards if the tutorial turns them over
    if (mIsHandOpen) hand.SetCardsTurned(false);
    else hand.SetCardsTurnedAnimated(true, {this, [this] { mIsHandOpen = true; }});
}

void VARORAEnteringEventState::ShowEventIntroText() {
    using enum OnBoardingEventUniqueId;
    auto pulse = [state = Ref<VARORAEnteringEventState>(this)] {
        if (state && state->StateHolder->Event() && IsOnboardingDone(FrontendMap) && !IsOnboardingDone(FirstGeneralRun))
            state->screen().HandOfCards().IntroCardPulse("action_attack");
    };
    for (auto& dialog : event().EventDesignerData->IntroDialogs) Narrate(ReplaceHeroSpeaker(dialog), {.onHide = pulse});
}

// ---- playing a round

void VARORAUpdatingEventState::OnEnterState() {
    mReactionStrategy.emplace(*StateHolder);
    screen().HandOfCards().OnUserSelectCard().add(this, &VARORAUpdatingEventState::OnUserSelectCard);
    screen().HandOfCards().OnUserDeselectCard().add(this, &VARORAUpdatingEventState::OnUserDeselectCard);
    screen().PlayButtonHandler().OnUserPressPlayAction().add(this, &VARORAUpdatingEventState::OnuserPressPlayButton);
    screen().ChainCard().OnUserPressChainButton().add(this, &VARORAUpdatingEventState::OnuserPressChainButton);
}

void VARORAUpdatingEventState::OnExitState() {
    screen().HandOfCards().OnUserSelectCard().remove(this, &VARORAUpdatingEventState::OnUserSelectCard);
    screen().HandOfCards().OnUserDeselectCard().remove(this, &VARORAUpdatingEventState::OnUserDeselectCard);
    screen().PlayButtonHandler().OnUserPressPlayAction().remove(this, &VARORAUpdatingEventState::OnuserPressPlayButton);
    screen().ChainCard().OnUserPressChainButton().remove(this, &VARORAUpdatingEventState::OnuserPressChainButton);
}

void VARORAUpdatingEventState::OnuserPressPlayButton() {
    if (!round().IsPlayButtonInteractable()) return;
    screen().PlayButtonHandler().SetEnableArrow(false);
    auto sentence = round().ActiveChain().GetSentenceBuilderText();
    int adverbs = int(round().ActiveChain().SelectedAdverbCards.size());
    changeTo(ActionResolve);
    VARORAAnalytics::LogPlayCard(sentence, adverbs);
}

void VARORAUpdatingEventState::OnuserPressChainButton() {
    if (event().IsThenCardLocked || !round().IsThenCardInteractable()) return;
    screen().PlayButtonHandler().SetInteractable(false);
    changeTo(StartNewChain);
}

void VARORAStartNewChainState::OnEnterState() {
    mIsFinishAnimated = false;
    screen().SentenceBuilder().SetPrimaryText(round().ActiveChain().GetSentenceBuilderText());
    screen().SentenceBuilder().SetAdverbs(round().ActiveChain().GetAdverbText());
    round().StartNewActiveChain(event().ActiveEventDeck.GetNewEventHand());
    screen().HandOfCards().PrepareHandForChain({this, &VARORAStartNewChainState::SetUpUiWithNewUi});
}

void VARORAStartNewChainState::SetUpUiWithNewUi() {
    SetUpCardHand();
    screen().HandOfCards().ShowAnimated(
        {this, [this] {
             screen().HandOfCards().SetCardsTurnedAnimated(true, {this, [this] { mIsFinishAnimated = true; }});
         }});
}

void VARORAStartNewChainState::OnExitState() {
    screen().SentenceBuilder().SetPrimaryText(PACSentenceBuilder::PRIMARY_PRE_TEXT);
    screen().SentenceBuilder().SetActivePrimaryText(true);
}

void VARORAActionResolveState::OnEnterState() {
    round().ComputeRoundResult();
    auto& chain = round().ActiveChain();
    auto report = [](const char* id, const RuntimeCardBase& card) { ReportEvent(id, {{"Words_Used", card.CardName().str()}}); };
    report("Action_Used", *chain.SelectedAcionCard);
    for (auto& card : chain.SelectedAdverbCards) report("Power_Up_Used", *card);
    for (auto& card : chain.SelectedHeroFinishers) report("Hero_Finsher_Used", *card);
    for (auto& sentence : round().Chains) ReportSentence(*sentence);

    mFinishedHandOfCardsAnim = mFinishedThresholdBarAnim = false;
    screen().HandOfCards().HideAnimated({this, [this] { mFinishedHandOfCardsAnim = true; }});
    screen().ThresholdMeter().HideAnimated({this, [this] { mFinishedThresholdBarAnim = true; }});
    screen().ChainCard().Hide();
    screen().PlayButtonHandler().Hide();
    screen().ThresholdMeter().TurnOffHeroPowerEffect();
}

void VARORAActionResolveState::UpdateState() { if (mFinishedHandOfCardsAnim && mFinishedThresholdBarAnim) changeTo(RenderingTheaterPanel); }

// Plays the round's comic panels. If there are none, the next state follows immediately.
void VARORARendeingTheaterState::OnEnterState() {
    auto panels = round().RoundResult.GetPanels();
    AddComingFriend(panels);
    auto theater = manager<IComicTheater>();
    for (auto& panel : panels) logInfo(panel.ToString());
    if (panels.empty() || !theater
        || !theater->PlayRound(panels, event().ActiveHeroDeckId(), {this, &VARORARendeingTheaterState::TheaterManagerOnEndEvents}))
        changeTo(HandleEventTriggers);
}

// If a friend takes over after this round, the comic shows their arrival. Otherwise players wouldn't know whose cards they get next.
void VARORARendeingTheaterState::AddComingFriend(std::vector<EventRoundResultPanel>& panels) {
    if (panels.empty() || event().IsOnBoardingEvent) return;
    for (auto& [index, count] : round().RoundResult.GetEventTriggerIndexs()) {
        if (index >= int(event().AvailableEventTriggers.size())) continue;
        for (auto& action : event().AvailableEventTriggers[std::size_t(index)].DesignerData.TriggerActions) {
            auto* heroSwitch = dynamic_cast<const EventTriggerActionSwitchHeroAndLoadDeck*>(action.get());
            if (!heroSwitch || heroSwitch->HeroId == event().ActiveHeroId) continue;
            EventResultPanelTarget heroBefore{"Target_" + std::string(nameOf(event().ActiveHeroId)), TargetCardType::Friendly_NPC};
            EventRoundResultPanel arrival("Panel_TakesOver_" + std::string(nameOf(heroSwitch->HeroId)), {heroBefore}, heroSwitch->HeroId);
            arrival.PlaceId = panels.back().PlaceId;
            arrival.EventId = panels.back().EventId;           // gives the panel the same sky
            panels.push_back(std::move(arrival));
        }
    }
}

void VARORARendeingTheaterState::TheaterManagerOnEndEvents() {
    if (StateHolder->CurrentState() == RenderingTheaterPanel) return changeTo(HandleEventTriggers);
    logError("Ignoring Theater close event as NAS PAC state machine is not in RenderingTheaterPanel This can happen due to misused events. "
             "Contact Programmer");
}

void VARORAHandleEventTriggerState::OnEnterState() {
    auto& triggers = event().AvailableEventTriggers;
    for (auto& [index, count] : round().RoundResult.GetEventTriggerIndexs())
        if (index < int(triggers.size())) HandleEventTriggerActions(triggers[std::size_t(index)]);
    changeTo(FinishRoundState);
}

void VARORAHandleEventTriggerState::HandleEventTriggerActions(RuntimeEventTrigger& trigger) {
    for (auto& action : trigger.DesignerData.TriggerActions) {
        auto* heroSwitch = dynamic_cast<const EventTriggerActionSwitchHeroAndLoadDeck*>(action.get());
        if (!heroSwitch) continue;
        event().LoadSecondaryHeroDeck(heroSwitch->HeroId);     // FinishRoundState then gives the remaining health to the new hero
        ShowActiveHero();
    }
    ++trigger.HitCount;
}

void VARORAHandleEventTriggerState::ShowActiveHero() {
    auto id = event().ActiveHeroId;
    withManager<IEncounterHero>([&](auto& hero) { hero.ShowHero(id); });
    withManager<VARORACameraManager>([&](auto& cameras) { cameras.ChangeDefaultCameraTargetAtHero(id); });
    screen().ThresholdMeter().SetHeroIconActive(id);
}

void VARORAFinishRoundState::OnEnterState() {
    withManager<VARORACameraManager>([](auto& cameras) { cameras.EnableDefaultCamera(); });
    auto& result = round().RoundResult;
    event().ActiveHeroHealth() = result.GetEndOfRoundHeroHealth();
    result.UpdateNarativeCards();
    result.UpdatePrimaryTargetsStatus();
    result.UpdateTargetsAdjectives();
    event().EventObjectiveController.UpdateObjectiveStates(result);
    for (auto type : {NASCardType::WildMultiplierCard, NASCardType::Mastermind, NASCardType::Narrative})
        event().ActiveEventDeck.RemoveCardList(type, result.GetPlayedSingleUsedCardIds(type));
    mHeroEffects = result.GetHeroCardsToUnlock();
    UnlockNewWildCards();
}

void VARORAFinishRoundState::UnlockNewWildCards() {
    CardList cards;
    for (auto& id : round().RoundResult.GetWildCardsToUnlock())
        if (auto card = PickACardRunTimeDataManager::Get()->CreateRunTimeWildCardInstance(id)) cards.push_back(card);
    ShowUnlocked(cards, &VARORAFinishRoundState::UnlockNewMastermindCards);
}

void VARORAFinishRoundState::UnlockNewMastermindCards() {
    CardList cards;
    for (auto& id : round().RoundResult.GetMastermindCardsToUnlock())
        if (auto card = PickACardRunTimeDataManager::Get()->CreateRunTimeMastermindCardInstance(id)) cards.push_back(card);
    ShowUnlocked(cards, &VARORAFinishRoundState::UnlockNewHeroEffectCards);
}

// Shows cards that the round has unlocked, and adds them to the encounter's deck. Wild cards are also added to the run's deck, so the
// player keeps them for the whole run. The next encounter must deal the wild card that was unlocked last.
void VARORAFinishRoundState::ShowUnlocked(CardList cards, void (VARORAFinishRoundState::*next)()) {
    if (cards.empty()) return (this->*next)();
    auto addCards = [this, cards, next] {
        auto runs = VARORARunManager::Get();
        for (auto& card : cards) {
            event().ActiveEventDeck.AddNewlyUnlockedCard(card);
            if (card->CardType() != NASCardType::WildMultiplierCard) continue;
            runs->ActiveRunDeck.AddRuntimeCard(card->CardType(), card);
            runs->ActiveRunDeck.GuranteeWildcard = card;
        }
        (this->*next)();
    };
    if (auto popups = manager<IRunPopups>()) popups->ShowUnlockedCards(cards, {this, addCards});
    else addCards();
}

void VARORAFinishRoundState::UnlockNewHeroEffectCards() {
    while (!mHeroEffects.empty()) {
        auto id = mHeroEffects.front();
        mHeroEffects.erase(mHeroEffects.begin());
        if (auto card = PickACardRunTimeDataManager::Get()->CreateRunTimeActionAddonCardInstance(id))
            return HeroEffectStrategy::ProcessHeroEffectCardStrategy(
                card, event().ActiveEventDeck, {this, &VARORAFinishRoundState::UnlockNewHeroEffectCards});
    }
    changeTo(DamageSummaryState);
}

void VARORADamageSummaryState::OnEnterState() {
    logInfo("Entered Damaged State");
    auto& result = round().RoundResult;
    bool isHeroHurt = result.HeroRecievedDamage && HeroDamaged(), areTargetsHurt = result.HeroDealtDamage && CheckForEnemyDamage();
    if (!isHeroHurt && !areTargetsHurt) return SelectDestinationState();
    screen().HandOfCards().Hide();
    screen().ChainCard().Hide();
    screen().PlayButtonHandler().Hide();
    screen().ThresholdMeter().Show();
    start(StartDelayedStateExit());
}

bool VARORADamageSummaryState::HeroDamaged() {
    auto hero = manager<IEncounterHero>();
    if (!hero || !hero->EnableDamageEffect(true)) return false;
    screen().ThresholdMeter().SetHeroHealthAnimated(event().GetHeroHealthPercentage01(), TimeToWait_ - 2);
    PlayFX(GameSFX::SFX::SFX_UI_Damage);
    return true;
}

bool VARORADamageSummaryState::CheckForEnemyDamage() {
    bool isAny = false;
    auto& meter = screen().ThresholdMeter();
    auto& result = round().RoundResult;
    for (auto& [id, target] : result.Targets) {
        auto inWorld = StateHolder->Targets3DObjects.find(target->EventTargetIndex);
        if (!target->Damaged || !IsEnemy(target->TargetType) || inWorld == StateHolder->Targets3DObjects.end()) continue;
        if (!inWorld->second->EnableDamageEffect(true)) continue;
        isAny = true;
        meter.SetTargetIconActive(target->CardId(), target->CardName());
        meter.SetTargetAdjective(AdjectiveOf(*target, round().ActiveChain().SelectedAcionCard->ActionCardType(), false));
        float fullHealth = std::max(target->GetTargetAttributeValue(CardAttributeType::Health), 1.f);
        meter.SetTargetHealth(float(result.TargetsStartOfRoundHealth[id]) / fullHealth);
        meter.SetTargetHealthAnimated(target->GetCurrentHealthPercentage01(), TimeToWait_ - 2);
    }
    return isAny;
}

Routine VARORADamageSummaryState::StartDelayedStateExit() {
    co_await seconds(TimeToWait_);
    withManager<IEncounterHero>([](auto& hero) { hero.EnableDamageEffect(false); });
    for (auto& [index, target] : StateHolder->Targets3DObjects) target->EnableDamageEffect(false);
    SelectDestinationState();
}

// A hero without health has lost, even if an objective was completed.
void VARORADamageSummaryState::SelectDestinationState() {
    using enum EventObjectiveState;
    auto state = event().ActiveHeroHealth() == 0 ? Failed : event().EventObjectiveController.GetLastKnownEventObjectiveState();
    changeTo(state == Success ? EventSuccess : state == Failed ? EventFailed : StartNewRound);
}

// Updates the status effects first: targets in the street must look dazzled only if they are still dazzled in the next round.
void VARORADamageSummaryState::OnExitState() {
    round().RoundResult.ApplyOnEndOfRoundStausEffectsToTargets();
    UpdateInWorldTargets();
}

void VARORADamageSummaryState::UpdateInWorldTargets() {
    for (auto& [id, target] : round().RoundResult.Targets) {
        auto inWorld = StateHolder->Targets3DObjects.find(target->EventTargetIndex);
        if (inWorld == StateHolder->Targets3DObjects.end()) continue;
        if (target->IsDefeted) inWorld->second->SetTargetDefeted();
        inWorld->second->SetTargetDazzeled(target->IsDazzled());
    }
}

void VARORAStartNewRoundState::OnEnterState() {
    mIsThresholdMeterVisible = mIsHandVisible = false;
    event().StartNewRound();
    if (auto audio = GameAudio()) audio->SetEncounterRound(int(event().HistoricalRoundResults.size()) + 1);
    auto& meter = screen().ThresholdMeter();
    meter.SetHeroHealth(event().GetHeroHealthPercentage01());
    meter.ResetTarget();
    meter.ClearActionCard();
    SetUpCardHand();
    screen().SentenceBuilder().SetPrimaryText(PACSentenceBuilder::PRIMARY_PRE_TEXT);
    screen().SentenceBuilder().SetActivePrimaryText(true);
    screen().HandOfCards().ShowAnimated({this, &VARORAStartNewRoundState::StartFlipAnimation});
    meter.ShowAnimated({this, [this] { mIsThresholdMeterVisible = true; }});
    screen().PlayButtonHandler().Show();
}

void VARORAStartNewRoundState::StartFlipAnimation() {
    mIsHandVisible = event().IsOnBoardingEvent;
    if (!mIsHandVisible) screen().HandOfCards().SetCardsTurnedAnimated(true, {this, [this] { mIsHandVisible = true; }});
}

void VARORAStartNewRoundState::UpdateState() { if (mIsThresholdMeterVisible && mIsHandVisible) changeTo(UpdateEvent); }

// ---- the end of an encounter

void VARORAEventSuccessState::OnEnterState() {
    auto runs = VARORARunManager::Get();
    runs->ActiveEventSuccess = true;
    runs->TimesLost.erase(event().ActiveEventId().str());
    ReportSolvedEvent(round());
    auto chapter = "Chapter Complete (" + std::to_string(runs->EventsFinished + 1) + "/" + std::to_string(runs->NumberOfEvents()) + ")";
    runs->CountWin();
    // The camera moves back while the popup covers the street. Otherwise players would see the empty ground on which the cards were.
    withManager<VARORACameraManager>([](auto& cameras) { cameras.TransitFromNasCameraToTraversal(); });
    Action close{this, &VARORAEventSuccessState::OnFinishClose};
    if (auto popups = manager<IRunPopups>()) popups->ShowSuccess(event().EventDesignerData->EventNarrative, chapter, close);
    else close();
}

// Ignores a second call: a popup that fails while it opens counts as closed, but its button may still work.
void VARORAEventSuccessState::OnFinishClose() { if (StateHolder->CurrentState() == EventSuccess) changeTo(SuccessOutroState); }

void VARORAEventSuccessOutroState::OnEnterState() {
    PlayComic(event().EventDesignerData->OutroSequence, event().ActiveHeroDeckId(), {this, [this] { changeTo(ClearingUp); }});
}

void VARORAEventFailedState::OnEnterState() {
    auto runs = VARORARunManager::Get();
    runs->ActiveEventSuccess = false;
    ++runs->TimesLost[event().ActiveEventId().str()];
    screen().HandOfCards().Hide();
    screen().ThresholdMeter().Hide();
    ReportEvent("event_failed", {{"event_name", event().ActiveEventId().str()}});
    if (auto popups = manager<IRunPopups>())
        popups->ShowFail(AdviceTextKey(round().ActiveChain()), {this, &VARORAEventFailedState::OnUserPressRetry},
            {this, &VARORAEventFailedState::BackToTheMap});
    else BackToTheMap();
}

// Only the first answer counts: a popup that fails while it opens counts as answered, but its buttons may still work.
void VARORAEventFailedState::OnUserPressRetry() { if (StateHolder->CurrentState() == EventFailed) changeTo(RestartEvent); }

void VARORAEventFailedState::BackToTheMap() {
    if (StateHolder->CurrentState() != EventFailed) return;
    changeTo(ClearingUp);
    VARORARunManager::Get()->ReturnToFrontEnd();
}

Routine VARORAEventRestartState::RestartSequence() {
    withManager<IEncounterHero>([](auto& hero) { hero.ResetToEventEnterdPosAndRotation(); });
    withManager<VARORACameraManager>([](auto& cameras) { cameras.TransitFromNasCameraToTraversal(); });
    co_await endOfFrame();
    co_await seconds(0.1);
    screen().RestScreen();
    changeTo(Inactive);
    StateHolder->RestartEvent();
}

void VARORAClearingUpState::OnEnterState() {
    screen().RestScreen();
    StateHolder->StopActiveEvent();
    VARORARunManager::Get()->CheckRunFinished();
    withManager<IEncounterHero>([](auto& hero) {
        hero.UnlockUserControl();
        auto runs = VARORARunManager::Get();
        hero.ShowHero(runs->ActiveHeroId);
        // Pauses the hero, who would otherwise walk on behind the popup or the comic.
        if (runs->IsUpgradeOffered || !runs->FinishedIntroOutro) hero.Pause();
    });
    changeTo(Inactive);
}

}
