// The position and direction of a speech bubble's tail, relative to the middle of the bubble's place (DialogLocation).
#pragma once
#include "engine/core/Vector.h"

struct WritersToolBubbleTail {
    engine::Vector2 Position;
    engine::Quaternion Rotation{0, 0, 0, 0};
    float Length = 0;
    bool HasMoved = false;                 // true if a writer has placed the tail

    static WritersToolBubbleTail Between(engine::Vector2 base, engine::Vector2 tip, bool isFlipped = false);
    engine::Vector2 Tip() const;
    bool IsFlipped() const;                // true if the tail is mirrored, so that it bends to the other side
    DESCRIBED(WritersToolBubbleTail);
};
