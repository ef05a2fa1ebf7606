#include "game/NAS_PickACard/View/World/VARORAHeroLanding.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/onboarding/OnBoardingManagerPAC.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NASPickACard::GamePlay {

using PlayerController::VelmoPlayerController;

DESCRIBE(VARORAHeroLanding)

void VARORAHeroLanding::Created() { if (auto animator = object().get<Animator>()) animator->OnStateEntered.add(this, &VARORAHeroLanding::StateEntered); }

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
    EnableControls();
    mIsLanding = false;
}

// The tutorial keeps the hero until it has told how to run.
void VARORAHeroLanding::EnableControls() {
    auto modes = GameContextManager::Get();
    bool isTutorial = modes && modes->CurrentContext() && modes->CurrentContextId() == GameContextId::OnboardingPACEvent;
    auto hero = VelmoPlayerController::Get();
    if (hero && (!isTutorial || IsOnboardingDone(OnBoardingEventUniqueId::TraversalHeroControl))) hero->Resume();
}

void VARORAHeroLanding::Disabled() {
    if (std::exchange(mIsLanding, false)) EnableControls();
    if (auto hero = VelmoPlayerController::Get()) hero->SwitchToMaincamera();
}

}
