#include "game/NAS_PickACard/View/World/PACRunContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/audio/AudioController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/ui/BackKey.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/ambience/AmbientZone.h"
#include "game/world/ambience/PlayerManager.h"
#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include <stdexcept>

namespace Tarnwick::NASPickACard::GamePlay {

using PlayerController::VelmoPlayerController;

DESCRIBE(PACRunContext)

// ---- starting a run without the map

// Returns the run with this id. If the id belongs to an event, creates a run with only this event, in the street where this event usually
// takes place.
static Model::DesignedRun FindOrCreateRun(Controller::PickACardDesignerDataManager& data, const std::string& id) {
    for (auto& run : data.RunCollection.GetAllRuns()) if (run->RunUniqueId == id) return run;
    if (!data.EventCollection.GetEventById(id)) throw std::invalid_argument("there is no run or event " + id);
    auto run = std::make_shared<Model::GenericRun>(id);
    run->TilesetTemplateId = PACRunContext::GeneralRun;
    for (auto& existingRun : data.RunCollection.GetAllRuns())
        if (std::ranges::count(existingRun->EventIds, Text(id))) run->TilesetTemplateId = existingRun->TilesetTemplateId;
    run->EventIds = List<Text>{id};
    run->NumberOfEvents = 1;
    data.RunCollection.GenericRunCollection[id] = run;
    return run;
}

void PACRunContext::ChooseForShortcut(std::vector<std::string>& words) {
    auto runs = VARORARunManager::Get();
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto run = words.empty() ? runs->CurrentRunList.at(0) : FindOrCreateRun(*data, words[0]);
    auto hero = QuenorHeroID::tovira;
    if (words.size() > 1 && !valueOf(words[1], hero)) throw std::invalid_argument("there is no hero " + words[1]);
    auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(hero);
    if (!deck) throw std::invalid_argument(std::string(nameOf(hero)) + " has no deck");
    words.clear();

    runs->SetUpRun(run->GetRunType(), run->RunUniqueId, hero, deck->UniqueDeckId);
}

// ---- entering the context

Routine PACRunContext::OnEnterContextIEnu() {
    auto sceneManager = VelmoSceneManager::Get();
    // Loads the comic theater once in advance, so that the first comic starts quickly
    if (std::exchange(GlobalData::Get()->FirstLaunchApp, false) && scenes().canLoad(VelmoSceneManager::VelmoTheatre)) {
        co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::VelmoTheatre);
        co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::VelmoTheatre);
    }
    auto runs = VARORARunManager::Get();
    VelmoUIManager::Get()->OpenUIView(ViewID::TraversalView);
    if (!VelmoUIManager::ActiveOverlayView()) throw std::runtime_error("the TraversalView of the run can't be opened");
    if (runs->ActiveRun && !runs->CanBePlayed())
        throw std::runtime_error(
            "the run " + runs->ActiveRun->RunUniqueId.str() + " can't be played: it has no events, or the hero has no actions");

    if (runs->ActiveRun && runs->ActiveRun->HaveIntroSequence()) {
        // The loading page has to appear in the same frame in which the comic disappears. Otherwise, players would see an empty page first.
        runs->LoadIntro({this, &PACRunContext::TryRenderHeroSpecificLoadingScreen});
        co_await seconds(1);
        if (auto loadingScreen = LoadingScreen::Get()) loadingScreen->Hide();
        // Beginners can't leave their first three runs, neither here nor in the street
        auto isLeaving = [] { return IsOnboardingDone(OnBoardingEventUniqueId::ThirdGeneralRun) && BackKey::TakeUnhandled(); };
        auto isIntroOver = [runs, isLeaving] { return runs->FinishedIntroOutro || isLeaving(); };
        co_await until(isIntroOver);
        if (!runs->FinishedIntroOutro) {
            start(ReturnToMap());
            co_return;
        }
    }
    co_await LoadStreet();

    auto loadingScreen = LoadingScreen::Get();
    if (!loadingScreen) {                      // development builds may have no loading screen
        OnFinishLoading();
        co_return;
    }
    loadingScreen->OnLoadComplete.add(this, &PACRunContext::OnFinishLoading);
    loadingScreen->Hide();
    auto isLoadingDone = [loadingScreen] { return !loadingScreen || !loadingScreen->IsLoading(); };
    co_await until(isLoadingDone);
}

// For players who press Escape during the first comic. Doesn't ask before, because they lose nothing: the run hasn't begun yet.
Routine PACRunContext::ReturnToMap() {
    runScene.clear();
    co_await nextFrame();                      // the mode can't be changed while it is still being entered
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
}

void PACRunContext::TryRenderHeroSpecificLoadingScreen() {
    auto loadingScreen = LoadingScreen::Get();
    if (loadingScreen && !loadingScreen->IsLoading()) loadingScreen->ShowHeroSpecificScreen(nameOf(GlobalData::Get()->ActiveSelectedHero));
}

void PACRunContext::ChooseStreet() {
    auto run = GlobalData::Get()->ActiveRun;
    runScene = run ? run->TilesetTemplateId.str() : "";
    if (scenes().canLoad(runScene)) return;
    logError("Run scene = \"" + runScene + "\" could not be loaded/doesnt exist, reverting to default");
    runScene = GeneralRun;
}

Routine PACRunContext::LoadStreet() {
    auto sceneManager = VelmoSceneManager::Get();
    ChooseStreet();
    bool isLoaded = co_await sceneManager->LoadSceneAdditivelyAsync(runScene);
    if (!isLoaded) throw std::runtime_error("the scene " + runScene + ", the street of the run, can't be loaded");
    sceneManager->SetSceneActive(runScene);
    ReportEvent("mission_traversal", {{"mission_Name", runScene}});

    if (!scenes().isLoaded(VelmoSceneManager::PlaySetMain)) co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::PlaySetMain);
    if (!VARORAEventManager::Get() || !VelmoPlayerController::Get())
        throw std::runtime_error("the scene " + std::string(VelmoSceneManager::PlaySetMain) + " has no hero or no VARORAEventManager");
    co_await nextFrame();                      // waits for the hero's model, which is created in the first frame
    if (auto hero = PlayerManager::Get()) hero->ShowPlayer();
    co_await endOfFrame();
    RemoveDuplicatePedestrians();
    StartSounds();
    releaseMemory();
}

void PACRunContext::RemoveDuplicatePedestrians() {
    auto pedestrians = PedestrianManager::Get();
    if (!pedestrians) return;
    for (auto& [id, event] : VARORARunManager::Get()->EventSpawned) if (event) pedestrians->RemoveDoublesOf(*event);
}

void PACRunContext::StartMusic() { GameAudio()->PlayTraversalMusic(true); }

void PACRunContext::StartSounds() {
    auto hero = VelmoPlayerController::Get();
    auto actions = hero ? hero->LoadPlayerActions() : std::vector<std::string>();
    auto audio = GameAudio();
    if (!audio) return;
    StartMusic();
    bool hasAmbientZones = !World::current().findAll<AmbientZoneManager>().empty();
    if (!hasAmbientZones) audio->PlayFX(GameSFX::SFX::CityAmbience);
    if (IsOnRoofs()) audio->PlayFX(GameSFX::SFX::CiryRoofAmbience);
    audio->LoadHeroTraversalSFX(HeroSettingsManager::Get()->GetActiveHeroID(), actions);
}

void PACRunContext::OnFinishLoading() {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    hero->PerformHeroLanding();
    if (IsOnRoofs()) hero->SetRoofCamera();
}

// ---- leaving the context

Routine PACRunContext::OnExitContextIEnu(EnumName nextContext) {
    using enum GameContextId;
    auto sceneManager = VelmoSceneManager::Get();
    auto loadingScreen = LoadingScreen::Get();
    if (loadingScreen && nextContext == FrontEnd) loadingScreen->Show(LOADING_SCREEN_TYPE::DEFAULT);
    if (auto theater = manager<IComicTheater>()) theater->Stop();
    if (auto hero = PlayerManager::Get()) hero->HidePlayer();

    auto audio = GameAudio();
    if (audio) audio->PauseTraversalMusic();   // the next run continues it
    if (nextContext == FrontEnd || nextContext == IntroPanels || nextContext == GameContextId::ComicViewer) {
        if (audio) {
            audio->UnloadTraversalSFX();
            audio->StopFX(GameSFX::SFX::CityAmbience);
            audio->StopFX(GameSFX::SFX::CiryRoofAmbience);
        }
        if (scenes().isLoaded(VelmoSceneManager::PlaySetMain)) co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::PlaySetMain);
    }
    VelmoUIManager::Get()->CloseUiView(ViewID::TraversalView);
    if (auto mixer = AudioController::Get()) mixer->SetMusicVolume(1);
    if (!runScene.empty()) co_await sceneManager->UnloadAdditiveScene(runScene);
    co_await endOfFrame();
    releaseMemory();
}

}
