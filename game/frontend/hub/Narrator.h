// The narrator of the front end's pages, who speaks from the corner and waits for a tap after each line.
#pragma once
#include "game/Game.h"
#include <string>

// A dialog of the game's tables. `onClose` is called after its last line; at once, when there is no such dialog or no narrator.
// It speaks at the bottom; in the middle, where something at the bottom is explained.
void Narrate(const std::string& dialogId, Action onClose, bool isAtBottom = true);
bool CanNarrate(const std::string& dialogId);
