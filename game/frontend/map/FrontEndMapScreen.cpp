// The map and its runs. Its heroes are in FrontEndMapHeroes.cpp, its guidance in FrontEndMapGuidance.cpp.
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
#include "game/audio/QuenorSpecificAudio.h"
#include "game/frontend/hub/WaysOut.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/frontend/map/FrontMapMainButton.h"
#include "game/frontend/map/FrontendMapProgress.h"
#include "game/frontend/story/StoryStart.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/ConfirmationPopups.h"
#include "game/ui/UIPopupBase.h"

DESCRIBE(FrontEndMapScreen, BASE(HubScreen), MEMBER(MapPositions_), MEMBER(MapIconsRoot_), MEMBER(HeroName_), MEMBER(HeroIcon_),
    MEMBER(heroIconController_), MEMBER(ProgressController_), MEMBER(CharacterSelection_), MEMBER(Curtain_), MEMBER(HeroScroll_),
    MEMBER(HeroDeckButton_), MEMBER(DictionaryButton_), MEMBER(CollectablesButton_), MEMBER(HalcyreTower_), MEMBER(StoriesButton_),
    MEMBER(Pointing_),
    OPERATION_WITH(OnClickHerosButton, bool), OPERATION(Back), OPERATION(OnClickUnlockCurrentHero), OPERATION(OnClickLockedHero),
    OPERATION(OnClickCardsButton),
    OPERATION(OnClickDictonaryButton), OPERATION(OnClickAcheivementsButton), OPERATION(OnClickMissionHubButton),
    OPERATION_WITH(OnClickSidebarButton, EnumName), OPERATION(OnClickNewsButton), OPERATION(OnClickParentsCornerButton),
    OPERATION(OnClickLeaveButton))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::VARORARunManager;
using Tarnwick::NASPickACard::Model::RunType;
using enum OnBoardingEventUniqueId;

void FrontEndMapScreen::Started() {
    auto loading = LoadingScreen::Get();
    if (!loading || !loading->IsLoading()) return Initialise();
    loading->OnLoadComplete.add(this, &FrontEndMapScreen::BeginWhenSeen);
}

void FrontEndMapScreen::BeginWhenSeen() {
    if (auto loading = LoadingScreen::Get()) loading->OnLoadComplete.remove(this, &FrontEndMapScreen::BeginWhenSeen);
    Initialise();
}

void FrontEndMapScreen::Initialise() {
    auto chosen = GlobalData::Get();
    if (!std::exchange(chosen->CheckFirstSession, true)) {
        chosen->FirstSession = !IsOnboardingDone(FirstSession);
        if (chosen->FirstSession) MarkOnboardingDone(FirstSession);
    }
    if (IsOnboardingDone(FrontendMap)) {
        heroIconController_->UnlockKestro();
        InitialiseHero();
        ProgressController_->InitialiseProgress(PickACardPlayerSaveDataManager::Get()->ActiveData.StoryProgressionStep);
        VARORARunManager::Get()->OfferOwedUpgrade();
        start(ShowMapWhenSeen());
    } else {
        InitializeOnboarding();
    }
    CheckMainScreenButtonsState();
    mIsInitialised = true;
    PickACardPlayerSaveDataManager::Get()->Save();
}

// Nobody explains what lies behind a word that grows first, and nobody joins there.
Routine FrontEndMapScreen::ShowMapWhenSeen() {
    RunIconRespawn = true;                     // whoever comes back from another page finds it, too
    auto isFree = [] { return UIPopupBase::ActivePopups().empty(); };
    if (!isFree()) co_await until(isFree);
    RecruitForStories();
    if (!isFree()) co_await until(isFree);
    InitialiseMap(true);
}

void FrontEndMapScreen::Show() {
    HubScreen::Show();
    ShowWhoWaits();
    if (std::exchange(RunIconReset, false))
        for (auto& icon : MapIconsRoot_->findAllBelow<Animator>(Find::All)) icon->setTrigger("FadeIn");
    if (!mIsInitialised) return;
    if (RunIconRespawn) return InitialiseMap(false);
    if (!mHint) mHint = start(PointOnwards());
}

// While a story isn't over, its hero looks out of the way there.
void FrontEndMapScreen::ShowWhoWaits() {
    auto face = StoriesButton_->find("WhoWaits");
    auto waiting = WaitingPart();
    if (waiting) ShowHeroIcon(face, ToEnum<QuenorHeroID>(waiting->hero));
    face->setActive(bool(waiting));
    StoriesButton_->find("Icon")->setActive(!waiting);
}

void FrontEndMapScreen::Hide() {
    HubScreen::Hide();
    auto shown = Pointing_->target;
    bool isOptional = shown == HalcyreTower_ || shown == StoriesButton_ || (shown && shown->findAbove<FrontEndMapScreenButton>());
    if (isOptional) Pointing_->Off();          // it was found, or something else is more fun
    Tarnwick::NASPickACard::GamePlay::Hush();  // who speaks here speaks of the map
    RunIconReset = true;
}

// A run's best reward comes before the next run: who can join now. Whoever is still here after a while is shown how to go on: with the
// story that they play, or else with a run. No clock ticks there. Who knows the tower, and plays none of its stories, is shown where others
// begin: the first one, and one after each mastermind. Who has only heard of the tower is shown it, unless a mastermind waits.
Routine FrontEndMapScreen::PointOnwards() {
    auto isFree = [this] { return UIPopupBase::ActivePopups().empty() && !Curtain_->isSwitchedOn(); };
    co_await seconds(1);
    co_await until(isFree);                    // somebody may explain the next mastermind first, or choose who plays
    if (auto hero = heroIconController_->WhoCanJoin()) {
        Pointing_->Tap(hero);
        co_return;
    }
    co_await seconds(4);
    if (Pointing_->target || Curtain_->isSwitchedOn()) co_return;
    auto modes = GameContextManager::Get();
    bool isNewChapter = modes && modes->ComesFrom(GameContextId::PAC_Run)
        && PickACardPlayerSaveDataManager::Get()->ActiveData.StoryProgressionStep == 0;
    bool wantsStory = IsOnboardingDone(HalcyreTower2) && (isNewChapter || !WasAnyBegun())
        && PickACardPlayerSaveDataManager::Get()->ActiveStoryData.CurrentStoryRun.empty();
    if (WaitingPart() || wantsStory) Pointing_->Tap(StoriesButton_);
    auto pointAt = [this](RunType type) {
        for (auto& icon : MapIconsRoot_->findAllBelow<FrontEndMapScreenButton>())
            if (!Pointing_->target && icon->Leads && icon->Leads->GetRunType() == type) Pointing_->Tap(&icon->object());
    };
    pointAt(RunType::Mastermind);
    if (!Pointing_->target && IsOnboardingDone(HalcyreTower1) && !IsOnboardingDone(HalcyreTower2)) Pointing_->Tap(HalcyreTower_);
    pointAt(RunType::Story);
    pointAt(RunType::General);
}

void FrontEndMapScreen::ShowStoryRun() {
    for (auto& icon : MapIconsRoot_->findAllBelow<FrontEndMapScreenButton>(Find::All))
        if (icon->Leads && icon->Leads->GetRunType() == RunType::Story && !icon->object().isDoomed()) Pointing_->Tap(&icon->object());
}

// ---- runs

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
        if (!mHint) mHint = start(PointOnwards());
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

// The first free place of the region; when all are taken, one anywhere, so that no run is missing.
Ref<Object> FrontEndMapScreen::TakePosition(QuenorUniverseRegion region) {
    if (mSpawnPosition.empty()) return nullptr;
    auto isThere = [&](const Ref<Object>& place) { return place->get<FrontEndMapIconposition>()->Position == region; };
    auto found = std::find_if(mSpawnPosition.begin(), mSpawnPosition.end(), isThere);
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
    if (run->GetRunType() == RunType::Story) {
        auto chapter = FrontEndMapDataManager::GetChapter(run->RunUniqueId);
        icon.ShowChapter(chapter.done, chapter.all);
    }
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
    auto& able = run->EligableHeroes;
    for (auto& button : CharacterButtons())
        if (std::find(able.begin(), able.end(), button->HeroID) == able.end())
            button->Initialise(true, {this, &FrontEndMapScreen::OnSelectCharacter});
}

bool FrontEndMapScreen::CheckEligableHeroes(const MapRun& run) const {
    auto& able = run->EligableHeroes;
    return able.empty() || std::find(able.begin(), able.end(), mSelectedHero) != able.end();
}

void FrontEndMapScreen::OnClickStartButton() {
    auto modes = GameContextManager::Get();
    auto chosen = GlobalData::Get();
    if (!modes || modes->IsMiddleOfContextChange()) return;
    VARORARunManager::Get()->SetUpRun(
        mSelectedRun->GetRunType(), mSelectedRun->RunUniqueId, chosen->ActiveSelectedHero, chosen->ActiveSelectedDeckId);
    modes->ChangeContext(GameContextId::PAC_Run);
}

void FrontEndMapScreen::DebugLoadStory(const std::string& runID) {
    PickACardPlayerSaveDataManager::Get()->ActiveStoryData.CurrentStoryRun = runID;
    VARORARunManager::Get()->ShuffleRunOptions();
    InitialiseMap(false);
}

// ---- the ways to other pages

void FrontEndMapScreen::CheckMainScreenButtonsState() {
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    auto& finds = save.PlayerCollectableController;
    if (finds.FirstCollectable) CollectablesButton_->PlayPulseAnimation();
    else CollectablesButton_->SetNewLabelState(finds.IsAnyCollectableNew());
    CollectablesButton_->SetButtonState(finds.CollectedAnyPieces());
    CheckHeroDeckNewlLabelState();
    DictionaryButton_->SetNewLabelState(save.DictionaryProgressData.CheckIfCardAnyNewCardAllCardCollections());
}

void FrontEndMapScreen::OnClickSidebarButton(EnumName destinationScreen) { ShowPage(destinationScreen); }
// On a train, old news are better than none.
void FrontEndMapScreen::OnClickNewsButton() { GameContextManager::Get()->ChangeContext(GameContextId::VelmoNews); }
void FrontEndMapScreen::OnClickParentsCornerButton() { AskForGrownUp(Action(this, [] { ShowParentsCorner(); })); }

// ---- the end of an evening

void FrontEndMapScreen::OnClickLeaveButton() {
    AskFirst("Stop for today?", "All that you did is saved. It will be here next time.", {this, &FrontEndMapScreen::EndGame});
}
void FrontEndMapScreen::EndGame() { world().quit(); }
