// Maths for cameras and for movement in the world.
#pragma once
#include "engine/core/Vector.h"
#include <algorithm>
#include <cmath>

namespace CCustomLibrary {

using engine::Vector3;

inline float MapRange(float value, float minA, float maxA, float minB, float maxB) {
    return (value - minA) / (maxA - minA) * (maxB - minB) + minB;
}
inline float MapRangeClamped(float value, float minA, float maxA, float minB, float maxB) {
    return MapRange(std::clamp(value, minA, maxA), minA, maxA, minB, maxB);
}
inline float NormalizeAngle(float degrees) {   // returns the same angle as a number from -180 to 180
    degrees = std::fmod(degrees, 360.f);
    return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;
}
inline Vector3 ClosestOnLine(Vector3 point, Vector3 lineOrigin, Vector3 lineDirection) {
    return lineOrigin + lineDirection * (dot(point - lineOrigin, lineDirection) / dot(lineDirection, lineDirection));
}
inline float VLength(Vector3 v) { return v.length(); }
inline float FExpo(float iterations, float expo) { return (iterations + iterations * iterations) * expo * 0.5f; }
inline Vector3 VRotate(Vector3 v, float degrees, Vector3 axis = {0, 1, 0}) {
    float angle = degrees * 0.0174533f;
    axis = axis * (1 / axis.length());
    return v * std::cos(angle) + cross(axis, v) * std::sin(angle) + axis * (dot(axis, v) * (1 - std::cos(angle)));
}

}
