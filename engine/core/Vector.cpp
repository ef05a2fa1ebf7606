#include "engine/core/Vector.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <glm/glm.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <sstream>
#include <stdexcept>

namespace engine {
namespace {

glm::vec3 toGlm(Vector3 v) { return {v.x, v.y, v.z}; }
glm::quat toGlm(const Quaternion& q) { return {q.w, q.x, q.y, q.z}; }
Vector3 fromGlm(glm::vec3 v) { return {v.x, v.y, v.z}; }
Quaternion fromGlm(glm::quat q) { return {q.x, q.y, q.z, q.w}; }
glm::mat4 toGlm(const Matrix& m) { return glm::make_mat4(m.m); }
Matrix fromGlm(const glm::mat4& g) {
    Matrix m;
    std::copy_n(glm::value_ptr(g), 16, m.m);
    return m;
}

// Reads "1 2 3" or "1, 2, 3". False if the text isn't exactly `count` numbers.
bool numbers(std::string_view text, float* to, int count) {
    const char* at = text.data();
    const char* end = at + text.size();
    auto skip = [&] { while (at < end && (*at == ' ' || *at == ',')) ++at; };
    for (int i = 0; i < count; ++i) {
        skip();
        auto read = std::from_chars(at, end, to[i]);
        if (read.ec != std::errc{}) return false;
        at = read.ptr;
    }
    skip();
    return at == end;
}

std::map<std::string, Colour, std::less<>>& palette() {
    static std::map<std::string, Colour, std::less<>> colours;
    return colours;
}

bool hex(std::string_view text, Colour& colour) {
    if (text.size() != 7 && text.size() != 9) return false;
    if (text[0] != '#') return false;
    float* part = &colour.r;
    colour.a = 1;
    for (std::size_t i = 1; i < text.size(); i += 2, ++part) {
        int value = 0;
        auto read = std::from_chars(text.data() + i, text.data() + i + 2, value, 16);
        if (read.ec != std::errc{} || read.ptr != text.data() + i + 2) return false;
        *part = float(value) / 255;
    }
    return true;
}

bool nameOrHex(std::string_view text, Colour& colour) {
    auto named = palette().find(text);
    if (named == palette().end()) return hex(text, colour);
    colour = named->second;
    return true;
}

}

float Vector2::length() const { return std::hypot(x, y); }
float Vector3::length() const { return std::hypot(x, y, z); }
Vector3 Vector3::normalized() const { float l = length(); return l > 0 ? *this * (1 / l) : Vector3{}; }
float dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Vector3 cross(Vector3 a, Vector3 b) { return fromGlm(glm::cross(toGlm(a), toGlm(b))); }

Quaternion Quaternion::euler(Vector3 degrees) {
    auto turn = [](float angle, glm::vec3 axis) { return glm::angleAxis(glm::radians(angle), axis); };
    return fromGlm(turn(degrees.y, {0, 1, 0}) * turn(degrees.x, {1, 0, 0}) * turn(degrees.z, {0, 0, 1}));
}

Quaternion Quaternion::look(Vector3 forward, Vector3 up) {
    Vector3 z = forward.normalized();
    if (z == Vector3{}) return {};
    Vector3 x = cross(up, z).normalized();
    if (x == Vector3{}) x = cross(std::abs(z.y) > 0.5f ? Vector3{0, 0, -z.y} : Vector3{0, 1, 0}, z).normalized();
    return fromGlm(glm::quat_cast(glm::mat3(toGlm(x), toGlm(cross(z, x)), toGlm(z))));
}

Vector3 Quaternion::eulerAngles() const {
    glm::mat3 m = glm::mat3_cast(toGlm(*this));          // m[column][row] of the rotation Ry * Rx * Rz
    float sine = std::clamp(-m[2][1], -1.f, 1.f);
    float pitch = std::asin(sine), yaw, roll;
    if (std::abs(sine) < 0.99999f) {
        yaw = std::atan2(m[2][0], m[2][2]);
        roll = std::atan2(m[0][1], m[1][1]);
    } else {                                             // looking straight up or down: yaw and roll can't be told apart, so roll is 0
        yaw = std::atan2(-m[0][2], m[0][0]);
        roll = 0;
    }
    auto full = [](float radians) {
        float d = std::fmod(glm::degrees(radians), 360.f);
        if (d < 0) d += 360;
        return d > 359.9999f ? 0 : d;
    };
    return {full(pitch), full(yaw), full(roll)};
}

Quaternion Quaternion::operator*(Quaternion o) const { return fromGlm(toGlm(*this) * toGlm(o)); }
Vector3 Quaternion::operator*(Vector3 v) const { return fromGlm(toGlm(*this) * toGlm(v)); }
Quaternion Quaternion::inverse() const { return fromGlm(glm::inverse(toGlm(*this))); }
Quaternion slerp(Quaternion a, Quaternion b, float part) { return fromGlm(glm::slerp(toGlm(a), toGlm(b), part)); }

Colour mix(const Colour& a, const Colour& b, float part) {
    auto one = [part](float x, float y) { return x + (y - x) * part; };
    return {one(a.r, b.r), one(a.g, b.g), one(a.b, b.b), one(a.a, b.a)};
}

Colour Colour::of(std::string_view text) {
    Colour colour;
    if (!nameOrHex(text, colour)) throw std::runtime_error("'" + std::string(text) + "' is no colour");
    return colour;
}

void setPalette(std::string_view lines) {
    palette().clear();
    std::istringstream words{std::string(lines)};
    for (std::string name, value; words >> name >> value;)
        if (!hex(value, palette()[name])) logError("palette: '" + value + "', for " + name + ", is no colour such as #ff8800");
}

Matrix Matrix::compose(Vector3 position, const Quaternion& rotation, Vector3 scale) {
    glm::mat4 m = glm::mat4_cast(toGlm(rotation));
    m[0] *= scale.x;
    m[1] *= scale.y;
    m[2] *= scale.z;
    m[3] = glm::vec4(toGlm(position), 1);
    return fromGlm(m);
}

Matrix Matrix::operator*(const Matrix& other) const { return fromGlm(toGlm(*this) * toGlm(other)); }

Vector3 Matrix::point(Vector3 v) const {
    glm::vec4 p = toGlm(*this) * glm::vec4(toGlm(v), 1);
    return fromGlm(glm::vec3(p) / (p.w == 0 ? 1 : p.w));
}

Vector3 Matrix::direction(Vector3 v) const { return fromGlm(glm::mat3(toGlm(*this)) * toGlm(v)); }

Matrix Matrix::inverse() const {
    glm::mat4 m = toGlm(*this);
    for (int column = 0; column < 3; ++column) {
        if (glm::length(glm::vec3(m[column])) < 1e-6f) m[column][column] = 1e-6f;
    }
    return fromGlm(glm::inverse(m));
}

const Type& describe(Tag<Vector2>) {
    using Self = Vector2;
    static const Row rows[] = {MEMBER(x), MEMBER(y)};
    static const Type type = record<Vector2>(
        "Vector2", rows, [](void* v, std::string_view t) { return numbers(t, &static_cast<Vector2*>(v)->x, 2); });
    return type;
}
const Type& describe(Tag<Vector3>) {
    using Self = Vector3;
    static const Row rows[] = {MEMBER(x), MEMBER(y), MEMBER(z)};
    static const Type type = record<Vector3>("Vector3", rows, [](void* v, std::string_view t) {
        auto* to = &static_cast<Vector3*>(v)->x;
        return numbers(t, to, 3) || numbers(t, to, 2);
    });
    return type;
}
const Type& describe(Tag<Rectangle>) {
    using Self = Rectangle;
    static const Row rows[] = {MEMBER(min), MEMBER(size)};
    static const Type type = record<Rectangle>(
        "Rectangle", rows, [](void* v, std::string_view t) { return numbers(t, &static_cast<Rectangle*>(v)->min.x, 4); });
    return type;
}
const Type& describe(Tag<Quaternion>) {
    using Self = Quaternion;
    static const Row rows[] = {MEMBER(x), MEMBER(y), MEMBER(z), MEMBER(w)};
    static const Type type = record<Quaternion>("Quaternion", rows, [](void* v, std::string_view t) {
        Vector3 degrees;
        if (!numbers(t, &degrees.x, 3)) return false;
        *static_cast<Quaternion*>(v) = Quaternion::euler(degrees);
        return true;
    });
    return type;
}
const Type& describe(Tag<Colour>) {
    using Self = Colour;
    static const Row rows[] = {MEMBER(r), MEMBER(g), MEMBER(b), MEMBER(a)};
    static const Type type = record<Colour>(
        "Color", rows, [](void* v, std::string_view t) { return nameOrHex(t, *static_cast<Colour*>(v)); });
    return type;
}

}
