// Receives what the elements draw, in their order, and passes it to the graphics chip with few draw calls.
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
    struct Corner { Vector2 at, uv; };         // `at`: in the element's own coordinates; `uv`: in the texture, 0 to 1

    virtual ~Painter() = default;

    // Draws a part of a texture: `from` and `to` are its upper left and lower right corner. The colour tints white areas; dark lines keep
    // their own colour. The alpha of the element's CanvasGroups is applied, too.
    virtual void picture(const gpu::Texture&, const Rectangle& place, Vector2 from, Vector2 to, const Colour&) = 0;
    virtual const Drawing::Patch& whitePixel() const = 0;      // a white part of a texture, for drawing in a plain colour
    virtual void triangles(const gpu::Texture&, std::span<const Corner>, std::span<const std::uint32_t> indices, const Colour&) = 0;

    // Draws a letter. `start` is the letter's origin on the baseline. The letter becomes larger by `outlineWidth` on all sides.
    virtual void letter(const Glyph&, Vector2 start, float size, float outlineWidth, const Colour&) = 0;

    // Sets the material for the following pictures; null: none. `area` is the rectangle that these pictures fill together, and the patch is
    // that of their drawing. The material must exist until the frame is drawn.
    virtual void effect(const Material*, const Rectangle& area, const Drawing::Patch&) = 0;

    // For elements that have their own shader: callback() takes a function, which is called when it is the element's turn to be drawn. At
    // that time, blending is on, and in space, nearer solid things hide the element. `hash` must change when the element looks different in
    // the same place, and `bounds` is the element's bounding box. If they are left out, the element is drawn again in every frame.
    struct Context {
        Matrix toWorld;                        // transforms the element's coordinates to world coordinates
        Matrix toClip;                         // transforms world coordinates to clip coordinates
        float alpha = 1;                       // combined alpha of the element's CanvasGroups
        const Camera* camera = nullptr;        // the camera that sees the element; null: it is drawn over the screen
        bool isFacingCamera = false;           // true if the element faces the camera, regardless of its object's rotation
        bool isShadow = false;                 // true: draws a shadow, so only the shape counts; pixels with alpha below 0.5 are left out
        Tint tint{};
        float pixelsInUnit = 1;                // screen pixels per unit of the element
    };
    virtual void callback(std::function<void(const Context&)>, std::size_t hash = 0, const Rectangle& bounds = {}) = 0;

    virtual const Context& context() const = 0;
};

}
