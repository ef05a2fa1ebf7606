// Unloads all scenes but these, and also what is still on its way in: a game that starts, a mode that is entered.
#pragma once
#include "game/Game.h"
#include <vector>

Routine KeepOnly(std::vector<std::string> sceneNames);
