// Photographs from the web. What the game is made of are drawings, and has none.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

bool isJpeg(std::span<const std::uint8_t> file);
Pixels readJpeg(std::span<const std::uint8_t> file, int largest = largestPicture);         // throws when it is damaged, or larger

}
