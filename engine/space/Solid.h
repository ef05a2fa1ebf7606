// A thing of card that fills room in space: ground, a house, a block. It hides what is behind it, and throws a shadow. It is
// seen where there is a Light.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class Drawing;
namespace gpu { class Shape; struct Part; }

struct Room {
    Vector3 min, max;
    Vector3 centre() const { return (min + max) * 0.5f; }
    Vector3 size() const { return max - min; }
    std::array<Vector3, 8> corners() const;
};

// The faces of a solid, in its object's coordinates.
class Body {
public:
    // Its corners in a row around it. The side that looks away from `middle` is its outside.
    void face(const std::array<Vector3, 4>& corners, const Colour&, Vector3 middle);
    // Upright, seen from -z: the solid's drawing, or only its outline in one colour.
    void card(Vector3 lowerLeft, Vector2 size, const Colour* outlineOnly = nullptr);

    struct Corner { Vector3 at, normal; Vector2 from; std::uint8_t colour[4]; };
    std::vector<Corner> corners;
    std::vector<std::uint32_t> indices;
};

class Solid : public Component {
public:
    Solid();
    ~Solid() override;

    const Room& room() const;                  // that it fills, in its object's coordinates
    virtual Matrix toWorld() const;            // where its body is now
    virtual std::shared_ptr<const Drawing> picture() const;    // on its faces
    virtual bool hidesSun() const { return true; }             // from who stands behind it
    const gpu::Shape& shape() const;
    Body body() const;                         // a copy of its faces
    static const std::vector<gpu::Part>& parts();              // of its vertices
    long look() const;                         // no two solids ever have the same

private:
    virtual void build(Body&) const = 0;
    struct Made;
    const Made& made() const;
    mutable std::unique_ptr<Made> mMade;      // when it is first needed
};

// A block that stands on its object's place. Thin ones lie on the ground like sheets.
class Block : public Solid {
public:
    Vector3 size{1, 1, 1};
    Colour colour;                             // of its top
    Colour edge{1, 0.99f, 0.95f, 1};           // of its sides

private:
    void build(Body&) const override;
    DESCRIBED(Block);
};

// Painted on the ground: strips in a row along its object's x, around its place.
class Stripes : public Solid {
public:
    Vector2 size{1, 0.2f};                     // of each
    int count = 5;
    float spacing = 1;                         // between them
    Colour colour{1, 0.985f, 0.93f, 1};

private:
    void build(Body&) const override;
    DESCRIBED(Stripes);
};

// A drawing that lies on the ground around its object's place: a pond, a path, a carpet. Its upper edge is farther from the viewer.
class Sheet : public Solid {
public:
    std::shared_ptr<const Drawing> drawing;
    Vector2 size;                              // in space; none: a hundred of its units are one

private:
    void build(Body&) const override;
    std::shared_ptr<const Drawing> picture() const override { return drawing; }
    bool hidesSun() const override { return false; }
    DESCRIBED(Sheet);
};

}
