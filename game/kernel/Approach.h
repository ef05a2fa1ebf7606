// Goes towards a goal, ever slower, and stops there.
#pragma once
#include <algorithm>
#include <cmath>

// True when it has arrived: `snap` away counts.
inline bool approach(float& value, float goal, float rate, float snap) {
    value += (goal - value) * std::min(1.f, rate);
    if (std::abs(goal - value) >= snap) return false;
    value = goal;
    return true;
}
