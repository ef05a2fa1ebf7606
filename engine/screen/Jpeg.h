// Reads JPEG files, for photographs from the web. The game's own pictures are drawings, and never JPEG files.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

bool isJpeg(std::span<const std::uint8_t> file);
// Reads a JPEG file. Throws if it is damaged, or if the picture is wider or higher than `largest`.
Pixels readJpeg(std::span<const std::uint8_t> file, int largest = largestPicture);

}
