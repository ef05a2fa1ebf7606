// The part of FrontEndMapScreen that handles the map and its runs. The heroes are in FrontEndMapHeroes.cpp, the explanations for players in
// FrontEndMapGuidance.cpp.
#include "game/frontend/map/FrontEndMapScreen.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/World.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Label.h"
#include "engine/screen/ScrollList.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/audio/GameSFX.h"
#include "game/frontend/hub/OpenOtherModes.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontEndMissionHubScreen.h"
#include "game/frontend/map/FrontMapMainButton.h"
#include "game/frontend/map/FrontendMapProgress.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupBase.h"

DESCRIBE(FrontEndMapScreen, BASE(HubScreen), MEMBER(MapPositions_), MEMBER(MapIconsRoot_), MEMBER(HeroName_), MEMBER(HeroIcon_),
    MEMBER(heroIconController_), MEMBER(ProgressController_), MEMBER(CharacterSelection_), MEMBER(Curtain_), MEMBER(HeroScroll_),
    MEMBER(HeroDeckButton_), MEMBER(DictionaryButton_), MEMBER(CollectablesButton_), MEMBER(HalcyreTower_), MEMBER(StoriesButton_),
    OPERATION_WITH(OnClickHerosButton, bool), OPERATION(Back), OPERATION(OnClickUnlockCurrentHero), OPERATION(OnClickLockedHero),
    OPERATION(OnClickCardsButton), OPERATION(OnClickDictonaryButton), OPERATION(OnClickAcheivementsButton),
    OPERATION(OnClickMissionHubButton), OPERATION_WITH(OnClickSidebarButton, EnumName), OPERATION(OnClickNewsButton),
    OPERATION(OnClickParentsCornerButton), OPERATION(OnClickLeaveButton))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::VARORARunManager;
using Tarnwick::NASPickACard::Model::RunType;
using enum OnBoardingEventUniqueId;

void FrontEndMapScreen::Started() {
    auto loading = LoadingScreen::Get();
    if (!loading || !loading->IsLoading()) return Initialise();
    loading->OnLoadComplete.add(this, &FrontEndMapScreen::InitialiseAfterLoading);
}

void FrontEndMapScreen::InitialiseAfterLoading() {
    if (auto loading = LoadingScreen::Get()) loading->OnLoadComplete.remove(this, &FrontEndMapScreen::InitialiseAfterLoading);
    Initialise();
}

void FrontEndMapScreen::Initialise() {
    auto global = GlobalData::Get();
    if (!std::exchange(global->CheckFirstSession, true)) {
        global->FirstSession = !IsOnboardingDone(FirstSession);
        if (global->FirstSession) MarkOnboardingDone(FirstSession);
    }
    if (IsOnboardingDone(FrontendMap)) {
        heroIconController_->UnlockKestro();
        InitialiseHero();
        ProgressController_->InitialiseProgress(PickACardPlayerSaveDataManager::Get()->ActiveData.StoryProgressionStep);
        VARORARunManager::Get()->OfferOwedUpgrade();
        start(ShowMapAfterPopups());
    } else {
        InitializeOnboarding();
    }
    CheckMainScreenButtonsState();
    mIsInitialised = true;
    PickACardPlayerSaveDataManager::Get()->Save();
}

// Waits while a popup is open, such as the upgrade of a card or a hero who has just joined, because the popup would cover the map.
Routine FrontEndMapScreen::ShowMapAfterPopups() {
    RunIconRespawn = true;                     // if the player leaves this page before the popup closes, Show() sets up the map later
    auto isFree = [] { return UIPopupBase::ActivePopups().empty(); };
    if (!isFree()) co_await until(isFree);
    RecruitForStories();
    if (!isFree()) co_await until(isFree);
    InitialiseMap(true);
}

void FrontEndMapScreen::Show() {
    HubScreen::Show();
    UpdateStoriesButton();
    if (std::exchange(RunIconReset, false))
        for (auto& icon : MapIconsRoot_->findAllBelow<Animator>(Find::All)) icon->setTrigger("FadeIn");
    if (!mIsInitialised) return;
    if (RunIconRespawn) return InitialiseMap(false);
    if (!mHintDelay) mHintDelay = start(PointAtNextStep());
}

// While a story is unfinished, the button that leads to the stories shows the hero of that story.
void FrontEndMapScreen::UpdateStoriesButton() {
    auto face = StoriesButton_->find("UnfinishedStoryHero");
    auto nextPart = SuggestedPart();
    if (nextPart) ShowHeroIcon(face, ToEnum<QuenorHeroID>(nextPart->hero));
    face->setActive(bool(nextPart));
    StoriesButton_->find("Icon")->setActive(!nextPart);
}

void FrontEndMapScreen::Hide() {
    HubScreen::Hide();
    RunIconReset = true;
}

// Lets the pointing hand show a hero who can join. If there is none, waits for a while, and then shows the next step.
Routine FrontEndMapScreen::PointAtNextStep() {
    auto isFree = [this] { return UIPopupBase::ActivePopups().empty() && !Curtain_->isSwitchedOn(); };
    co_await seconds(1);
    co_await until(isFree);                    // waits while a popup or the hero bar covers the map
    if (auto hero = heroIconController_->JoinButton()) {
        mHint = PointAt({.tap = hero});
        co_return;
    }
    co_await seconds(4);
    bool isShown = mHint && (mHint->tap || mHint->look);
    if (!isShown && !Curtain_->isSwitchedOn()) mHint = PointAt({.tap = NextStep()});
}

// True if the pointing hand should lead to a run of the heroes' tower: once after each mastermind (the villain behind a story), when the
// player has won an ordinary run again. So the tower's runs are spread over many days. Two heroes only join after such runs.
static bool isTowerDue() {
    auto lastRun = GlobalData::Get()->ActiveRun;               // null if the player hasn't started a run since the start of the game
    bool wasInTower = lastRun && lastRun->GetRunType() == RunType::Story;
    return IsOnboardingDone(HalcyreTower2) && PickACardPlayerSaveDataManager::Get()->ActiveData.StoryProgressionStep == 1 && !wasInTower;
}

// Returns the first of these that applies:
// - the button to the stories, if there is a story to continue. If the player knows the tower, also returns this button until the first
//   story was started, and after each mastermind, but not if the player has just chosen a story of the tower.
// - a run against a mastermind
// - the tower, if the player was told about it, but hasn't visited it yet
// - if a run of the tower is due, or a story was just chosen there: the run of this story, or else the tower, if it has new stories
// - an ordinary run (RunType::General)
// Never returns an emergency run, because its icon has a countdown.
Ref<Object> FrontEndMapScreen::NextStep() const {
    auto tower = mViewBaseContainer->GetScreen(FrontEndUIViewScreens::PACMissionHubScreen).as<FrontEndMissionHubScreen>();
    bool isNewChapter = GameContextManager::Get()->ComesFrom(GameContextId::PAC_Run)
        && PickACardPlayerSaveDataManager::Get()->ActiveData.StoryProgressionStep == 0;
    bool wantsStory = IsOnboardingDone(HalcyreTower2) && (isNewChapter || !WasAnyStoryBegun()) && !tower->WasStoryJustChosen();
    if (SuggestedPart() || wantsStory) return StoriesButton_;
    if (auto mastermind = FindRun(RunType::Mastermind)) return mastermind;
    if (IsOnboardingDone(HalcyreTower1) && !IsOnboardingDone(HalcyreTower2)) return HalcyreTower_;
    auto towerRun = FindRun(RunType::Story), run = FindRun(RunType::General);
    if (!run || (towerRun && (isTowerDue() || tower->WasStoryJustChosen()))) return towerRun;
    return !towerRun && isTowerDue() && tower->HasNewStory() ? HalcyreTower_ : run;
}

Ref<Object> FrontEndMapScreen::FindRun(RunType type) const {
    for (auto& icon : MapIconsRoot_->findAllBelow<FrontEndMapScreenButton>(Find::All))
        if (icon->OwnRun && icon->OwnRun->GetRunType() == type && !icon->object().isDoomed()) return &icon->object();
    return nullptr;
}

void FrontEndMapScreen::ShowStoryRun() { mHint = PointAt({.tap = FindRun(RunType::Story)}); }

// ---- the runs on the map

void FrontEndMapScreen::InitialiseMap(bool firstTimeInitialiseMap) {
    ShowRating();
    RunIconRespawn = false;
    auto runs = VARORARunManager::Get();
    RemoveIcons();
    if (auto finished = std::exchange(runs->mCurrentFinishedRun, nullptr)) {
        RunIconRespawn = true;
        start(ShowCompletedRun(finished));
    } else {
        heroIconController_->InitialiseHeroIcon();
        host().chance.shuffle(MapPositions_);
        for (auto& place : MapPositions_)
            if (std::find(mSpawnPosition.begin(), mSpawnPosition.end(), place) == mSpawnPosition.end()) mSpawnPosition.push_back(place);
        for (auto& run : runs->CurrentRunList) SpawnRunIcon(run);
        if (!mHintDelay) mHintDelay = start(PointAtNextStep());
    }
    if (!firstTimeInitialiseMap) return;
    HalcyreTower_->setActive(IsOnboardingDone(ThirdGeneralRun));
    if (!IsOnboardingDone(FirstMastermindRun)) return;
    if (!IsOnboardingDone(HalcyreTower1)) OnBoardingHalcyreTower1({});
    if (!IsOnboardingDone(FirstAnnouncement) && PickACardPlayerSaveDataManager::Get()->ActiveStoryData.CompletedStoryRun.empty()) {
        ShowAnnouncement();
        MarkOnboardingDone(FirstAnnouncement);
    }
}

void FrontEndMapScreen::RemoveIcons() { ClearChildObjects(*MapIconsRoot_); }

// Takes the first free place for an icon in this region of the map. If the region is full, takes a place in another region, so that no run
// is missing on the map.
Ref<Object> FrontEndMapScreen::TakePosition(QuenorUniverseRegion region) {
    if (mSpawnPosition.empty()) return nullptr;
    auto isInRegion = [&](const Ref<Object>& place) { return place->get<FrontEndMapIconposition>()->Position == region; };
    auto found = std::find_if(mSpawnPosition.begin(), mSpawnPosition.end(), isInRegion);
    if (found == mSpawnPosition.end()) found = mSpawnPosition.begin();
    auto place = *found;
    mSpawnPosition.erase(found);
    return place;
}

Ref<FrontEndMapScreenButton> FrontEndMapScreen::CreateIcon(const MapRun& run, const Object& place, const char* trigger) {
    auto icon = instantiate(FrontEndMapDataManager::GetRunIconTemplate(run->RunUniqueId), MapIconsRoot_);
    icon->transform.setWorldPosition(place.transform.worldPosition());
    if (auto animator = icon->findBelow<Animator>(Find::All)) animator->setTrigger(trigger);
    auto pin = icon->get<FrontEndMapScreenButton>();
    ShowPicture(pin->EventIcon(), FrontEndMapDataManager::GetRunFace(*run));
    return pin;
}

void FrontEndMapScreen::SpawnRunIcon(const MapRun& run) {
    auto place = TakePosition(run->Region);
    if (!place) return;
    PlayFX(GameSFX::SFX::SFX_UI_Event_Spin_In);
    SetMapIcon(*CreateIcon(run, *place, "FadeIn"), run);
}

void FrontEndMapScreen::SetMapIcon(FrontEndMapScreenButton& icon, const MapRun& run) {
    auto runs = VARORARunManager::Get();
    icon.Initialise({this, &FrontEndMapScreen::OnClickRunButton}, run);
    if (run->GetRunType() == RunType::Mastermind && std::exchange(runs->hasNewMastermindRun, false)) {
        icon.ShowNewLabel();
        OnBoardingFirstMasterMind(icon.object());
    }
    if (run->GetRunType() != RunType::Emergency) return;
    if (std::exchange(runs->hasNewEmergencyRun, false)) icon.ShowNewLabel();
    icon.SetTimeCount(runs->EmergencyRunTimeCount);
}

Routine FrontEndMapScreen::ShowCompletedRun(MapRun run) {
    co_await endOfFrame();
    CreateIcon(run, *MapPositions_.front(), "FadeOut");
    co_await seconds(3);
    InitialiseMap(false);
}

void FrontEndMapScreen::OnClickRunButton(MapRun run) {
    mSelectedRun = run;
    if (CheckEligableHeroes(run)) return OnClickStartButton();
    OnClickHerosButton(true);
    auto& eligible = run->EligableHeroes;
    for (auto& button : CharacterButtons())
        if (std::find(eligible.begin(), eligible.end(), button->HeroID) == eligible.end())
            button->Initialise(true, {this, &FrontEndMapScreen::OnSelectCharacter});
}

bool FrontEndMapScreen::CheckEligableHeroes(const MapRun& run) const {
    auto& eligible = run->EligableHeroes;
    return eligible.empty() || std::find(eligible.begin(), eligible.end(), mSelectedHero) != eligible.end();
}

void FrontEndMapScreen::OnClickStartButton() {
    auto modes = GameContextManager::Get();
    auto global = GlobalData::Get();
    if (modes->IsMiddleOfContextChange()) return;
    // The run starts a moment after the touch. If the player has pressed a button that asks something meanwhile, the question counts.
    auto isOpen = [](GlobalPopUps id) { auto popup = FindPopup(id); return popup && popup->IsVisible(); };
    if (isOpen(GlobalPopUps::GenericTwoButtonConfirmationPopup) || isOpen(GlobalPopUps::AgeVerificationPopup)) return;
    VARORARunManager::Get()->SetUpRun(
        mSelectedRun->GetRunType(), mSelectedRun->RunUniqueId, global->ActiveSelectedHero, global->ActiveSelectedDeckId);
    modes->ChangeContext(GameContextId::PAC_Run);
}

void FrontEndMapScreen::DebugLoadStory(const std::string& runID) {
    PickACardPlayerSaveDataManager::Get()->ActiveStoryData.CurrentStoryRun = runID;
    VARORARunManager::Get()->ShuffleRunOptions();
    InitialiseMap(false);
}

// ---- buttons to other pages

void FrontEndMapScreen::CheckMainScreenButtonsState() {
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    auto& foundComics = save.PlayerCollectableController;
    if (foundComics.FirstCollectable) CollectablesButton_->PlayPulseAnimation();
    else CollectablesButton_->SetNewLabelState(foundComics.IsAnyCollectableNew());
    CollectablesButton_->SetButtonState(foundComics.CollectedAnyPieces());
    CheckHeroDeckNewlLabelState();
    DictionaryButton_->SetNewLabelState(save.DictionaryProgressData.CheckIfCardAnyNewCardAllCardCollections());
}

void FrontEndMapScreen::OnClickSidebarButton(EnumName destinationScreen) { ShowPage(destinationScreen); }
// Opens the news even without an internet connection, because the device has stored the news that were loaded last.
void FrontEndMapScreen::OnClickNewsButton() { GameContextManager::Get()->ChangeContext(GameContextId::VelmoNews); }
void FrontEndMapScreen::OnClickParentsCornerButton() { AskForGrownUp(Action(this, [] { ShowParentsCorner(); })); }

// ---- quitting the game

void FrontEndMapScreen::OnClickLeaveButton() {
    AskFirst("Stop for today?", "All that you did is saved. It will be here next time.", {"UI/Icons/GoodNight", "UI/Icons/Map"},
        {this, &FrontEndMapScreen::EndGame});
}
void FrontEndMapScreen::EndGame() { world().quit(); }
