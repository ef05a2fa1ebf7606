// In the first card run: explains how to move the hero, and then lets the player do it. In all other runs, this object is destroyed.
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/onboarding/pac_tutorial/DirectionHint.h"
#include "game/onboarding/pac_tutorial/VAROraCoreGameOnBoarding.h"
#include "game/world/player/VelmoPlayerController.h"

using namespace Tarnwick::NASPickACard::GamePlay;

class OnBoardingControlSystem : public Component {
    void Started() override {
        auto runs = VARORARunManager::Get();
        bool isNew = runs && runs->IsOnboardingRun && !IsOnboardingDone(OnBoardingEventUniqueId::TraversalHeroControl);
        if (!isNew) return object().destroy();
        start(StartOnBoarding());
    }

    Routine StartOnBoarding() {
        co_await seconds(3);
        co_await Say("VARORA_Traversal", NarratorLocation::Left_Bottom);
        co_await Say("VARORA_MoveTowardEvent", NarratorLocation::Left_Bottom);
        auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
        hero->Active();
        ReportEvent("FTUE_controls");
        hero->Resume();
        if (auto hint = manager<DirectionHint>()) hint->ShowNow();
    }
    DESCRIBED(OnBoardingControlSystem);
};

DESCRIBE(OnBoardingControlSystem)
