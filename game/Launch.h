// Starts the game. It can run in a window, or in a journey: an automatic playthrough (see tests/journeys).
#pragma once
#include "engine/core/Host.h"
#include <filesystem>
#include <string>
#include <vector>

namespace engine { class World; }

bool isForMakers();                            // false in builds for players, which don't contain the developers' tools
engine::Host gameHost(engine::Build, const std::filesystem::path& dataFolder);
// Makes tools save in the project's resources, also if the developer has added a folder with TARNWICK_RESOURCES. Without this, they save in
// the first resource folder. Tests need that, because they must not change the project.
void saveInProject(engine::World&);

// `where` says where the game starts. It can contain the names of scenes, which are loaded instead of the first scene. Or it contains a
// mode, followed by arguments for this mode: {"PAC_Run", "Run_Evening", "lumira"} or {"FrontEnd", "MapScreen"}. If it is empty, the game
// starts as it does for players.
void launch(engine::World&, const std::vector<std::string>& where = {});
std::string currentMode();                     // returns, for example, "FrontEnd"; empty before the first mode
