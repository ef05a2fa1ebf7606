// Drawings that were baked when the game was built, as they lie on the disk.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

// Halved so often, and nothing else is read. `start` is where the drawing begins in a file that holds more. Throws when it is damaged.
Pixels readBaked(const std::filesystem::path&, std::size_t start, int halvings);

}
