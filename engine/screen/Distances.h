// Computes the distance of each pixel from the edge of a shape.
#pragma once
#include <cstdint>
#include <vector>

namespace engine {

// `covered` tells how much of each pixel the shape covers, 0 to 255. Returns the distances in pixels: negative inside the shape.
std::vector<float> distances(int width, int height, const std::vector<std::uint8_t>& covered);

}
