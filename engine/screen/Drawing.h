// A picture as elements show it: from the game's resources, from a file of the player's, or drawn by a camera.
#pragma once
#include "engine/core/Transform.h"
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

namespace gpu { class Surface; class Texture; }

class Drawing {
public:
    // At a resource path. None when it is missing or damaged, which is logged. Loaded once, as long as somebody has it.
    static std::shared_ptr<const Drawing> load(std::string_view path);
    // From a PNG or JPEG; throws when it is damaged or too large.
    static std::shared_ptr<const Drawing> read(std::span<const std::uint8_t> file);
    // What was drawn into it, now and later: a camera's picture.
    static std::shared_ptr<const Drawing> of(std::shared_ptr<gpu::Surface>);

    Vector2 size;                              // in units; its pixels may be finer
    struct Borders { float left = 0, bottom = 0, right = 0, top = 0; } borders;      // keep their shape when it is stretched

    // Where its pixels are: in a texture of its own, or in one that small drawings share. From the upper left to the lower right.
    struct Patch { const gpu::Texture* texture = nullptr; Vector2 from, to; };
    Patch patch() const;

    Drawing();
    ~Drawing();

private:
    struct Pixels;
    mutable std::unique_ptr<Pixels> mPixels;
};

}
