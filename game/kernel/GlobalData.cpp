#include "game/kernel/GlobalData.h"
#include "engine/core/Describe.h"

DESCRIBE(GlobalData)
