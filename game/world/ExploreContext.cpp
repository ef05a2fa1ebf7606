#include "game/world/ExploreContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/space/ChaseCamera.h"
#include "engine/space/Light.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/services/analytics/AnalyticsAvgTime.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/ambience/PlayerManager.h"
#include "game/world/collectables/CollectableManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/RadarManager.h"
#include "game/world/view/VelmoTraversalScreen.h"
#include <algorithm>
#include <stdexcept>

DESCRIBE(ExploreContext)

// "lumira Pond Night G_121": who, where, when, and an event there. Each may be left out; without a place it is High Street by day.
void ExploreContext::ChooseForShortcut(std::vector<std::string>& words) {
    auto places = LocationHandler::Get();
    auto take = [&] {
        auto word = words.empty() ? "" : words.front();
        if (!words.empty()) words.erase(words.begin());
        return word;
    };
    auto heroes = HeroSettingsManager::Get();
    if (!words.empty() && heroes->GetHeroSettingsByID(words.front())) heroes->SetHero(take());
    for (auto& region : MapData::All()) {
        if (words.empty() || std::ranges::none_of(region->MapLocations, [&](auto& place) { return place.LocationID == words.front(); }))
            continue;
        auto place = take();
        auto time = !words.empty() && words.front().find('_') == std::string::npos ? take() : "Day";
        places->SetCurrentRegion(region->RegionID.str(), place, time);
        break;
    }
    if (!places->GetCurrentLocation()) places->SetCurrentRegion("City", "HighStreet", TimeOfDay::Day);
    auto story = manager<IExploredStory>();
    if (!words.empty() && story) story->TryEvent(take());
}

// ---- in

Routine ExploreContext::OnEnterContextIEnu() {
    auto cover = LoadingScreen::Get();
    auto heroes = HeroSettingsManager::Get();
    if (cover) cover->ShowHeroSpecificScreen(heroes->GetActiveHeroID());
    co_await nextFrame();                      // which has enough to do with the page
    if (auto tutorial = Onboarding::OnboardingManager::Get()) tutorial->Initialize();
    VelmoUIManager::Get()->OpenUIView(View());
    auto story = manager<IExploredStory>();
    bool wasInEvent = GameContextManager::Get()->ComesFrom(GameContextId::NASVersion01);
    if (story && heroes->GetActiveHero() && wasInEvent) story->ShowProgressPopUp();
    if (auto time = object().get<AnalyticsAvgTime>()) time->StartCountingTime();

    co_await LoadPlace();
    StartWorld();
    if (cover) cover->Hide();
}

// A bus that can't stop doesn't stand at its stop.
static void SetUpThings() {
    auto story = manager<IExploredStory>();
    if (!story) return;
    for (auto& [name, isThere] : story->ThingsOfPlace()) {
        if (name == "Shadows") {
            for (auto& light : World::current().findAll<Light>()) light->hasShadows = isThere;
            continue;
        }
        Ref<Object> thing;
        for (auto& root : scenes().active().roots()) if (!thing) thing = root->find(name);
        if (thing) thing->setActive(isThere);
        else logWarning("A story changes " + name + ", which isn't in this street.");
    }
}

Routine ExploreContext::LoadPlace() {
    auto sceneManager = VelmoSceneManager::Get();
    auto place = LocationHandler::Get()->CurrentMapSceneName();
    bool isLoaded = co_await sceneManager->LoadSceneAdditivelyAsync(place);
    if (!isLoaded) throw std::runtime_error("there is no place '" + place + "' to walk about in");
    sceneManager->SetSceneActive(place);
    SetUpThings();
    if (!scenes().isLoaded(VelmoSceneManager::PlaySetMain)) co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::PlaySetMain);
    auto missions = manager<ITraversalMissions>();
    if (auto covers = CollectableManager::Get(); covers && missions && missions->IsSandboxModeOn()) {
        covers->InitialiseCollectables();
        covers->SpawnCollectables();
    }
    if (auto mixer = AudioController::Get()) mixer->SetMusicVolume(0.75f);
    co_await nextFrame();                      // the hero's model comes with the first one
}

void ExploreContext::StartWorld() {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto actions = hero ? hero->LoadPlayerActions() : std::vector<std::string>();
    if (auto audio = GameAudio()) audio->LoadHeroTraversalSFX(HeroSettingsManager::Get()->GetActiveHeroID(), actions);
    if (hero && GetContextId() == GameContextId::Explore) hero->LoadPosition();                // where this act was left
    PlayMusic();
    auto story = manager<IExploredStory>();
    if (auto radar = RadarManager::Get()) radar->ShowRadar();
    if (auto player = PlayerManager::Get()) {
        player->ShowPlayer();
        auto camera = player->PlayerCamera_ ? player->PlayerCamera_->get<ChaseCamera>() : nullptr;
        if (camera) camera->height = 2.2f;     // above the card of an event
    }
    if (auto tokens = TokenManager::Get()) tokens->SetUpTokenSpawns();         // not where the hero stands now
    auto people = PedestrianManager::Get();
    auto moods = story ? story->PedestrianMoodData() : Map<Mood, int>();
    if (people && story) people->Invite(story->PeopleAbout());
    if (people && !moods.empty()) people->Initialise(moods);   // otherwise the place's own
    if (!story) return;
    story->UpdateStoryPointProgress();
    story->CompleteIssue();
}

// The place's own music for this time of day, or the hero's, or everybody's. Who leaves an event hears it before the street is there, and
// then it goes on.
void ExploreContext::PlayMusic() {
    auto audio = GameAudio();
    if (!audio) return;
    auto heard = AudioController::Get()->CurrentMusic();
    auto piece = heard && heard->isPlaying() ? heard->clip : nullptr;
    float at = piece ? heard->position() : 0;
    auto places = LocationHandler::Get();
    auto* place = places->GetCurrentLocation();
    auto settings = HeroSettingsManager::Get()->GetActiveHeroSettings();
    std::string music = place ? place->GetMusic(places->CurrentTimeofDay()) : "";
    if (music.empty() && settings) music = settings->OverrideTraversalMusic;
    if (music.empty()) audio->PlayMapMusic();
    else audio->PlayMapMusic(music);
    if (piece && heard->clip == piece && heard->position() < at) heard->setPosition(at);
}

// ---- and out

Routine ExploreContext::OnExitContextIEnu(EnumName nextContext) {
    using enum GameContextId;
    auto cover = LoadingScreen::Get();
    if (cover && nextContext == FrontEnd) cover->Show(LOADING_SCREEN_TYPE::DEFAULT);
    if (cover && nextContext == NASVersion01) cover->ShowHeroSpecificScreen(HeroSettingsManager::Get()->GetActiveHeroID());
    if (auto time = object().get<AnalyticsAvgTime>()) time->FinishCountingTime(false);
    if (auto tokens = TokenManager::Get()) {
        tokens->ClearTokenLocations();
        if (nextContext == WordGame) tokens->IsShopShown = true;
    }
    if (auto radar = RadarManager::Get()) radar->HideRadar();
    // The next act has another street, and the tutorial's walk is no act
    bool isOfAct = GetContextId() == Explore && nextContext != IntroPanels;
    if (auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get(); hero && isOfAct) hero->SavePlayerPosition();
    if (auto player = PlayerManager::Get()) player->HidePlayer();

    bool leavesStory = nextContext == FrontEnd || nextContext == IntroPanels || nextContext == GameContextId::ComicViewer;
    if (auto audio = GameAudio(); audio && leavesStory) audio->UnloadTraversalSFX();
    if (leavesStory) co_await LeaveStreet();
    VelmoUIManager::Get()->CloseUiView(View());
    if (auto mixer = AudioController::Get()) mixer->SetMusicVolume(1);
    co_await UnloadPlace(nextContext);
}

Routine ExploreContext::LeaveStreet() {
    if (auto tokens = TokenManager::Get()) tokens->IsShopShown = false;
    if (!scenes().isLoaded(VelmoSceneManager::PlaySetMain)) co_return;
    if (auto story = manager<IExploredStory>()) story->ClearEventMarkers();
    if (auto missions = manager<ITraversalMissions>()) missions->ClearMission();
    co_await VelmoSceneManager::Get()->UnloadAdditiveScene(VelmoSceneManager::PlaySetMain);
}

// Towards the comic of a next issue, the story has moved on to its place already.
Routine ExploreContext::UnloadPlace(EnumName nextContext) {
    auto places = LocationHandler::Get();
    auto sceneManager = VelmoSceneManager::Get();
    bool hasMovedOn = nextContext == GameContextId::IntroPanels;
    auto place = hasMovedOn ? places->PreviousMapSceneName() : places->CurrentMapSceneName();
    co_await sceneManager->UnloadAdditiveScene(place);
    if (hasMovedOn || !scenes().isLoaded(place)) co_return;
    logWarning("WE HAD MORE THAN ONE SCENE OPEN! :(");
    co_await sceneManager->UnloadAdditiveScene(place);
}
