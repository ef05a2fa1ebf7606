#include "game/tools/debug/Cheats.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Label.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/NAS_PickACard/View/World/VARORACollectibleManager.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/frontend/achievements/AchievementManager.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/minigames/skill/MinigamesManager.h"
#include "game/minigames/synonyms/WordMiniGameManager.h"
#include "game/nas/controller/NASController.h"
#include "game/nas_1_5/street/NASManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/ui/ViewID.h"
#include "game/tools/pages/KeepOnly.h"
#include "game/world/tokens/TokenManager.h"

using Achievements::AchievementManager;
using Onboarding::OnboardingManager;
using Tarnwick::MissionSystem::MissionController;
using Tarnwick::NAS::NASController;
using Tarnwick::NASPickACard::GamePlay::VARORACollectibleManager;

DESCRIBE(Cheats, REQUIRED(cheatsPanel), REQUIRED(openButton), REQUIRED(performanceOverlay), REQUIRED(appVersion), REQUIRED(statsText),
    REQUIRED(speedText), REQUIRED(benchmarkText), REQUIRED(QualityLevel_), REQUIRED(FixedFPS_), REQUIRED(FreeRoamLauncher_),
    OPERATION(Open), OPERATION(Close), OPERATION(SkipCutscene), OPERATION(WinEvent), OPERATION(LoseEvent), OPERATION(SkipEvent),
    OPERATION(GiveStoryPoint), OPERATION(FreeRoamLauncher), OPERATION(CloseFreeRoamLauncher), OPERATION(AddNASTurns),
    OPERATION(RemoveNASTurns), OPERATION(WinWordGame), OPERATION(WordCraftingGame), OPERATION(GiveToken),
    OPERATION(PACOpenCollectalbePopUp), OPERATION(SkipOnBoarding), OPERATION(SaveLoadDummyData), OPERATION(UnlockAchievement),
    OPERATION(CallAnalyticsEvent), OPERATION(Stats), OPERATION(Speed), OPERATION(SetQualityLevel), OPERATION(FixFPS),
    OPERATION(StartBenchmark), OPERATION(UnloadUnusedAssets))

namespace {

bool IsEventPlayed() { auto missions = MissionController::Get(); return missions && missions->IsPlayingEvent(); }
// True while an event in the street waits for the player's next sentence.
bool IsStreetEventPlayed() {
    auto states = Tarnwick::NAS_1_5::NASStateController::Get();
    return states && states->IsIn({Tarnwick::NAS_1_5::NASStates::Interactable});
}
bool CanEndEvent() { return IsEventPlayed() || IsStreetEventPlayed(); }
bool HasStory() { auto missions = MissionController::Get(); return missions && missions->HasStory(); }
bool IsGamePlayed() { return MinigamesManager::Get() || WordMiniGameManager::Get(); }
// Returns false on pages without saved progress, such as the writers' tool, because the game's modes need saved progress.
bool CanChangeMode() {
    auto modes = GameContextManager::Get();
    return modes && !modes->IsMiddleOfContextChange() && UserSaveDataManager::Get();
}
// A story can't be started in the city: see UserSaveDataManager::PlayIssue.
bool IsInFrontEnd() { return CanChangeMode() && GameContextManager::IsIn(GameContextId::FrontEnd); }
template<class Manager> bool IsThere() { return bool(Manager::Get()); }

// Names of buttons, each with the condition under which the button is enabled. Buttons that aren't listed here are always enabled.
constexpr struct { const char* button; bool (*isPossible)();
} Needs[] = {
    {"WinEvent", CanEndEvent},
    {"LoseEvent", CanEndEvent},
    {"SkipEvent", CanEndEvent},
    {"GiveStoryPoint", HasStory},
    {"SkipCutscene", IsThere<TheaterManager>},
    {"AddNASTurns", IsThere<NASController>},
    {"RemoveNASTurns", IsThere<NASController>},
    {"WinWordGame", IsGamePlayed},
    {"WordCraftingGame", CanChangeMode},
    {"FreeRoam", IsInFrontEnd},
    {"Walk", IsInFrontEnd},
    {"SkipOnBoarding", CanChangeMode},
    {"TutorialStep", CanChangeMode},
    {"GiveToken", IsThere<TokenManager>},
    {"Collectables", IsThere<VARORACollectibleManager>},
    // Replaces the story that is being played, so its further progress would be lost.
    {"SaveLoadDummyData", [] { return IsThere<UserSaveDataManager>() && !HasStory(); }},
    {"UnlockAchievement", IsThere<AchievementManager>},
};
}

std::string GameVersion() {
    auto build = ReadBuildVersion();
    return "1.0" + (build.empty() ? "" : ", build " + build);
}

void Cheats::Started() {
    appVersion->text = "App Version: " + GameVersion() + " | App ID: tarnwick";
    ShowQuality();
    ShowFrameRate();
    Close();
}

// True while the logo and the opening film are shown. If the mode changed now, they would go on playing on top of the new mode.
static bool IsStartingUp() { return GameContextManager::IsIn(GameContextId::InitialLoading); }

void Cheats::Step(float) {
    if (input().keyWentDown("F3")) Toggle();
    if (!cheatsPanel->isActive()) return;
    bool isStartingUp = IsStartingUp();
    for (auto& button : cheatsPanel->findAllBelow<Button>()) for (auto& [name, isPossible] : Needs)
        if (button->object().name == name) button->isInteractable = isPossible() && !(isStartingUp && isPossible == CanChangeMode);
}

void Cheats::Open() {
    if (!CanChangeMode()) CloseFreeRoamLauncher();
    cheatsPanel->setActive(true);
    openButton->setActive(false);
    ShowQuality();
    ShowSpeed();                               // shows the current speed, which the demo menu may have reset
}

void Cheats::Close() {
    cheatsPanel->setActive(false);
    openButton->setActive(true);
}

void Cheats::Toggle() { if (cheatsPanel->isSwitchedOn()) Close(); else Open(); }

// ---- cheats for stories

void Cheats::SkipCutscene() { TheaterManager::Get()->SkipTheater(); }

static void EndEvent(EventExitResult result, int points) {
    using namespace Tarnwick::NAS_1_5;
    if (!IsStreetEventPlayed()) MissionController::Get()->CompleteActiveEvent(result, points);
    else if (result == EventExitResult::QuitEarly) NASManager::Get()->WalkOut();
    else NASStateController::Get()->ChangeState(result == EventExitResult::Success ? NASStates::EventComplete : NASStates::EventFailure);
}

void Cheats::WinEvent() { EndEvent(EventExitResult::Success, 3); }
void Cheats::LoseEvent() { EndEvent(EventExitResult::Fail, 0); }
void Cheats::SkipEvent() { EndEvent(EventExitResult::QuitEarly, 0); }

void Cheats::GiveStoryPoint() { MissionController::Get()->GiveStoryPoint(); }

void Cheats::FreeRoamLauncher() { FreeRoamLauncher_->setActive(true); }
void Cheats::CloseFreeRoamLauncher() { FreeRoamLauncher_->setActive(false); }

// ---- cheats for sentences, words and the card game

void Cheats::AddNASTurns() { NASController::Get()->AddNASTurns(1); }
void Cheats::RemoveNASTurns() { NASController::Get()->RemoveNASTurns(1); }
void Cheats::WinWordGame() {
    if (auto skill = MinigamesManager::Get()) skill->WinMinigame();
    if (auto words = WordMiniGameManager::Get()) for (int i = 0; i < 2; ++i) words->OnDragCorrect();
}
void Cheats::WordCraftingGame() { GameContextManager::Get()->ChangeContext(GameContextId::WordGame); }
void Cheats::PACOpenCollectalbePopUp() { VARORACollectibleManager::Get()->SetUpCollectables(QuenorHeroID::tovira); }

void Cheats::GiveToken() {
    if (auto achievements = AchievementManager::Get()) achievements->MakeProgress("Progression_CollectedToken_5", 1);
    TokenManager::OnGiveTokenCheat();
}

// ---- cheats for the tutorial, saved progress, achievements and analytics

void Cheats::SkipOnBoarding() {
    if (auto tutorial = OnboardingManager::Get()) tutorial->CompleteOnboarding();
    auto view = VelmoUIManager::ActiveOverlayView();
    if (!view || view->GetUiViewId() != ViewID::FrontEndView) GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
}

void Cheats::SaveLoadDummyData() { UserSaveDataManager::Get()->LoadDummyDataForOnboarding(); }

void Cheats::UnlockAchievement() {
    auto achievements = AchievementManager::Get();
    achievements->Initialise();
    achievements->MakeProgress("Progression_CompleteRescueEvent_1", 1);
}

void Cheats::CallAnalyticsEvent() { ReportEvent("Nas_Object_Selected", {{"DidWin", std::int64_t(1)}}); }

// ---- tools for speed and memory

void Cheats::Stats() {
    statsActive = !statsActive;
    performanceOverlay->setActive(statsActive);
    statsText->text = std::string("Stats ") + (statsActive ? "TRUE" : "FALSE");
}

void Cheats::Speed() {
    auto& speed = host().clock.timeScale;
    speed = speed < 1 || speed >= 5 ? 1 : speed + 2;
    ShowSpeed();
}

void Cheats::ShowSpeed() { speedText->text = "Speed x " + std::to_string(int(host().clock.timeScale)); }

void Cheats::SetQualityLevel() {
    gpu::setQuality(gpu::Quality((int(gpu::quality()) + 1) % 3));              // isn't saved
    ShowQuality();
}

void Cheats::FixFPS() {
    IsFixed30 = !IsFixed30;
    world().part<FrameRate>().maxPerSecond = IsFixed30 ? 30 : 60;
    ShowFrameRate();
}

void Cheats::ShowQuality() {
    QualityLevel_->text = "QualityLevel " + std::to_string(int(gpu::quality()));
}

void Cheats::ShowFrameRate() {
    int limit = world().part<FrameRate>().maxPerSecond;
    FixedFPS_->text = "Fixed FPS: " + (limit ? std::to_string(limit) : "no");
}

void Cheats::StartBenchmark() {
    constexpr auto benchmark = VelmoSceneManager::QualityWorkBenchSceneName;
    bool isThere = scenes().isLoaded(benchmark);
    benchmarkText->text = isThere ? "Benchmark" : "Back to the game";
    start(ReplaceAll(isThere ? VelmoSceneManager::Main : benchmark));
    // Closes the list of cheats; otherwise, a double click would switch to the benchmark and back again.
    Close();
}

// Replaces all loaded scenes with `scene`, except for the scene with these buttons: testers need them to return from the benchmark.
Routine Cheats::ReplaceAll(std::string scene) {
    std::vector<std::string> own{object().scene()->name};
    co_await KeepOnly(own);
    scenes().load(scene);
}

void Cheats::UnloadUnusedAssets() { releaseMemory(); }
