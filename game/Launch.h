// How the game starts, in a window as well as in a journey.
#pragma once
#include "engine/core/Host.h"
#include <filesystem>
#include <string>
#include <vector>

namespace engine { class World; }

engine::Host gameHost(engine::Build, const std::filesystem::path& dataFolder);

// Where: other scenes than the game's first; or a mode and, if need be, one of its screens, without the way there: {"FrontEnd", "MapScreen"}.
// None: as players start it.
void launch(engine::World&, const std::vector<std::string>& where = {});
std::string currentMode();                     // "FrontEnd"; empty before there is one
