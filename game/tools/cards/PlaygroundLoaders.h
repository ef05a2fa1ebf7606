// Components for developers who want to test a street, an event or an encounter in a separate scene. Add one of them to an object in this
// scene: when the scene starts, the component loads what the scene needs. The game's global managers must be loaded, too (./play
// development 05_GlobalManagers MyStreet).
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Enums.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::View {

// Loads the hero into this scene.
class NASPlaygroundLoader : public Component {
public:
    Ref<Object> CharacterModel_;               // model of the hero to create; null: the model of the active hero

protected:
    void Started() override;
    virtual void PlaySetMainLoaded();          // creates the hero; called as soon as this is possible

private:
    Routine OpenView();
    Routine LoadPlaySetMain();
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
    void PlaySetMainLoaded() override;
    DESCRIBED(VARORAPlaygroundLoader);
};

// Loads the scene SceneToLoad_ in addition to the current one.
class VARORATraversalLoader : public Component {
public:
    Text SceneToLoad_;

private:
    void Started() override;
    DESCRIBED(VARORATraversalLoader);
};

}
