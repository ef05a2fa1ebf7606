// The part of FrontEndMapScreen that explains the map to new players, introduces the first mastermind (the villain behind a story) and the
// tower, and opens popups with announcements or a request to rate the game.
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
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/services/parents/VelmoReviewManager.h"
#include "game/ui/UIPopupCollection.h"

using Quenor_2_0::PlayerData::Controller::CardGameProgress;
using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::NarratorLocation;
using enum OnBoardingEventUniqueId;

void FrontEndMapScreen::InitializeOnboarding() {
    HalcyreTower_->setActive(false);
    CardGameProgress().HeroUnlockedStatus[QuenorHeroID::jorrun] = true;
    ReportEvent("FTUE_jorrun");
    ShowNewHero(QuenorHeroID::jorrun, {this, &FrontEndMapScreen::OnBoardingShowCharacter});
}

void FrontEndMapScreen::OnBoardingShowCharacter() {
    InitialiseHero();
    ProgressController_->InitialiseProgress(CardGameProgress().StoryProgressionStep);
    RemoveIcons();
    Explain(HeroIcon_, "VARORA_Frontend_Character", Action(this, &FrontEndMapScreen::OnBoardingSwitchCharacter));
}

void FrontEndMapScreen::OnBoardingSwitchCharacter() {
    OnClickHerosButton(true);
    for (auto& button : CharacterButtons()) if (button->HeroID == QuenorHeroID::jorrun) mHint = PointAt({.tap = &button->object()});
    OnBoardingAction.clear();
    OnBoardingAction.add(this, &FrontEndMapScreen::OnBoardingOnBoardingShowProgress);
}

// Shows or hides the corner with the heroes. It is hidden while the narrator stands at the bottom of the screen, because the narrator would
// cover it.
void FrontEndMapScreen::ShowHeroCorner(bool isShown) {
    for (auto part : {"HeroCorner", "LockHeroIcon"}) object().find(part)->setActive(isShown);
}

void FrontEndMapScreen::OnBoardingOnBoardingShowProgress() {
    OnBoardingAction.clear();                                  // this handler is only needed for the first choice of a hero
    ShowHeroCorner(false);
    Explain(ProgressController_->object().find("Jobs"), "VARORA_Frontend_Progress",
        Action(this, &FrontEndMapScreen::OnBoardingSpawnRun), NarratorLocation::Left_Bottom);
}

void FrontEndMapScreen::OnBoardingSpawnRun() {
    auto& runs = Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get()->CurrentRunList;
    Ref<Object> firstRun;
    if (!runs.empty()) {
        auto icon = CreateIcon(runs.front(), *MapPositions_.at(2), "FadeIn");
        icon->Initialise({this, &FrontEndMapScreen::OnClickRunButton}, runs.front());
        firstRun = &icon->object();
    }
    heroIconController_->UnlockHero(QuenorHeroID::kestro);
    auto end = [this, firstRun] {
        ShowHeroCorner(true);
        MarkOnboardingDone(FrontendMap);
        PickACardPlayerSaveDataManager::Get()->Save();
        mHint = PointAt({.tap = firstRun});
    };
    Explain(firstRun, "VARORA_Frontend_SpawnRun", Action(this, end), NarratorLocation::Left_Bottom);
}

void FrontEndMapScreen::OnBoardingFirstMasterMind(Object& sign) {
    if (IsOnboardingDone(FirstMastermindRun)) return;
    int played = int(GameSessionManager::Get()->GetTotalTime());
    logInfo("Mastermind Spawn at:" + std::to_string(played));
    ReportEvent("FTUE_mastermind_spawn", {{"Total_Play_Time", std::int64_t(played)}});
    ReportEvent("Tutorial_Complete");
    ShowHeroCorner(false);
    auto onEnd = [this, icon = Ref<Object>(&sign)] {
        MarkOnboardingDone(FirstMastermindRun);
        OnBoardingHalcyreTower1(icon);
    };
    Explain(&sign, "Onboarding_MasterMind_FTUE", Action(this, onEnd), NarratorLocation::Left_Bottom);
}

// Shows the tower with an arrow, and then the mastermind with the pointing hand, because the player should beat the mastermind before they
// visit the tower.
void FrontEndMapScreen::OnBoardingHalcyreTower1(Ref<Object> mastermind) {
    HalcyreTower_->setActive(true);
    ShowHeroCorner(false);
    auto done = [this, mastermind] {
        ShowHeroCorner(true);
        MarkOnboardingDone(HalcyreTower1);
        mHint = PointAt({.tap = mastermind});
    };
    Explain(HalcyreTower_, "Onboarding_HalcyreTower_CallToAction", Action(this, done), NarratorLocation::Left_Bottom);
}

// Asks for a rating, but not in the session in which the player saw the map for the first time. If the player closed the popup, it is shown
// once more in a later session.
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
