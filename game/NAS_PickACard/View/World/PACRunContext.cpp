#include "game/NAS_PickACard/View/World/PACRunContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORAEventManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GlobalData.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/ambience/AmbientZone.h"
#include "game/world/ambience/PlayerManager.h"
#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include <stdexcept>

namespace Tarnwick::NASPickACard::GamePlay {

using PlayerController::VelmoPlayerController;

DESCRIBE(PACRunContext)

// ---- without the map

// An event that is tried gets a run to itself, in the place where players meet it.
static Model::DesignedRun RunToTry(Controller::PickACardDesignerDataManager& data, const std::string& id) {
    for (auto& run : data.RunCollection.GetAllRuns()) if (run->RunUniqueId == id) return run;
    if (!data.EventCollection.GetEventById(id)) throw std::invalid_argument("there is no run or event " + id);
    auto run = std::make_shared<Model::GenericRun>(id);
    run->TilesetTemplateId = PACRunContext::GeneralRun;
    for (auto& usual : data.RunCollection.GetAllRuns())
        if (std::ranges::count(usual->EventIds, Text(id))) run->TilesetTemplateId = usual->TilesetTemplateId;
    run->EventIds = List<Text>{id};
    run->NumberOfEvents = 1;
    data.RunCollection.GenericRunCollection[id] = run;
    return run;
}

void PACRunContext::ChooseForShortcut(std::vector<std::string>& words) {
    auto runs = VARORARunManager::Get();
    auto data = Controller::PickACardDesignerDataManager::Get();
    auto run = words.empty() ? runs->CurrentRunList.at(0) : RunToTry(*data, words[0]);
    auto hero = QuenorHeroID::tovira;
    if (words.size() > 1 && !valueOf(words[1], hero)) throw std::invalid_argument("there is no hero " + words[1]);
    auto deck = data->HeroDecksCollection.GetNoneFTUHeroDeck(hero);
    if (!deck) throw std::invalid_argument(std::string(nameOf(hero)) + " has no deck");
    words.clear();

    runs->SetUpRun(run->GetRunType(), run->RunUniqueId, hero, deck->UniqueDeckId);
}

// ---- in

Routine PACRunContext::OnEnterContextIEnu() {
    auto sceneManager = VelmoSceneManager::Get();
    auto global = GlobalData::Get();
    // The first comic then comes quickly
    if (std::exchange(global->FirstLaunchApp, false) && scenes().canLoad(VelmoSceneManager::VelmoTheatre)) {
        co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::VelmoTheatre);
        co_await sceneManager->UnloadAdditiveScene(VelmoSceneManager::VelmoTheatre);
    }
    auto runs = VARORARunManager::Get();
    VelmoUIManager::Get()->OpenUIView(ViewID::TraversalView);
    if (!VelmoUIManager::Get()->ActiveOverlayView()) throw std::runtime_error("a run needs its view");
    if (runs && runs->ActiveRun && !runs->CanBePlayed())
        throw std::runtime_error("the run " + runs->ActiveRun->RunUniqueId.str() + " can't be played");

    if (runs && runs->ActiveRun && runs->ActiveRun->HaveIntroSequence()) {
        runs->LoadIntro();
        co_await seconds(1);
        if (auto cover = LoadingScreen::Get()) cover->Hide();
        auto isOver = [runs] { return !runs || runs->FinishedIntroOutro; };
        co_await until(isOver);
        TryRenderHeroSpecificLoadingScreen();
    }
    co_await LoadCourse();

    auto cover = LoadingScreen::Get();
    if (!cover) {                              // a development build may do without
        OnFinishLoading();
        co_return;
    }
    cover->OnLoadComplete.add(this, &PACRunContext::OnFinishLoading);
    cover->Hide();
    auto isGone = [cover] { return !cover || !cover->IsLoading(); };
    co_await until(isGone);
}

void PACRunContext::TryRenderHeroSpecificLoadingScreen() {
    auto cover = LoadingScreen::Get();
    if (cover && !cover->IsLoading()) cover->ShowHeroSpecificScreen(nameOf(GlobalData::Get()->ActiveSelectedHero));
}

void PACRunContext::ChooseCourse() {
    auto run = GlobalData::Get()->ActiveRun;
    runScene = run ? run->TilesetTemplateId.str() : "";
    if (scenes().canLoad(runScene)) return;
    logError("Run scene = \"" + runScene + "\" could not be loaded/doesnt exist, reverting to default");
    runScene = GeneralRun;
}

Routine PACRunContext::LoadCourse() {
    auto sceneManager = VelmoSceneManager::Get();
    ChooseCourse();
    bool isLoaded = co_await sceneManager->LoadSceneAdditivelyAsync(runScene);
    if (!isLoaded) throw std::runtime_error("a run needs its street, " + runScene);
    sceneManager->SetSceneActive(runScene);
    ReportEvent("mission_traversal", {{"mission_Name", runScene}});

    if (!scenes().isLoaded(VelmoSceneManager::PlaySetMain)) co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::PlaySetMain);
    if (!VARORAEventManager::Get() || !VelmoPlayerController::Get())
        throw std::runtime_error("a run needs its hero and its encounters, in " + std::string(VelmoSceneManager::PlaySetMain));
    co_await nextFrame();                      // the hero's model comes with the first one
    if (auto hero = PlayerManager::Get()) hero->ShowPlayer();
    co_await endOfFrame();
    CallPeople();
    StartSounds();
    releaseMemory();
}

// Whoever waits in an encounter would meet themselves.
void PACRunContext::CallPeople() {
    auto walkers = PedestrianManager::Get();
    auto runs = VARORARunManager::Get();
    if (!walkers || !runs) return;
    std::vector<std::string> needed;
    for (auto& [id, event] : runs->EventSpawned)
        if (event) for (auto& somebody : event->findAllBelow<Puppet>(Find::All)) needed.push_back(somebody->figure);
    walkers->CallAway(needed);
}

void PACRunContext::StartMusic() { GameAudio()->PlayTraversalMusic(true); }

void PACRunContext::StartSounds() {
    auto hero = VelmoPlayerController::Get();
    auto actions = hero ? hero->LoadPlayerActions() : std::vector<std::string>();
    auto audio = GameAudio();
    if (!audio) return;
    StartMusic();
    bool humsByItself = !World::current().findAll<AmbientZoneManager>().empty();
    if (!humsByItself) audio->PlayFX(GameSFX::SFX::CityAmbience);
    audio->PlayFX(GameSFX::SFX::CiryRoofAmbience);             // the hero's height decides whether it is heard
    if (auto heroes = HeroSettingsManager::Get()) audio->LoadHeroTraversalSFX(heroes->GetActiveHeroID(), actions);
}

void PACRunContext::OnFinishLoading() {
    auto hero = VelmoPlayerController::Get();
    if (!hero) return;
    hero->PerformHeroLanding();
    if (IsOnRoofs()) hero->SetRoofCamera();
}

// ---- and out

Routine PACRunContext::OnExitContextIEnu(EnumName nextContext) {
    using enum GameContextId;
    auto sceneManager = VelmoSceneManager::Get();
    auto cover = LoadingScreen::Get();
    if (cover && nextContext == FrontEnd) cover->Show(LOADING_SCREEN_TYPE::DEFAULT);
    if (auto hero = PlayerManager::Get()) hero->HidePlayer();

    auto audio = GameAudio();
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
    co_await sceneManager->UnloadAdditiveScene(runScene);
    co_await endOfFrame();
    releaseMemory();
}

}
