// A picture as elements show it: from the game's resources, from a file of the player's, or drawn by a camera.
#pragma once
#include "engine/core/Type.h"
#include "engine/screen/Pixels.h"
#include <memory>
#include <string_view>

namespace engine {

namespace gpu { class Surface; class Texture; }

class Drawing {
public:
    // At a resource path. None when there is none, or a damaged one, which is logged. Loaded once, as long as somebody has it.
    static std::shared_ptr<const Drawing> load(std::string_view path);
    static std::shared_ptr<const Drawing> of(Pixels);          // a unit each
    // What was drawn into it, now and later: a camera's picture.
    static std::shared_ptr<const Drawing> of(std::shared_ptr<gpu::Surface>);

    Vector2 size;                              // in units; its pixels may be finer
    Borders borders;                           // keep their shape when it is stretched

    // Where its pixels are: in a texture of its own, or in one that small drawings share. From the upper left to the lower right.
    // They are as fine as is needed where a unit of the drawing takes so many pixels of the screen, and stay so until finer ones are.
    struct Patch { const gpu::Texture* texture = nullptr; Vector2 from, to; };
    Patch patch(float pixelsInUnit) const;
    const gpu::Texture& texture() const;       // of its own in any case, for shaders that repeat it or look around in it

    ~Drawing();

private:
    struct Source;
    Drawing(Vector2 size, const Borders&, std::unique_ptr<Source>);
    std::unique_ptr<Source> mSource;
};

// In a scene file it is a path.
const Type& describe(Tag<std::shared_ptr<const Drawing>>);

}
