// How much of an expression a face shows.
#pragma once
#include "engine/core/Type.h"

ENUM(CharacterBlendShape, Fear, Happy, Determined, Angry, Eyebrows, Sad, Shocked, Joy, Blink, Thinking)

struct BlendShapeSetting {
    ::CharacterBlendShape CharacterBlendShape{};
    float Value = 0;
    DESCRIBED(BlendShapeSetting);
};
