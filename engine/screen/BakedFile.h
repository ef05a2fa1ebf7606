// Reads baked drawings: drawings that were converted to pixels when the game was built.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

// Reads the drawing that begins at `offset` in the file and ends with it. From the versions of different sizes, reads only the one that was
// halved `halvings` times. Throws if the file is damaged.
Pixels readBaked(const std::filesystem::path&, std::size_t offset, int halvings);

}
