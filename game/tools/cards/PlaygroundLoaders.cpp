#include "game/tools/cards/PlaygroundLoaders.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/VelmoUIManager.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::NASPickACard::View {

DESCRIBE(NASPlaygroundLoader, MEMBER(CharacterModel_))
DESCRIBE(VARORAPlaygroundLoader, BASE(NASPlaygroundLoader), MEMBER(HeroId_), MEMBER(TestOnBoarding_), MEMBER(RunType_),
    MEMBER(VARORARunId_))
DESCRIBE(VARORATraversalLoader, MEMBER(SceneToLoad_))

void NASPlaygroundLoader::Started() {
    auto heroes = HeroSettingsManager::Get();
    if (!heroes->GetActiveHero()) heroes->SetHero(HeroSettingsManager::DefaultHeroID);
    start(OpenView());
    scenes().load("03_Audio");
    start(LoadPlaySetMain());
}

Routine NASPlaygroundLoader::OpenView() {
    bool isLoaded = co_await scenes().load("12_UI");
    if (isLoaded) VelmoUIManager::Get()->OpenUIView(ViewID::TraversalView);
}

Routine NASPlaygroundLoader::LoadPlaySetMain() {
    bool isLoaded = co_await scenes().load(VelmoSceneManager::PlaySetMain);
    if (isLoaded) PlaySetMainLoaded();
}

void NASPlaygroundLoader::PlaySetMainLoaded() {
    auto player = PlayerController::VelmoPlayerController::Get();
    player->SetInPlaygroundMode();
    player->SpawnCharacter(false, CharacterModel_);
    player->PerformHeroLanding();
}

void VARORAPlaygroundLoader::PlaySetMainLoaded() {
    NASPlaygroundLoader::PlaySetMainLoaded();
    auto& decks = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection;
    auto deck = TestOnBoarding_ ? decks.GetFTUDeck(HeroId_) : decks.GetNoneFTUHeroDeck(HeroId_);
    if (!deck) {
        std::string kind = TestOnBoarding_ ? "tutorial" : "normal";
        return logError("The test run can't start: " + std::string(nameOf(HeroId_)) + " has no " + kind + " deck.");
    }
    GamePlay::VARORARunManager::Get()->SetUpEventPlaygroundRun(RunType_, VARORARunId_, HeroId_, deck->UniqueDeckId);
}

void VARORATraversalLoader::Started() {
    if (scenes().canLoad(SceneToLoad_.str())) scenes().load(SceneToLoad_);
    else logError("The scene " + SceneToLoad_.str() + " doesn't exist or hasn't been added to build settings!");
}

}
