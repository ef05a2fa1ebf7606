// A picture that elements can show: from the game's resources, from pixels in memory, or drawn by a camera.
#pragma once
#include "engine/core/Type.h"
#include "engine/screen/Pixels.h"
#include <memory>
#include <string_view>

namespace engine {

namespace gpu { class Surface; class Texture; }

class Drawing {
public:
    // Loads a drawing by its resource path. Null if the file is missing or isn't a drawing. Damaged files are logged; if only its pixels
    // are damaged, the drawing is invisible. As long as a drawing is in use, further calls return the same instance.
    static std::shared_ptr<const Drawing> load(std::string_view path);
    static std::shared_ptr<const Drawing> of(Pixels);          // makes a drawing from pixels, with 1 unit per pixel
    // Shows the current content of a surface that a camera draws into.
    static std::shared_ptr<const Drawing> of(std::shared_ptr<gpu::Surface>);

    Vector2 size;                              // width and height in units; there are up to two pixels per unit
    Borders borders;                           // widths of the edges that aren't stretched with the drawing

    // The drawing's pixels: its texture, which small drawings share, and its upper left and lower right corner there. patch() loads the
    // drawing in the resolution for `pixelsInUnit` screen pixels per unit, if it isn't already loaded in that or a higher one.
    struct Patch { const gpu::Texture* texture = nullptr; Vector2 from, to; };
    Patch patch(float pixelsInUnit) const;
    const gpu::Texture& texture() const;       // a texture with only this drawing, for shaders that repeat it or read neighbouring pixels

    ~Drawing();

private:
    struct Source;
    Drawing(Vector2 size, const Borders&, std::unique_ptr<Source>);
    std::unique_ptr<Source> mSource;
};

// Lets scene files refer to a drawing by its path.
const Type& describe(Tag<std::shared_ptr<const Drawing>>);

}
