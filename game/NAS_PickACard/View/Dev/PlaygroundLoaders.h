// For those who build streets, events and encounters: on an object of a scene of their own, these bring what it needs when it starts. The
// game's global managers are loaded beside it (./play development 05_GlobalManagers MyStreet).
#pragma once
#include "game/Game.h"
#include "game/NAS_PickACard/Model/Enums.h"

enum class QuenorHeroID : int;

namespace Tarnwick::NASPickACard::View {

// Lands a hero in this scene.
class NASPlaygroundLoader : public Component {
public:
    Ref<Object> CharacterModel_;               // none: the hero who is played

protected:
    void Started() override;
    virtual void PlaySetMainLoaded();          // the hero can come

private:
    Routine OpenView();
    Routine LoadPlaySetMain();
    DESCRIBED(NASPlaygroundLoader);
};

// And in a run in which nothing counts.
class VARORAPlaygroundLoader : public NASPlaygroundLoader {
public:
    QuenorHeroID HeroId_{};
    bool TestOnBoarding_ = true;               // with the cards of the hero's first run
    Model::RunType RunType_{};
    Text VARORARunId_;

private:
    void PlaySetMainLoaded() override;
    DESCRIBED(VARORAPlaygroundLoader);
};

class VARORATraversalLoader : public Component {
public:
    Text SceneToLoad_;

private:
    void Started() override;
    DESCRIBED(VARORATraversalLoader);
};

}
