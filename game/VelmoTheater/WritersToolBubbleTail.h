// Where a speech bubble's tail is, seen from the bubble.
#pragma once
#include "engine/core/Vector.h"

struct WritersToolBubbleTail {
    engine::Vector2 Position;
    engine::Quaternion Rotation{0, 0, 0, 0};
    float Length = 0;
    bool HasMoved = false;                 // a writer has placed it

    static WritersToolBubbleTail Between(engine::Vector2 base, engine::Vector2 tip, bool isFlipped = false);
    engine::Vector2 Tip() const;
    bool IsFlipped() const;                // it bends to the other side
    DESCRIBED(WritersToolBubbleTail);
};
