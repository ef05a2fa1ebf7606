#include "game/world/ExploreContext.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/space/ChaseCamera.h"
#include "engine/space/Light.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/audio/AudioController.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/services/analytics/AnalyticsAvgTime.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/ambience/PlayerManager.h"
#include "game/world/collectables/CollectableManager.h"
#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/player/VelmoPlayerController.h"
#include "game/world/tokens/TokenManager.h"
#include "game/world/view/RadarManager.h"
#include <algorithm>
#include <stdexcept>

DESCRIBE(ExploreContext)

// Chooses the hero, the place, the time of day and an event. Example for `words`: "lumira Pond Night G_121". Each word can be left out, but
// a time of day needs a place before it. If no place has been chosen yet, the default is High Street by day.
void ExploreContext::ChooseForShortcut(std::vector<std::string>& words) {
    auto places = LocationHandler::Get();
    auto take = [&] {
        auto word = words.empty() ? "" : words.front();
        if (!words.empty()) words.erase(words.begin());
        return word;
    };
    auto heroes = HeroSettingsManager::Get();
    if (!words.empty() && heroes->GetHeroSettingsByID(words.front())) heroes->SetHero(take());
    auto hasPlace = [&](auto& region) {        // true if the first word is a place of this region
        return std::ranges::any_of(region->MapLocations, [&](auto& place) { return !words.empty() && place.LocationID == words.front(); });
    };
    if (auto region = std::ranges::find_if(MapData::All(), hasPlace); region != MapData::All().end()) {
        auto place = take();
        // True if the next word can be a time: ids of events contain a "_", times don't.
        bool isTimeNext = !words.empty() && words.front().find('_') == std::string::npos;
        places->SetCurrentRegion((*region)->RegionID.str(), place, isTimeNext ? take() : "Day");
    }
    if (!places->GetCurrentLocation()) places->SetCurrentRegion("City", "HighStreet", TimeOfDay::Day);
    auto story = manager<IMissions>();
    if (!words.empty() && story) story->TryEvent(take());
}

// ---- entering the mode

Routine ExploreContext::OnEnterContextIEnu() {
    auto loadingScreen = LoadingScreen::Get();
    auto heroes = HeroSettingsManager::Get();
    if (loadingScreen) loadingScreen->ShowHeroSpecificScreen(heroes->GetActiveHeroID());
    co_await nextFrame(); // showing the loading page takes long enough for one frame, so the rest begins in the next one
    Onboarding::OnboardingManager::Get()->Initialize();
    VelmoUIManager::Get()->OpenUIView(View());
    auto story = manager<IMissions>();
    bool wasInEvent = GameContextManager::Get()->ComesFrom(GameContextId::NASVersion01);
    if (story && heroes->GetActiveHero() && wasInEvent) story->ShowProgressPopUp();
    if (auto time = object().get<AnalyticsAvgTime>()) time->StartCountingTime();

    co_await LoadPlace();
    StartWorld();
    if (loadingScreen) loadingScreen->Hide();
}

// Hides or shows the street objects that the story names. For example, a story about a bus that can't stop hides the bus at the bus stop.
static void SetUpStreetObjects() {
    auto story = manager<IMissions>();
    if (!story) return;
    for (auto& [name, isThere] : story->ObjectVisibility()) {
        if (name == "Shadows") {
            for (auto& light : World::current().findAll<Light>()) light->hasShadows = isThere;
            continue;
        }
        Ref<Object> streetObject;
        for (auto& root : scenes().active().roots()) if (!streetObject) streetObject = root->find(name);
        if (streetObject) streetObject->setActive(isThere);
        else logWarning("The story's ObjectVisibility contains " + name + ", but this street has no object with this name.");
    }
}

Routine ExploreContext::LoadPlace() {
    auto sceneManager = VelmoSceneManager::Get();
    auto place = LocationHandler::Get()->CurrentMapSceneName();
    bool isLoaded = co_await sceneManager->LoadSceneAdditivelyAsync(place);
    if (!isLoaded) throw std::runtime_error("the scene '" + place + "' of the current place can't be loaded");
    sceneManager->SetSceneActive(place);
    SetUpStreetObjects();
    if (!scenes().isLoaded(VelmoSceneManager::PlaySetMain)) co_await sceneManager->LoadSceneAdditivelyAsync(VelmoSceneManager::PlaySetMain);
    auto missions = manager<IMissions>();
    if (auto covers = CollectableManager::Get(); missions && missions->IsSandboxModeOn()) {
        covers->InitialiseCollectables();
        covers->SpawnCollectables();
    }
    if (auto mixer = AudioController::Get()) mixer->SetMusicVolume(0.75f);
    co_await nextFrame();                      // waits for the hero's model, which is created in the first frame after loading
}

void ExploreContext::StartWorld() {
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto actions = hero ? hero->LoadPlayerActions() : std::vector<std::string>();
    if (auto audio = GameAudio()) audio->LoadHeroTraversalSFX(HeroSettingsManager::Get()->GetActiveHeroID(), actions);
    // Puts the hero where the hero was when the player left this act.
    if (hero && GetContextId() == GameContextId::Explore) hero->LoadPosition();
    PlayMusic();
    auto story = manager<IMissions>();
    if (auto radar = RadarManager::Get()) radar->ShowRadar();
    if (auto player = PlayerManager::Get()) {
        player->ShowPlayer();
        auto camera = player->PlayerCamera_ ? player->PlayerCamera_->get<ChaseCamera>() : nullptr;
        if (camera) camera->height = 2.2f;     // the camera is lower than usual, so that the event's card doesn't cover the hero
    }
    // Must follow LoadPosition(), because coins may only appear away from the hero.
    TokenManager::Get()->SetUpTokenSpawns();
    auto people = PedestrianManager::Get();
    auto moods = story ? story->PedestrianMoodData() : Map<Mood, int>();
    if (people && story) people->Invite(story->StreetCharacters());
    if (people && !moods.empty()) people->Initialise(moods);   // without moods from the story, the pedestrians keep those of the place
    if (!story) return;
    story->UpdateStoryPointProgress();
    story->CompleteIssue();
}

// Plays the place's own music for this time of day. If there is none, it plays the hero's music, or else the default one.
void ExploreContext::PlayMusic() {
    auto audio = GameAudio();
    if (!audio) return;
    auto places = LocationHandler::Get();
    auto* place = places->GetCurrentLocation();
    auto settings = HeroSettingsManager::Get()->GetActiveHeroSettings();
    std::string music = place ? place->GetMusic(places->CurrentTimeofDay()) : "";
    if (music.empty() && settings) music = settings->OverrideTraversalMusic;
    if (music.empty()) audio->PlayMapMusic();
    else audio->PlayMapMusic(music);
}

// ---- leaving the mode

Routine ExploreContext::OnExitContextIEnu(EnumName nextContext) {
    using enum GameContextId;
    auto loadingScreen = LoadingScreen::Get();
    if (loadingScreen && nextContext == FrontEnd) loadingScreen->Show(LOADING_SCREEN_TYPE::DEFAULT);
    if (loadingScreen && nextContext == NASVersion01) loadingScreen->ShowHeroSpecificScreen(HeroSettingsManager::Get()->GetActiveHeroID());
    if (auto time = object().get<AnalyticsAvgTime>()) time->FinishCountingTime(false);
    TokenManager::Get()->ClearTokenLocations();
    if (auto radar = RadarManager::Get()) radar->HideRadar();
    // Saves where the hero stands, so that the player can continue there. There are two exceptions. The tutorial, whose mode is derived
    // from this one, has no acts. And if the next mode is IntroPanels, the story's next act has already begun, in another street.
    bool canContinueHere = GetContextId() == Explore && nextContext != IntroPanels;
    if (auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get(); hero && canContinueHere) hero->SavePlayerPosition();
    if (auto player = PlayerManager::Get()) player->HidePlayer();

    bool leavesStory = nextContext == FrontEnd || nextContext == IntroPanels || nextContext == GameContextId::ComicViewer;
    if (auto audio = GameAudio(); audio && leavesStory) audio->UnloadTraversalSFX();
    if (leavesStory) co_await LeaveStreet();
    VelmoUIManager::Get()->CloseUiView(View());
    if (auto mixer = AudioController::Get()) mixer->SetMusicVolume(1);
    co_await UnloadPlace(nextContext);
}

Routine ExploreContext::LeaveStreet() {
    if (!scenes().isLoaded(VelmoSceneManager::PlaySetMain)) co_return;
    if (auto story = manager<IMissions>()) story->ClearEventMarkers();
    if (auto missions = manager<IMissions>()) missions->ClearMission();
    co_await VelmoSceneManager::Get()->UnloadAdditiveScene(VelmoSceneManager::PlaySetMain);
}

// Unloads the scene of the place. If the next mode is IntroPanels, the story has already selected the place of the next act. Then the
// previously selected place is unloaded.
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
