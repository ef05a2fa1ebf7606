// How far each pixel of a shape is from its edge.
#pragma once
#include <cstdint>
#include <vector>

namespace engine {

// From how much of each pixel is covered, 0 to 255, to distances in pixels: negative inside.
std::vector<float> distances(int width, int height, const std::vector<std::uint8_t>& covered);

}
