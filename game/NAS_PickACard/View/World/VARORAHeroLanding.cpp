#include "game/NAS_PickACard/View/World/VARORAHeroLanding.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NASPickACard::GamePlay {

using PlayerController::VelmoPlayerController;

DESCRIBE(VARORAHeroLanding)

void VARORAHeroLanding::Created() {
    if (auto animator = object().get<Animator>()) animator->OnStateEntered.add(this, &VARORAHeroLanding::StateEntered);
}

void VARORAHeroLanding::Started() {
    auto runs = VARORARunManager::Get();
    auto animator = object().get<Animator>();
    if (runs && animator) animator->setTrigger(TriggerPrefix + std::string(nameOf(runs->ActiveHeroId)));
}

void VARORAHeroLanding::RegisterTime(float length) {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    hero->Pause();
    stopRoutines();
    mIsLanding = true;
    start(WaitForLanding(length * 0.99f));
}

Routine VARORAHeroLanding::WaitForLanding(float length) {
    co_await endOfFrame();
    co_await seconds(length);
    co_await endOfFrame();
    ShowMastermindsCards();
}

// At the start of a mastermind run, shows the cards that the mastermind has added to the deck.
void VARORAHeroLanding::ShowMastermindsCards() {
    auto runs = VARORARunManager::Get();
    auto popups = manager<IRunPopups>();
    bool isRunning = runs->ActiveRun && GameContextManager::IsIn(GameContextId::PAC_Run);
    auto cards = isRunning ? runs->ActiveRunDeck.GetCardList(NASCardType::Narrative) : CardList();
    if (cards.empty() || !popups) return GiveControls();
    popups->ShowMastermindsCards(cards, runs->ActiveRun->mastermindId, {this, &VARORAHeroLanding::GiveControls});
}

void VARORAHeroLanding::GiveControls() {
    mIsLanding = false;
    EnableControls();
}

// In the tutorial, the hero stays paused until the tutorial has explained how to run.
void VARORAHeroLanding::EnableControls() {
    auto hero = VelmoPlayerController::Get();
    bool isExplained = !GameContextManager::IsIn(GameContextId::OnboardingPACEvent)
        || IsOnboardingDone(OnBoardingEventUniqueId::TraversalHeroControl);
    if (hero && isExplained) hero->Resume();
}

void VARORAHeroLanding::Disabled() {
    if (std::exchange(mIsLanding, false)) EnableControls();
    if (auto hero = VelmoPlayerController::Get()) hero->SwitchToMaincamera();
}

}
