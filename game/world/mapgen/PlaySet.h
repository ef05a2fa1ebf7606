// Lets the hero walk about in a random city: `./play development PlaySet` generates one.
//
// The themes are in resources/MapThemes/Themes/, their tiles and structures in resources/Themes/, and the props in resources/Props/.
#pragma once
#include "engine/space/ChaseCamera.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/world/mapgen/MapLoader.h"

namespace engine { class Light; }

namespace Tarnwick::PlayerController { class VelmoPlayerController; }

namespace Tarnwick::MapGenerator {

struct ThemeHandler {
    static std::vector<std::shared_ptr<const MapTheme>> Load();                // returns all themes
    static std::shared_ptr<const MapTheme> GetThemeByName(const std::string& name);        // null if no theme has this name
    static std::vector<std::string> GetThemeNames();
};

class MapGenerationController : public VelmoSingleton<MapGenerationController> {
public:
    std::string ThemeNameToLoad;
    Event<> OnMapGenerated;                    // raised when the tiles exist; the navigation mesh and houses follow a moment later

    // Builds a city with the theme ThemeNameToLoad. Returns false and keeps the old city if there is no such theme, or if the theme's grid
    // is too small.
    bool CreateNewMap();
    bool CreateNewMapFromTheme(const std::string& name) { ThemeNameToLoad = name; return CreateNewMap(); }
    void SpawnProps();

    const PlaySetMap& CurrentMap() const { return mCurrentMap; }
    const std::shared_ptr<const MapTheme>& CurrentTheme() const { return mCurrentTheme; }
    const MapGridScan& Scan() const { return mScan; }          // the ground before houses were built on it
    Ref<MapTile> StartTile() const { return mLoaded.start; }
    Ref<MapTile> EndTile() const { return mLoaded.end; }
    DESCRIBED(MapGenerationController);

private:
    Routine Build();

    PlaySetMap mCurrentMap;
    std::shared_ptr<const MapTheme> mCurrentTheme;
    LoadedMap mLoaded;
    MapGridScan mScan;
};

class PlaySetLighting : public VelmoSingleton<PlaySetLighting> {               // gives the city the light that its theme defines
public:
    Ref<Light> DirectionalLight_;
    Ref<Object> Lantern_;                      // the hero's lantern; shown if the theme's name contains "Indoor"

    void SetUp(const MapTheme&);
    DESCRIBED(PlaySetLighting);
};

class PlaySetController : public VelmoSingleton<PlaySetController> {
public:
    Ref<PlayerController::VelmoPlayerController> Player_;
    std::string FirstTheme;                    // name of the theme of the first city

    void LoadNewGame(std::string themeName);
    DESCRIBED(PlaySetController);

private:
    void Started() override { if (!FirstTheme.empty()) LoadNewGame(FirstTheme); }
    void StartGame();
    void SetUpPlayer(Vector3 position, Vector3 forward);
};

// Belongs on the hero's object. In the last metre before the point to which the hero runs, it slows the hero down to a walk.
class PlaySetPlayerController : public Component {
    void LateStep(float) override;
    DESCRIBED(PlaySetPlayerController);
};

// A camera that follows the hero. The camera's position in the scene file is the offset that it keeps from the hero. Houses between the
// camera and the hero fold flat, and other things between them become transparent.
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
