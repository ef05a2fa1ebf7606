// How strongly a face shows an expression.
#pragma once
#include "engine/core/Type.h"

ENUM(CharacterBlendShape, Fear, Happy, Determined, Angry, Eyebrows, Sad, Shocked, Joy, Blink, Thinking)

struct BlendShapeSetting {
    ::CharacterBlendShape CharacterBlendShape{};
    float Value = 0;
    DESCRIBED(BlendShapeSetting);
};
