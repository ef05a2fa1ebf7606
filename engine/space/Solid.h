// A paper thing with a volume in space: ground, a house, a block. It hides what is behind it, and casts a shadow. Cameras draw it only if
// there is a Light. Its faces are built when they are first needed. Later changes of its size, colours and so on have no effect.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Drawing;
namespace gpu { class TriangleBuffer; struct VertexAttribute; }

struct Bounds {
    Vector3 min, max;
    Vector3 centre() const { return (min + max) * 0.5f; }
    Vector3 size() const { return max - min; }
    std::array<Vector3, 8> corners() const;
};

// The faces of a solid, in its object's coordinates.
class Mesh {
public:
    // Adds a face with four corners, in order around its edge. Its outside is the side that points away from `middle`.
    void addFace(const std::array<Vector3, 4>& corners, const Colour&, Vector3 middle);
    // Adds an upright face towards -z with the solid's drawing. With `fill`, the drawing's shape is filled with that colour instead.
    void addCard(Vector3 lowerLeft, Vector2 size, const Colour* fill = nullptr);

    struct Corner { Vector3 at, normal; Vector2 uv; std::uint8_t colour[4]; };
    std::vector<Corner> corners;
    std::vector<std::uint32_t> indices;
};

class Solid : public Component {
public:
    Solid();
    ~Solid() override;

    const Bounds& bounds() const;              // the box around all faces, in the object's coordinates
    virtual Matrix toWorld() const;            // from the object's coordinates to the world; House changes it to fold
    virtual std::shared_ptr<const Drawing> picture() const;    // the drawing on the faces; null: plain colours
    virtual bool hidesSun() const { return true; }             // true if the solid shades people and trees behind it
    const gpu::TriangleBuffer& triangles() const;
    Mesh mesh() const;                         // returns a copy of the solid's faces
    static const std::vector<gpu::VertexAttribute>& attributes();  // vertex format of triangles()
    long uniqueId() const;                     // unique: no other solid ever has this ID

private:
    virtual void build(Mesh&) const = 0;
    struct Geometry;
    const Geometry& geometry() const;
    mutable std::unique_ptr<Geometry> mGeometry;   // null until it is first needed
};

// A block that stands at its object's position. A thin one looks like a sheet of paper on the ground.
class Block : public Solid {
public:
    Vector3 size{1, 1, 1};
    Colour colour;                             // colour of the top
    Colour edge{1, 0.99f, 0.95f, 1};           // colour of the sides

private:
    void build(Mesh&) const override;
    DESCRIBED(Block);
};

// Stripes painted on the ground: in a row along the object's x axis, centred at its position.
class Stripes : public Solid {
public:
    Vector2 size{1, 0.2f};                     // size of each stripe
    int count = 5;
    float spacing = 1;                         // gap between stripes
    Colour colour{1, 0.985f, 0.93f, 1};

private:
    void build(Mesh&) const override;
    DESCRIBED(Stripes);
};

// A drawing that lies on the ground, centred at its object's position: a pond, a path, a carpet. Its upper edge points towards +z.
class Sheet : public Solid {
public:
    std::shared_ptr<const Drawing> drawing;
    Vector2 size;                              // size in units of space; 0 0: 1 unit for 100 units of the drawing

private:
    void build(Mesh&) const override;
    std::shared_ptr<const Drawing> picture() const override { return drawing; }
    bool hidesSun() const override { return false; }
    DESCRIBED(Sheet);
};

}
