// Reads baked drawings: drawings that were converted to pixels when the game was built.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

// Reads the drawing that begins at `offset` in the file, with its size halved `halvings` times. Only this version is read. Throws if it is
// damaged.
Pixels readBaked(const std::filesystem::path&, std::size_t offset, int halvings);

}
