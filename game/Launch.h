// How the game starts, in a window as well as in a journey.
#pragma once
#include "engine/core/Host.h"
#include <filesystem>
#include <string>
#include <vector>

namespace engine { class World; }

bool isForMakers();                            // not in a game that is given away, which has nothing for developers
engine::Host gameHost(engine::Build, const std::filesystem::path& dataFolder);

// Where: other scenes than the game's first; or a mode and, if need be, what is chosen on the way there, or one of its screens:
// {"PAC_Run", "Run_Evening", "lumira"}, {"FrontEnd", "MapScreen"}.
// None: as players start it.
void launch(engine::World&, const std::vector<std::string>& where = {});
std::string currentMode();                     // "FrontEnd"; empty before there is one
