// Camera positions that stories can choose for a panel. They only exist for panels whose layout has several views: in VelmoTheater/Layouts,
// Talk2 shows the same as Talk, but from near. Low cameras show much sky behind the characters, high cameras show much ground.
#pragma once
#include "engine/core/Type.h"

ENUM(PanelCamera, Low, MidLow, Mid, High, ExHigh, Near, Far)
