#include "engine/space/Solid.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Gpu.h"
#include <algorithm>

namespace engine {
namespace {

Mesh::Corner corner(Vector3 at, Vector3 normal, Vector2 uv, const Colour& c) {
    Mesh::Corner vertex{at, normal, uv, {}};
    for (int i = 0; i < 4; ++i) vertex.colour[i] = std::uint8_t(std::clamp((&c.r)[i], 0.f, 1.f) * 255 + 0.5f);
    return vertex;
}

void connect(Mesh& mesh) {
    auto first = std::uint32_t(mesh.corners.size()) - 4;
    for (std::uint32_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + i);
}

}

std::array<Vector3, 8> Bounds::corners() const {
    std::array<Vector3, 8> all;
    for (std::size_t i = 0; i < 8; ++i) all[i] = {i & 1 ? max.x : min.x, i & 2 ? max.y : min.y, i & 4 ? max.z : min.z};
    return all;
}

void Mesh::addFace(const std::array<Vector3, 4>& around, const Colour& colour, Vector3 middle) {
    constexpr Vector2 noPicture{-1, -1};
    Vector3 normal = cross(around[1] - around[0], around[3] - around[0]).normalized();
    if (dot(normal, (around[0] + around[2]) * 0.5f - middle) < 0) normal = -normal;
    for (auto& at : around) corners.push_back(corner(at, normal, noPicture, colour));
    connect(*this);
}

void Mesh::addCard(Vector3 a, Vector2 size, const Colour* fill) {
    Colour colour = fill ? fill->withAlpha(0) : Colour();
    for (Vector2 part : {Vector2{0, 0}, Vector2{1, 0}, Vector2{1, 1}, Vector2{0, 1}})
        corners.push_back(corner(a + Vector3(size * part), {0, 0, -1}, {part.x, 1 - part.y}, colour));
    connect(*this);
}

// ---- the faces of a solid, and their copy in graphics memory

struct Solid::Geometry {
    Mesh mesh;
    Bounds bounds;
    long uniqueId;
    mutable gpu::PerWindow<gpu::TriangleBuffer> triangles;
};

Solid::Solid() = default;
Solid::~Solid() = default;
Matrix Solid::toWorld() const { return transform().toWorld(); }
std::shared_ptr<const Drawing> Solid::picture() const { return nullptr; }
const Bounds& Solid::bounds() const { return geometry().bounds; }
long Solid::uniqueId() const { return geometry().uniqueId; }
Mesh Solid::mesh() const { return geometry().mesh; }

const Solid::Geometry& Solid::geometry() const {
    if (mGeometry) return *mGeometry;
    auto geometry = std::make_unique<Geometry>();
    static long numbers = 0;
    geometry->uniqueId = ++numbers;
    build(geometry->mesh);
    if (!geometry->mesh.corners.empty()) geometry->bounds = {geometry->mesh.corners[0].at, geometry->mesh.corners[0].at};
    for (auto& c : geometry->mesh.corners) {
        auto& [min, max] = geometry->bounds;
        min = {std::min(min.x, c.at.x), std::min(min.y, c.at.y), std::min(min.z, c.at.z)};
        max = {std::max(max.x, c.at.x), std::max(max.y, c.at.y), std::max(max.z, c.at.z)};
    }
    mGeometry = std::move(geometry);
    return *mGeometry;
}

const std::vector<gpu::VertexAttribute>& Solid::attributes() {
    static const std::vector<gpu::VertexAttribute> all{{3}, {3}, {2}, {4, gpu::VertexAttribute::Bytes}};
    return all;
}

const gpu::TriangleBuffer& Solid::triangles() const {
    auto& geometry = this->geometry();
    return geometry.triangles([&] {
        auto triangles = std::make_unique<gpu::TriangleBuffer>(attributes());
        triangles->fill(std::span<const Mesh::Corner>(geometry.mesh.corners), geometry.mesh.indices);
        return triangles;
    });
}

// ---- the faces of blocks, stripes and sheets

void Block::build(Mesh& mesh) const {
    Vector3 half = size * 0.5f, middle{0, half.y, 0};
    auto at = [&](float x, float y, float z) { return Vector3(x * half.x, y * size.y, z * half.z); };
    mesh.addFace({at(-1, 1, -1), at(1, 1, -1), at(1, 1, 1), at(-1, 1, 1)}, colour, middle);
    mesh.addFace({at(-1, 0, -1), at(1, 0, -1), at(1, 1, -1), at(-1, 1, -1)}, edge, middle);
    mesh.addFace({at(-1, 0, 1), at(1, 0, 1), at(1, 1, 1), at(-1, 1, 1)}, edge, middle);
    mesh.addFace({at(-1, 0, -1), at(-1, 0, 1), at(-1, 1, 1), at(-1, 1, -1)}, edge, middle);
    mesh.addFace({at(1, 0, -1), at(1, 0, 1), at(1, 1, 1), at(1, 1, -1)}, edge, middle);
}

void Stripes::build(Mesh& mesh) const {
    float step = size.x + spacing, left = -(step * float(count) - spacing) / 2;
    for (int i = 0; i < count; ++i) {
        float x = left + step * float(i), z = size.y / 2;
        mesh.addFace({Vector3(x, 0, -z), {x + size.x, 0, -z}, {x + size.x, 0, z}, {x, 0, z}}, colour, {0, -1, 0});
    }
}

void Sheet::build(Mesh& mesh) const {
    Vector2 half = (size == Vector2{} && drawing ? drawing->size * 0.01f : size) * 0.5f;
    for (Vector2 part : {Vector2{-1, -1}, Vector2{1, -1}, Vector2{1, 1}, Vector2{-1, 1}})
        mesh.corners.push_back(
            {{half.x * part.x, 0, half.y * part.y}, {0, 1, 0}, {(part.x + 1) / 2, (1 - part.y) / 2}, {255, 255, 255, 255}});
    connect(mesh);
}

DESCRIBE(Block, MEMBER(size), MEMBER(colour), MEMBER(edge))
DESCRIBE(Sheet, MEMBER(drawing), MEMBER(size))
DESCRIBE(Stripes, MEMBER(size), MEMBER(count), MEMBER(spacing), MEMBER(colour))

}
