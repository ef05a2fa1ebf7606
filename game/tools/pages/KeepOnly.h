// Unloads all scenes except the given ones, including those that are still being loaded. This takes several frames: it ends when no other
// scene has appeared for a few frames.
#pragma once
#include "game/Game.h"
#include <vector>

Routine KeepOnly(std::vector<std::string> sceneNames);
