// What the map explains and asks: on the first visit, at the first mastermind, and now and then.
#include "engine/core/Log.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/frontend/hub/FrontEndPopups.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/frontend/map/FrontendMapProgress.h"
#include "game/kernel/GameSessionManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/services/parents/VelmoReviewManager.h"
#include "game/ui/UIPopupCollection.h"

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::NarratorLocation;
using Tarnwick::NASPickACard::GamePlay::Narrate;
using enum OnBoardingEventUniqueId;

static auto& Save() { return PickACardPlayerSaveDataManager::Get()->ActiveData; }

void FrontEndMapScreen::InitializeOnboarding() {
    HalcyreTower_->setActive(false);
    Save().HeroUnlockedStatus[QuenorHeroID::jorrun] = true;
    ReportEvent("FTUE_jorrun");
    ShowNewHero(QuenorHeroID::jorrun, {this, &FrontEndMapScreen::OnBoardingShowCharacter});
}

void FrontEndMapScreen::OnBoardingShowCharacter() {
    InitialiseHero();
    ProgressController_->InitialiseProgress(Save().StoryProgressionStep);
    RemoveIcons();
    Explain(HeroIcon_, "VARORA_Frontend_Character", Action(this, &FrontEndMapScreen::OnBoardingSwitchCharacter));
}

void FrontEndMapScreen::OnBoardingSwitchCharacter() {
    OnClickHerosButton(true);
    for (auto& button : CharacterButtons()) if (button->HeroID == QuenorHeroID::jorrun) Pointing_->Tap(&button->object());
    OnBoardingAction.clear();
    OnBoardingAction.add(this, &FrontEndMapScreen::OnBoardingOnBoardingShowProgress);
}

// Who speaks at the bottom would stand before it.
void FrontEndMapScreen::ShowHeroCorner(bool isShown) {
    for (auto part : {"HeroCorner", "LockHeroIcon"}) object().find(part)->setActive(isShown);
}

void FrontEndMapScreen::OnBoardingOnBoardingShowProgress() {
    OnBoardingAction.clear();                                  // it was for the first pick alone
    ShowHeroCorner(false);
    Explain(ProgressController_->object().find("Jobs"), "VARORA_Frontend_Progress",
        Action(this, &FrontEndMapScreen::OnBoardingSpawnRun), NarratorLocation::Left_Bottom);
}

void FrontEndMapScreen::OnBoardingSpawnRun() {
    Pointing_->Off();
    auto& runs = Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get()->CurrentRunList;
    if (!runs.empty()) {
        auto icon = CreateIcon(runs.front(), *MapPositions_.at(2), "FadeIn");
        icon->Initialise({this, &FrontEndMapScreen::OnClickRunButton}, runs.front());
        Pointing_->Tap(&icon->object());
    }
    heroIconController_->UnlockHero(QuenorHeroID::kestro);
    FinishOnboarding();
    auto end = [this] { ShowHeroCorner(true); };
    Narrate("VARORA_Frontend_SpawnRun", {.location = NarratorLocation::Left_Bottom, .onHide = end, .isAside = true});
}

void FrontEndMapScreen::FinishOnboarding() {
    MarkOnboardingDone(FrontendMap);
    PickACardPlayerSaveDataManager::Get()->Save();
}

void FrontEndMapScreen::OnBoardingFirstMasterMind(Object& sign) {
    if (IsOnboardingDone(FirstMastermindRun)) return;
    auto session = GameSessionManager::Get();
    int played = session ? int(session->GetTotalTime()) : 0;
    logInfo("Mastermind Spawn at:" + std::to_string(played));
    ReportEvent("FTUE_mastermind_spawn", {{"Total_Play_Time", std::int64_t(played)}});
    ReportEvent("Tutorial_Complete");
    ShowHeroCorner(false);
    auto goOn = [this, there = Ref<Object>(&sign)] {
        MarkOnboardingDone(FirstMastermindRun);
        OnBoardingHalcyreTower1(there);
    };
    Explain(&sign, "Onboarding_MasterMind_FTUE", Action(this, goOn), NarratorLocation::Left_Bottom);
}

// An arrow shows it, and the hand leads to the mastermind: the tower can wait until that one is won over.
void FrontEndMapScreen::OnBoardingHalcyreTower1(Ref<Object> mastermind) {
    HalcyreTower_->setActive(true);
    ShowHeroCorner(false);
    auto done = [this, mastermind] {
        ShowHeroCorner(true);
        MarkOnboardingDone(HalcyreTower1);
        Pointing_->Tap(mastermind);
    };
    Explain(HalcyreTower_, "Onboarding_HalcyreTower_CallToAction", Action(this, done), NarratorLocation::Left_Bottom);
}

// Not in the session in which the player first saw the map; once more in a later one, for those who closed it.
void FrontEndMapScreen::ShowRating() {
    auto view = LoadedFrontEnd();
    auto popup = view ? view->PopupLibrary().GetPopUp(GlobalPopUps::VARORARateme) : nullptr;
    if (!popup || !VelmoReviewManager::CanAsk() || GlobalData::Get()->FirstSession) return;
    if (!IsOnboardingDone(ShowRateMe)) {
        popup->Show();
        MarkOnboardingDone(ShowRateMe);
        GlobalData::Get()->FirstSession = true;
    } else if (!IsOnboardingDone(ShowRateMeTwice) && IsOnboardingDone(SkipRateMe)) {
        popup->Show();
        MarkOnboardingDone(ShowRateMeTwice);
    }
}

void FrontEndMapScreen::ShowAnnouncement() {
    auto view = LoadedFrontEnd();
    auto popup = view ? view->PopupLibrary().GetPopUp<FrontEndAnnouncementPopup>(GlobalPopUps::VARORAAnnouncement) : nullptr;
    if (!popup) return;
    popup->Show();
    ReportEvent("Announcement_Popup", {{"event_name", popup->CurrentEvent}});
}
