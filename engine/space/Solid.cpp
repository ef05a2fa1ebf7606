#include "engine/space/Solid.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include <algorithm>

namespace engine {
namespace {

Body::Corner corner(Vector3 at, Vector3 normal, Vector2 from, const Colour& c) {
    Body::Corner made{at, normal, from, {}};
    for (int i = 0; i < 4; ++i) made.colour[i] = std::uint8_t(std::clamp((&c.r)[i], 0.f, 1.f) * 255 + 0.5f);
    return made;
}

void connect(Body& body) {
    auto first = std::uint32_t(body.corners.size()) - 4;
    for (std::uint32_t i : {0, 1, 2, 0, 2, 3}) body.indices.push_back(first + i);
}

}

std::array<Vector3, 8> Room::corners() const {
    std::array<Vector3, 8> all;
    for (std::size_t i = 0; i < 8; ++i) all[i] = {i & 1 ? max.x : min.x, i & 2 ? max.y : min.y, i & 4 ? max.z : min.z};
    return all;
}

void Body::face(const std::array<Vector3, 4>& around, const Colour& colour, Vector3 middle) {
    constexpr Vector2 noPicture{-1, -1};
    Vector3 normal = cross(around[1] - around[0], around[3] - around[0]).normalized();
    if (dot(normal, (around[0] + around[2]) * 0.5f - middle) < 0) normal = -normal;
    for (auto& at : around) corners.push_back(corner(at, normal, noPicture, colour));
    connect(*this);
}

void Body::card(Vector3 a, Vector2 size, const Colour* outlineOnly) {
    Colour colour = outlineOnly ? outlineOnly->withAlpha(0) : Colour();
    for (Vector2 part : {Vector2{0, 0}, Vector2{1, 0}, Vector2{1, 1}, Vector2{0, 1}})
        corners.push_back(corner(a + Vector3(size * part), {0, 0, -1}, {part.x, 1 - part.y}, colour));
    connect(*this);
}

// ---- what was built, and its copy on the chip

struct Solid::Made {
    Body body;
    Room room;
    long number;
    mutable gpu::Kept<gpu::Shape> shape;
};

Solid::Solid() = default;
Solid::~Solid() = default;
Matrix Solid::toWorld() const { return transform().toWorld(); }
std::shared_ptr<const Drawing> Solid::picture() const { return nullptr; }
const Room& Solid::room() const { return made().room; }
long Solid::look() const { return made().number; }
Body Solid::body() const { return made().body; }

const Solid::Made& Solid::made() const {
    if (mMade) return *mMade;
    auto made = std::make_unique<Made>();
    static long numbers = 0;
    made->number = ++numbers;
    build(made->body);
    if (!made->body.corners.empty()) made->room = {made->body.corners[0].at, made->body.corners[0].at};
    for (auto& c : made->body.corners) {
        auto& [min, max] = made->room;
        min = {std::min(min.x, c.at.x), std::min(min.y, c.at.y), std::min(min.z, c.at.z)};
        max = {std::max(max.x, c.at.x), std::max(max.y, c.at.y), std::max(max.z, c.at.z)};
    }
    mMade = std::move(made);
    return *mMade;
}

const std::vector<gpu::Part>& Solid::parts() {
    static const std::vector<gpu::Part> all{{3}, {3}, {2}, {4, gpu::Part::Bytes}};
    return all;
}

const gpu::Shape& Solid::shape() const {
    auto& made = this->made();
    return made.shape([&] {
        auto shape = std::make_unique<gpu::Shape>(parts());
        shape->fill(std::span<const Body::Corner>(made.body.corners), made.body.indices);
        return shape;
    });
}

// ---- blocks

void Block::build(Body& body) const {
    Vector3 half = size * 0.5f, middle{0, half.y, 0};
    auto at = [&](float x, float y, float z) { return Vector3(x * half.x, y * size.y, z * half.z); };
    body.face({at(-1, 1, -1), at(1, 1, -1), at(1, 1, 1), at(-1, 1, 1)}, colour, middle);
    body.face({at(-1, 0, -1), at(1, 0, -1), at(1, 1, -1), at(-1, 1, -1)}, edge, middle);
    body.face({at(-1, 0, 1), at(1, 0, 1), at(1, 1, 1), at(-1, 1, 1)}, edge, middle);
    body.face({at(-1, 0, -1), at(-1, 0, 1), at(-1, 1, 1), at(-1, 1, -1)}, edge, middle);
    body.face({at(1, 0, -1), at(1, 0, 1), at(1, 1, 1), at(1, 1, -1)}, edge, middle);
}

void Stripes::build(Body& body) const {
    float step = size.x + spacing, left = -(step * float(count) - spacing) / 2;
    for (int i = 0; i < count; ++i) {
        float x = left + step * float(i), z = size.y / 2;
        body.face({Vector3(x, 0, -z), {x + size.x, 0, -z}, {x + size.x, 0, z}, {x, 0, z}}, colour, {0, -1, 0});
    }
}

void Sheet::build(Body& body) const {
    Vector2 half = (size == Vector2{} && drawing ? drawing->size * 0.01f : size) * 0.5f;
    for (Vector2 part : {Vector2{-1, -1}, Vector2{1, -1}, Vector2{1, 1}, Vector2{-1, 1}})
        body.corners.push_back(
            {{half.x * part.x, 0, half.y * part.y}, {0, 1, 0}, {(part.x + 1) / 2, (1 - part.y) / 2}, {255, 255, 255, 255}});
    connect(body);
}

DESCRIBE(Block, MEMBER(size), MEMBER(colour), MEMBER(edge))
DESCRIBE(Sheet, MEMBER(drawing), MEMBER(size))
DESCRIBE(Stripes, MEMBER(size), MEMBER(count), MEMBER(spacing), MEMBER(colour))

}
