// Pages are designed for an aspect ratio of 4:3 or more. A narrower window, for example one that fills half the display, has dark bars
// above and below the game. Without them, the sides of the pages would be cut off.
#pragma once
#include "engine/core/Vector.h"
#include <algorithm>

namespace engine {

constexpr Colour darkBarColour{0.14f, 0.09f, 0.2f, 1};         // like ink

// Returns the height of each bar in a window of this size, in pixels.
constexpr int darkBarHeight(int width, int height) { return std::max(0, (height - width * 3 / 4 + 1) / 2); }

}
