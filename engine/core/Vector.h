// Points, directions, rotations and colours. Scene files contain them in a short form: "0 10", "0 0 -3", "#ff8800", "#ff880080", or "ink"
// for a colour of the palette.
#pragma once
#include "engine/core/Type.h"

namespace engine {

struct Vector2 {
    float x = 0, y = 0;
    Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    Vector2 operator*(float f) const { return {x * f, y * f}; }
    Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    bool operator==(const Vector2&) const = default;
    float length() const;
    DESCRIBED(Vector2);
};

struct Vector3 {
    float x = 0, y = 0, z = 0;
    Vector3() = default;
    Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    bool operator==(const Vector3&) const = default;
    Vector2 xy() const { return {x, y}; }
    float length() const;
    Vector3 normalized() const;              // the same direction with length 1; a zero vector stays zero
    DESCRIBED(Vector3);
};
float dot(Vector3, Vector3);
Vector3 cross(Vector3, Vector3);

struct Rectangle {
    Vector2 min, size;
    Vector2 max() const { return min + size; }
    Vector2 centre() const { return min + size * 0.5f; }
    bool contains(Vector2 p) const { return p.x >= min.x && p.y >= min.y && p.x <= max().x && p.y <= max().y; }
    bool operator==(const Rectangle&) const = default;
    DESCRIBED(Rectangle);                    // in files "0 0 0.5 1": left, bottom, width, height
};

struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;
    static Quaternion euler(Vector3 degrees);                            // rotates about z first, then x, then y
    static Quaternion look(Vector3 forward, Vector3 up = {0, 1, 0});     // turns the z axis to `forward`; no rotation if that is zero
    Vector3 eulerAngles() const;                                         // the three angles in degrees, each from 0 to 360
    Quaternion operator*(Quaternion) const;
    Vector3 operator*(Vector3) const;
    Quaternion inverse() const;
    bool operator==(const Quaternion&) const = default;
    DESCRIBED(Quaternion);
};
Quaternion slerp(Quaternion, Quaternion, float part);

struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
    Colour withAlpha(float alpha) const { return {r, g, b, alpha}; }
    Colour operator*(const Colour& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    static Colour of(std::string_view text); // reads "ink" or "#ff8800"; throws if the text isn't a colour
    DESCRIBED(Colour);
};
// Sets the colours that have names, one per line: "ink #241634".
void setPalette(std::string_view lines);

// A 4 x 4 matrix in column-major order, as graphics libraries expect it.
struct Matrix {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    static Matrix compose(Vector3 position, const Quaternion& rotation, Vector3 scale);
    Matrix operator*(const Matrix&) const;
    Vector3 point(Vector3) const;            // transforms a point, and divides by w
    Vector3 direction(Vector3) const;
    Matrix inverse() const;                  // a scale of 0 is replaced by a very small one
};

template<class T> T mix(const T& a, const T& b, float part) { return a + (b - a) * part; }
Colour mix(const Colour&, const Colour&, float part);

}
