// Finds the visible edge of a drawing, so that hands and marks can touch what it shows.
#pragma once
#include "engine/core/Vector.h"
#include <string_view>
#include <vector>

namespace engine {

class Drawing;

// Returns points on the outer edge of a drawing, from (0, 0) at the lower left to (1, 1) at the upper right. The edge is the dark outline, if
// there is one: a white border around it doesn't count. Empty if the drawing isn't from a resource file.
const std::vector<Vector2>& outlineOf(const Drawing&);
std::string_view pathOf(const Drawing&);       // the path from which the drawing was loaded, or an empty text

}
