#include "game/frontend/map/FrontEndMissionHubScreen.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/EncounterStage.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/frontend/map/FrontEndMapScreen.h"
#include "game/frontend/map/FrontMapMainButton.h"
#include "game/kernel/IAnalytics.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include <algorithm>

DESCRIBE(FrontEndStoryView, MEMBER(StoryID), MEMBER(RunIdPart), MEMBER(AnalyticsEvent), MEMBER(Status), MEMBER(StoryButton))
DESCRIBE(FrontEndMissionHubScreen, BASE(HubScreen), MEMBER(Stories), MEMBER(HeroDeckButton_), MEMBER(CollectablesButton_),
    OPERATION(SetupStoryEvent), OPERATION(SetupCadrelStoryEvent), OPERATION(SetUpSarnelRun), OPERATION(SetUpVantorRun),
    OPERATION_WITH(SetStoryRun, std::string), OPERATION(OnClickHide), OPERATION(OnClickDictonaryScreen),
    OPERATION(OnClickCollectionScreen), OPERATION_WITH(OnClickSidebarButton, EnumName))

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::NASPickACard::GamePlay::NarratorLocation;
using Tarnwick::NASPickACard::GamePlay::Narrate;
using enum OnBoardingEventUniqueId;

static auto& StorySave() { return PickACardPlayerSaveDataManager::Get()->ActiveStoryData; }

bool FrontEndStoryView::WasCompleted() const {
    auto& completed = StorySave().CompletedStoryRun;
    return std::find(completed.begin(), completed.end(), StoryID) != completed.end();
}

void FrontEndStoryView::UpdateStatus(const std::string& current) const {
    bool isOn = current.find(RunIdPart) != current.npos;
    StoryButton->isInteractable = current.empty();
    Status->object().parent()->get<Graphic>()->colour = Colour::of(isOn ? "sun" : current.empty() ? "leaf" : "lilac");
    if (current.empty()) Status->text = WasCompleted() ? "Replay Event" : "Play Event";
    else if (isOn) Status->text = "In Progress";
}

void FrontEndMissionHubScreen::Show() {
    HubScreen::Show();
    SetStoryStatus();
    SetButtonsDefaultState();
    SetOnBoarding();
}

void FrontEndMissionHubScreen::SetStoryStatus() { for (auto& story : Stories) story.UpdateStatus(StorySave().CurrentStoryRun); }

bool FrontEndMissionHubScreen::HasNewStory() const {
    return !std::ranges::all_of(Stories, [](auto& story) { return story.WasCompleted(); });
}

bool FrontEndMissionHubScreen::WasStoryJustChosen() const {
    return std::ranges::count(Stories, StorySave().CurrentStoryRun.str(), &FrontEndStoryView::StoryID) > 0;
}

Ref<Object> FrontEndMissionHubScreen::HintTarget() const {
    for (auto& story : Stories) if (!story.WasCompleted() && story.StoryButton->isInteractable) return &story.StoryButton->object();
    return HubScreen::HintTarget();
}

void FrontEndMissionHubScreen::SetButtonsDefaultState() {
    bool hasFinds = PickACardPlayerSaveDataManager::Get()->ActiveData.PlayerCollectableController.CollectedAnyPieces();
    CollectablesButton_->SetButtonState(hasFinds);
}

// ---- stories

void FrontEndMissionHubScreen::Play(Story story) {
    StartStory(story, Stories.at(std::size_t(story)).StoryID);
    Back();
    if (auto map = Map()) map->ShowStoryRun();
}

void FrontEndMissionHubScreen::SetStoryRun(std::string storyID) {
    if (!StorySave().CompletedStoryRun.empty()) return;
    StartStory(Brevok, storyID);
    SetStoryStatus();
}

void FrontEndMissionHubScreen::StartStory(Story story, const std::string& runId) {
    auto& save = StorySave();
    save.CurrentStoryRun = runId;
    Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get()->ShuffleRunOptions();
    if (auto map = Map()) map->RunIconRespawn = true;
    int* played[] = {&save.BrevokRunPlayed, &save.CadrelRunPlayed, &save.SarnelPlaye, &save.VantorPlayed};
    ReportEvent(Stories.at(std::size_t(story)).AnalyticsEvent, {{"TimesPlayed", std::to_string(++*played[story])}});
    PickACardPlayerSaveDataManager::Get()->Save();
}

// ---- explanations on the first visit: if the player leaves before the last one, the next visit repeats all of them

void FrontEndMissionHubScreen::SetOnBoarding() {
    if (!IsOnboardingDone(HalcyreTower2))
        Narrate("Onboarding_HalcyreTower_Arrival",
            {.location = NarratorLocation::Left_Bottom, .onHide = Action(this, &FrontEndMissionHubScreen::OnBoardingHalcyreTower3)});
}

void FrontEndMissionHubScreen::OnBoardingHalcyreTower3() {
    Explain(&Stories.front().StoryButton->object(), "Onboarding_HalcyreTower_StoryHub",
        Action(this, &FrontEndMissionHubScreen::OnBoardingHalcyreTower4), NarratorLocation::Left_Bottom);
}

void FrontEndMissionHubScreen::OnBoardingHalcyreTower4() {
    MarkOnboardingDone(HalcyreTower3);
    Explain(&HeroDeckButton_->object(), "Onboarding_HalcyreTower_Cards",
        Action(this, &FrontEndMissionHubScreen::OnBoardingHalcyreTower5), NarratorLocation::Left_Bottom);
}

void FrontEndMissionHubScreen::OnBoardingHalcyreTower5() {
    MarkOnboardingDone(HalcyreTower4);
    Explain(&CollectablesButton_->object(), "Onboarding_HalcyreTower_Collection",
        Action(this, &FrontEndMissionHubScreen::FinishOnboarding), NarratorLocation::Left_Bottom);
}

void FrontEndMissionHubScreen::FinishOnboarding() {
    MarkOnboardingDone(HalcyreTower2);
    mHint = PointAt({.tap = HintTarget()});
}
