#include "game/world/mapgen/PlaySet.h"
#include "engine/core/Describe.h"
#include "engine/core/Parts.h"
#include "engine/core/Routine.h"
#include "engine/resources/Records.h"
#include "engine/resources/Resources.h"
#include "engine/space/Agent.h"
#include "engine/space/House.h"
#include "engine/space/Light.h"
#include "engine/space/NavigationMesh.h"
#include "engine/space/Space.h"
#include "game/world/mapgen/MapGenerator.h"
#include "game/world/player/VelmoPlayerController.h"

namespace Tarnwick::MapGenerator {

DESCRIBE(MapGenerationController, MEMBER(ThemeNameToLoad), OPERATION(SpawnProps))
DESCRIBE(PlaySetLighting, MEMBER_AS(DirectionalLight_, "DirectionalLight"), MEMBER_AS(Lantern_, "Lantern"))
DESCRIBE(PlaySetController, MEMBER_AS(Player_, "Player"), MEMBER(FirstTheme), OPERATION_WITH(LoadNewGame, std::string))
DESCRIBE(PlaySetPlayerController)
DESCRIBE(PlaySetPlayerCamera, MEMBER_AS(Player_, "Player"), MEMBER_AS(SnapSpeed_, "SnapSpeed"))

// ---- themes

namespace { constexpr std::string_view themes = "MapThemes/Themes"; }

std::vector<std::shared_ptr<const MapTheme>> ThemeHandler::Load() { return recordsIn<MapTheme>(themes); }

std::shared_ptr<const MapTheme> ThemeHandler::GetThemeByName(const std::string& name) {
    auto path = std::string(themes) + "/" + name;
    return !name.empty() && hasResource(path, ".xml") ? sharedRecord<MapTheme>(path) : nullptr;
}

std::vector<std::string> ThemeHandler::GetThemeNames() {
    std::vector<std::string> names;
    for (auto& theme : Load()) names.push_back(theme->Name);
    return names;
}

// ---- building a city

bool MapGenerationController::CreateNewMap() {
    if (ThemeNameToLoad.empty()) return false;
    auto theme = ThemeHandler::GetThemeByName(ThemeNameToLoad);
    if (!theme) return logError("There is no theme '" + ThemeNameToLoad + "', only " + listed(ThemeHandler::GetThemeNames())), false;
    auto map = MapGenerator(*theme).GenerateMap();
    if (!map) return false;

    if (mLoaded.root) mLoaded.root->destroyNow();
    stopRoutines();
    mCurrentTheme = theme;
    mCurrentMap = std::move(*map);
    mCurrentMap.Name = theme->Name.str();
    mCurrentMap.TileSize = theme->TileSize;
    mLoaded = LoadMap(mCurrentMap, *theme);
    start(Build());
    OnMapGenerated();
    return true;
}

Routine MapGenerationController::Build() {
    constexpr double pause = 0.1;
    co_await seconds(pause);
    mScan = ScanMap(mCurrentMap, *mCurrentTheme);
    co_await seconds(pause);
    mLoaded.root->add<NavigationMesh>();
    co_await seconds(pause);
    SpawnStructures(mLoaded, GetStructureLocations(mScan), *mCurrentTheme);
}

void MapGenerationController::SpawnProps() {
    for (auto& tile : mLoaded.MapTiles) if (tile) tile->SpawnProps(3, mCurrentTheme->ResourceFolder.str());
}

// ---- walking through the city

void PlaySetController::LoadNewGame(std::string themeName) {
    auto maps = MapGenerationController::Get();
    if (maps && maps->CreateNewMapFromTheme(themeName)) StartGame();
    else logError("Failed to create a New Map");
}

void PlaySetController::StartGame() {
    auto maps = MapGenerationController::Get();
    maps->SpawnProps();
    if (auto start = maps->StartTile()) SetUpPlayer(start->GetStartLocation(), start->GetStartForwardRotation());
    if (auto light = PlaySetLighting::Get()) light->SetUp(*maps->CurrentTheme());
}

void PlaySetController::SetUpPlayer(Vector3 position, Vector3 forward) {
    if (!Player_) return;
    constexpr float high = 10;
    Vector3 above(position.x, high, position.z);
    auto ground = space().hit(above, {0, -1, 0}, 2 * high, {"Ground"});
    Player_->Reset(ground ? ground->point : above, -forward);
}

void PlaySetPlayerController::LateStep(float) {
    constexpr float slowest = 0.3f;
    auto hero = object().get<PlayerController::VelmoPlayerController>();
    auto agent = object().get<Agent>();
    bool walks = !agent->isStopped() && hero->CurrentActionState() == PlayerController::ActionState::Default;
    float speedFactor = walks ? std::min(1.f, (agent->destination() - hero->GetPosition()).length()) : 1;
    hero->SetMovementSpeed(hero->RunSpeed_ * speedFactor);
    if (auto figure = hero->CharacterAnimator()) figure->speed = std::max(slowest, speedFactor);
}

void PlaySetLighting::SetUp(const MapTheme& theme) {
    if (Lantern_) Lantern_->setActive(theme.Name.str().find("Indoor") != std::string::npos);
    if (!DirectionalLight_) return;
    DirectionalLight_->hour = theme.Hour;
    DirectionalLight_->isFoggy = theme.UseFog;
    DirectionalLight_->isWinter = theme.IsWinter;
    auto& sun = theme.DirectionalLightColor;
    float intensity = theme.DirectionalLightIntensity;
    DirectionalLight_->sunlight = {sun.r * intensity, sun.g * intensity, sun.b * intensity, sun.a};
    DirectionalLight_->shade = theme.AmbientLightColor;
    DirectionalLight_->haze = theme.FogColor;
    DirectionalLight_->upperSky = theme.SkyColor;
}

void PlaySetPlayerCamera::LateStep(float seconds) {
    if (!Player_) return;
    auto cameraPosition = transform().worldPosition(), hero = Player_->transform.worldPosition();
    transform().setWorldPosition(mix(cameraPosition, hero + mDefaultPosition, std::min(1.0f, seconds * SnapSpeed_)));
    // Folds the houses between the camera and the hero flat, so that the player sees the hero.
    Vector3 toHero = hero + Vector3(0, 1, 0) - cameraPosition;
    for (auto& hit : space().hits(cameraPosition, toHero.normalized(), toHero.length() - 0.5f))
        if (auto house = hit.collider->object().get<House>()) house->fold();
    mThings.fade(transform(), hero, seconds);
}

}
