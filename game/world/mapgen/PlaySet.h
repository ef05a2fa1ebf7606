// Plays in a city that was never there before: `./play development PlaySet` draws one, and the hero walks about in it.
//
// Themes are in resources/MapThemes/Themes/, what they are built of in resources/Themes/ and Props/.
#pragma once
#include "engine/space/ChaseCamera.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/world/mapgen/MapLoader.h"

namespace engine { class Light; }

namespace Tarnwick::PlayerController { class VelmoPlayerController; }

namespace Tarnwick::MapGenerator {

struct ThemeHandler {
    static std::vector<std::shared_ptr<const MapTheme>> Load();                // all of them
    static std::shared_ptr<const MapTheme> GetThemeByName(const std::string& name);        // or none
    static std::vector<std::string> GetThemeNames();
};

class MapGenerationController : public VelmoSingleton<MapGenerationController> {
public:
    std::string ThemeNameToLoad;
    Event<> OnMapGenerated;                    // its tiles are there; where one can walk, and houses, follow in a moment

    // False, with the old city still there, when there is no such theme or nobody could walk through it.
    bool CreateNewMap();
    bool CreateNewMapFromTheme(const std::string& name) { ThemeNameToLoad = name; return CreateNewMap(); }
    void SpawnProps();

    const PlaySetMap& CurrentMap() const { return mCurrentMap; }
    const std::shared_ptr<const MapTheme>& CurrentTheme() const { return mCurrentTheme; }
    Ref<MapTile> StartTile() const { return mLoaded.start; }
    Ref<MapTile> EndTile() const { return mLoaded.end; }
    DESCRIBED(MapGenerationController);

private:
    Routine Build();

    PlaySetMap mCurrentMap;
    std::shared_ptr<const MapTheme> mCurrentTheme;
    LoadedMap mLoaded;
};

class PlaySetLighting : public VelmoSingleton<PlaySetLighting> {               // as the theme has it
public:
    Ref<Light> DirectionalLight_;
    Ref<Object> Lantern_;                      // the hero carries it where the theme's name says "Indoor"

    void SetUp(const MapTheme&);
    DESCRIBED(PlaySetLighting);
};

class PlaySetController : public VelmoSingleton<PlaySetController> {
public:
    Ref<PlayerController::VelmoPlayerController> Player_;
    std::string FirstTheme;                    // to begin with

    void LoadNewGame(std::string themeName);
    DESCRIBED(PlaySetController);

private:
    void Started() override { if (!FirstTheme.empty()) LoadNewGame(FirstTheme); }
    void StartGame();
    void SetUpPlayer(Vector3 position, Vector3 forward);
};

// Beside the hero, whose last metre is a walk.
class PlaySetPlayerController : public Component {
    void LateStep(float) override;
    DESCRIBED(PlaySetPlayerController);
};

// Follows the hero from where it stood at first, and never loses sight of them.
class PlaySetPlayerCamera : public Component {
public:
    Ref<Object> Player_;
    float SnapSpeed_ = 2;
    DESCRIBED(PlaySetPlayerCamera);

private:
    void Started() override { mDefaultPosition = transform().worldPosition(); }
    void LateStep(float seconds) override;

    Vector3 mDefaultPosition;
    ThingsInTheWay mThings;
};

}
