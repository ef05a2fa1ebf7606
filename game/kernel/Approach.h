// Moves a value towards a goal. The closer the value is, the more slowly it moves.
#pragma once
#include <algorithm>
#include <cmath>

// Call this in each frame. If the distance to the goal is smaller than `snap`, sets the value to the goal, and returns true.
inline bool approach(float& value, float goal, float rate, float snap) {
    value += (goal - value) * std::min(1.f, rate);
    if (std::abs(goal - value) >= snap) return false;
    value = goal;
    return true;
}
