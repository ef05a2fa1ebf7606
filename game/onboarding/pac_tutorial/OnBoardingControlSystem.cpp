#include "game/onboarding/pac_tutorial/OnBoardingControlSystem.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnBoardingManagerPAC.h"
#include "game/onboarding/pac_tutorial/VAROraCoreGameOnBoarding.h"
#include "game/world/player/VelmoPlayerController.h"

using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::PlayerController::VelmoPlayerController;

DESCRIBE(OnBoardingControlSystem, MEMBER(Ahead))

void OnBoardingControlSystem::Started() {
    auto runs = VARORARunManager::Get();
    bool isFirstRun = runs && runs->IsOnboardingRun && OnBoardingManagerPAC::Get() && !IsOnboardingDone(OnBoardingEventUniqueId::TraversalHeroControl);
    if (isFirstRun) start(StartOnBoarding());
    else object().destroy();
}

Routine OnBoardingControlSystem::StartOnBoarding() {
    co_await seconds(3);
    co_await Say("VARORA_Traversal", NarratorLocation::Left_Bottom);
    co_await Say("VARORA_MoveTowardEvent", NarratorLocation::Left_Bottom);
    auto hero = VelmoPlayerController::Get();
    hero->Active();
    ReportEvent("FTUE_controls");
    hero->Resume();
    PointAt(Ahead);
    auto isThere = [this, hero] { return !hero || hero->GetPosition().x > Ahead->transform.worldPosition().x - 1; };
    co_await until(isThere);
    PointAt(Ahead, false);
}
