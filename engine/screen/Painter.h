// Takes what elements draw, in their order, and hands it to the graphics chip in as few calls as it can.
#pragma once
#include "engine/screen/Drawing.h"
#include "engine/screen/Surroundings.h"
#include <cstdint>
#include <functional>
#include <span>

namespace engine {

class Camera;
class Material;
struct Glyph;

class Painter {
public:
    struct Corner { Vector2 at, from; };       // in the element's own coordinates, and in the texture (0 to 1)

    virtual ~Painter() = default;

    // What is white takes the colour, ink stays ink; and all of it takes the alpha of the groups around.
    virtual void picture(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&) = 0;
    virtual const Drawing::Patch& plain() const = 0;           // pure white, for what has only a colour
    virtual void triangles(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices, const Colour&) = 0;

    // A letter that starts at a point of its line; `grown` by so many units on all sides, for outlines.
    virtual void letter(const Glyph&, Vector2 start, float size, float grown, const Colour&) = 0;

    // How the pictures that follow are drawn; none: plainly. Together they fill a place with one drawing. The material must live
    // until the frame is drawn.
    virtual void effect(const Material*, const Rectangle& place, const Drawing::Patch&) = 0;

    // For what has shaders of its own: called when its turn comes, with a clean state that blends, and in space lies behind what is
    // nearer. `look` is a number that changes whenever it would look different in the same place, and `place` holds all of it; without
    // one it is drawn in every frame.
    struct Moment {
        Matrix toWorld;                        // from the element's coordinates
        Matrix toClip;                         // from the world
        float alpha = 1;                       // of the groups around
        const Camera* camera = nullptr;        // none: over the screen
        bool isTurned = false;                 // it faces the camera, whatever its object's heading
        bool isShadow = false;                 // only its shape counts: what is less than half there is left out
        Tint tint{};
        float pixelsInUnit = 1;                // that one of the element's units takes on the screen
    };
    virtual void special(std::function<void(const Moment&)>, std::size_t look = 0, const Rectangle& place = {}) = 0;

    virtual const Moment& moment() const = 0;
};

}
