#pragma once
#include "engine/core/Vector.h"
#include <algorithm>
#include <span>

inline engine::Vector3 Clamp(engine::Vector3 v, engine::Vector3 min, engine::Vector3 max) {
    return {std::min(std::max(min.x, v.x), max.x), std::min(std::max(min.y, v.y), max.y), std::min(std::max(min.z, v.z), max.z)};
}
inline engine::Vector2 Clamp(engine::Vector2 v, engine::Vector2 min, engine::Vector2 max) {
    return Clamp(engine::Vector3(v), min, max).xy();
}

template<class V> V GetAverage(std::span<const V> points) {        // the result is invalid (NaN) if there are no points
    V sum;
    for (auto& p : points) sum += p;
    return sum * (1 / float(points.size()));
}
