// Moves a value towards a goal. The closer the value is, the more slowly it moves.
#pragma once
#include <algorithm>
#include <cmath>

// Call this in each frame. `rate` is the part of the remaining distance that the value moves. If the distance is then smaller than `snap`,
// sets the value to the goal, and returns true.
inline bool approach(float& value, float goal, float rate, float snap) {
    value += (goal - value) * std::min(1.f, rate);
    if (std::abs(goal - value) >= snap) return false;
    value = goal;
    return true;
}
