#include "game/VelmoTheater/BlendShapeSetting.h"
#include "engine/core/Describe.h"

DESCRIBE(BlendShapeSetting, MEMBER(CharacterBlendShape), MEMBER(Value))
