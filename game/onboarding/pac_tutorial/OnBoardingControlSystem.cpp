#include "game/onboarding/pac_tutorial/OnBoardingControlSystem.h"
#include "engine/core/Describe.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnBoardingManagerPAC.h"
#include "game/onboarding/pac_tutorial/VAROraCoreGameOnBoarding.h"
#include "game/ui/UIPopupBase.h"
#include "game/world/player/VelmoPlayerController.h"

using namespace Tarnwick::NASPickACard::GamePlay;
using Tarnwick::PlayerController::VelmoPlayerController;

DESCRIBE(OnBoardingControlSystem, MEMBER(Ahead))

void OnBoardingControlSystem::Started() {
    auto runs = VARORARunManager::Get();
    mIsLearning = runs && runs->IsOnboardingRun && OnBoardingManagerPAC::Get()
        && !IsOnboardingDone(OnBoardingEventUniqueId::TraversalHeroControl);
    if (mIsLearning) start(StartOnBoarding());
}

// Small steps lead nowhere: they count as standing.
void OnBoardingControlSystem::Step(float seconds) {
    constexpr float patience = 6, ahead = 4, about = 2.5f;     // metres, the last two
    auto hero = VelmoPlayerController::Get();
    auto encounters = VARORAEventManager::Get();
    auto comics = TheaterSession::Get();
    if (mIsLearning || !hero || !encounters) return;
    bool isFree = encounters->CurrentState() == VARORAManagerStates::Inactive && UIPopupBase::ActivePopups().empty()
        && !(comics && comics->IsPlaying());
    auto place = hero->GetPosition();
    bool isResting = isFree && (place - mPlace).length() < about;
    if (!isResting) mPlace = place;
    mRest = isResting ? mRest + seconds : 0;
    if (mIsPointing == (mRest > patience)) return;
    mIsPointing = !mIsPointing;
    Ahead->transform.setWorldPosition(place + Vector3(ahead, 0.2f, -0.5f));
    ShowWay(mIsPointing);
}

// A finger that stays: after a tap the hero stands again.
void OnBoardingControlSystem::ShowWay(bool isOn) const {
    if (auto pointing = manager<Pointing>(); pointing && isOn) pointing->Hold(Ahead);
    else PointAt(Ahead, false);
}

Routine OnBoardingControlSystem::StartOnBoarding() {
    co_await seconds(3);
    co_await Say("VARORA_Traversal", NarratorLocation::Left_Bottom);
    auto hero = VelmoPlayerController::Get();
    hero->Active();
    ReportEvent("FTUE_controls");
    hero->Resume();
    Request("VARORA_MoveTowardEvent");         // above the street, which is to be touched
    ShowWay(true);
    auto isThere = [this, hero] { return !hero || hero->GetPosition().x > Ahead->transform.worldPosition().x - 1; };
    co_await until(isThere);
    Hush();
    ShowWay(false);
    mIsLearning = false;
}
