// Camera positions that stories can choose for a panel. Only panels whose layout also has a near view can use them: in
// VelmoTheater/Layouts, Talk2 is the near view of Talk. Low cameras show much sky behind the characters, high cameras show much ground.
#pragma once
#include "engine/core/Type.h"

ENUM(PanelCamera, Low, MidLow, Mid, High, ExHigh, Near, Far)
