// Reads baked drawings: drawings that were converted to pixels when the game was built.
#pragma once
#include "engine/screen/Pixels.h"

namespace engine {

// Reads the drawing that fills the file from `offset` to the end. The file contains the drawing in several sizes: reads only the one that
// was halved `halvings` times. Throws if the file is damaged.
Pixels readBaked(const std::filesystem::path&, std::size_t offset, int halvings);

}
