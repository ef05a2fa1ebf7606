// From where a story's panel is seen, when it says so: VelmoTheater/Layouts has most panels from near and from far. From below there is
// much sky behind people, from above much ground.
#pragma once
#include "engine/core/Type.h"

ENUM(PanelCamera, Low, MidLow, Mid, High, ExHigh, Near, Far)
