// How the game starts, in a window as well as in a journey.
#pragma once
#include "engine/core/Host.h"
#include <filesystem>
#include <string>
#include <vector>

namespace engine { class World; }

engine::Host gameHost(engine::Build, const std::filesystem::path& dataFolder);
void launch(engine::World&, std::vector<std::string> scenes = {});           // none: the game's first one
std::string currentMode();                     // "FrontEnd"; empty before there is one
