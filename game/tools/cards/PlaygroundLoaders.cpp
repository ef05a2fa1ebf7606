// Components for developers who want to test a street, an event or an encounter in a separate scene. Add one of them to an object in this
// scene: when the scene starts, the component loads what the scene needs. The game's global managers must be loaded, too (./play
// development 05_GlobalManagers MyStreet).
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

// Loads the hero into this scene.
class NASPlaygroundLoader : public Component {
public:
    Ref<Object> CharacterModel_;               // model of the hero to create; null: the model of the active hero

protected:
    void Started() override {
        auto heroes = HeroSettingsManager::Get();
        if (!heroes->GetActiveHero()) heroes->SetHero(HeroSettingsManager::DefaultHeroID);
        start(OpenView());
        scenes().load("03_Audio");
        start(LoadPlaySetMain());
    }

    // Creates the hero; called as soon as this is possible.
    virtual void PlaySetMainLoaded() {
        auto player = PlayerController::VelmoPlayerController::Get();
        player->SetInPlaygroundMode();
        player->SpawnCharacter(false, CharacterModel_);
        player->PerformHeroLanding();
    }

private:
    Routine OpenView() {
        bool isLoaded = co_await scenes().load("12_UI");
        if (isLoaded) VelmoUIManager::Get()->OpenUIView(ViewID::TraversalView);
    }
    Routine LoadPlaySetMain() {
        bool isLoaded = co_await scenes().load(VelmoSceneManager::PlaySetMain);
        if (isLoaded) PlaySetMainLoaded();
    }
    DESCRIBED(NASPlaygroundLoader);
};

// Loads the hero, and sets up a test run, whose results don't count.
class VARORAPlaygroundLoader : public NASPlaygroundLoader {
public:
    QuenorHeroID HeroId_{};
    bool TestOnBoarding_ = true;               // true: the run uses the hero's tutorial deck
    Model::RunType RunType_{};
    Text VARORARunId_;

private:
    void PlaySetMainLoaded() override {
        NASPlaygroundLoader::PlaySetMainLoaded();
        auto& decks = Controller::PickACardDesignerDataManager::Get()->HeroDecksCollection;
        auto deck = TestOnBoarding_ ? decks.GetFTUDeck(HeroId_) : decks.GetNoneFTUHeroDeck(HeroId_);
        if (!deck) {
            std::string kind = TestOnBoarding_ ? "tutorial" : "normal";
            return logError("The test run can't start: " + std::string(nameOf(HeroId_)) + " has no " + kind + " deck.");
        }
        GamePlay::VARORARunManager::Get()->SetUpEventPlaygroundRun(RunType_, VARORARunId_, HeroId_, deck->UniqueDeckId);
    }
    DESCRIBED(VARORAPlaygroundLoader);
};

// Loads the scene SceneToLoad_ in addition to the current one.
class VARORATraversalLoader : public Component {
public:
    Text SceneToLoad_;

private:
    void Started() override {
        if (scenes().canLoad(SceneToLoad_.str())) scenes().load(SceneToLoad_);
        else logError("The scene " + SceneToLoad_.str() + " doesn't exist or hasn't been added to build settings!");
    }
    DESCRIBED(VARORATraversalLoader);
};

DESCRIBE(NASPlaygroundLoader, MEMBER(CharacterModel_))
DESCRIBE(VARORAPlaygroundLoader, BASE(NASPlaygroundLoader), MEMBER(HeroId_), MEMBER(TestOnBoarding_), MEMBER(RunType_),
    MEMBER(VARORARunId_))
DESCRIBE(VARORATraversalLoader, MEMBER(SceneToLoad_))

}
