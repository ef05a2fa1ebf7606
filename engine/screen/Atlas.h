// Combines small drawings and letters in shared textures, so that a whole canvas can be drawn with one draw call.
#pragma once
#include "engine/screen/Pixels.h"
#include <memory>
#include <span>
#include <vector>

namespace engine {

namespace gpu { class Texture; }

class Atlas {
public:
    // A region of one of the textures. It is freed when the last copy of its Patch is destroyed.
    struct Patch {
        std::shared_ptr<gpu::Texture> texture;
        Vector2 from, to;                      // upper left and lower right corner, as texture coordinates (0 to 1)
        std::shared_ptr<void> reservation;
    };
    static constexpr int maxDrawingSize = 256; // maximum width and height in pixels of a drawing in the atlas

    Patch add(const Pixels&);
    const Patch& white();
    const Patch& invisible();
    // Tells whether all pixels of this region are white, so that drawing it needs no texture, or invisible, so that it needn't be drawn. Always
    // Mixed if there is a graphics chip, or if the region is 32 or more pixels wide or high.
    enum class Content : std::uint8_t { Mixed, White, Invisible };
    Content contentOf(const gpu::Texture&, Vector2 from, Vector2 to) const;
    // A place in a texture can be used again for another drawing. To notice this, compare how often the place was written: this number is
    // at squareAt(uv) in the list that writesOf() returns. The list is empty if the texture doesn't belong to the atlas.
    std::span<const std::uint8_t> writesOf(const gpu::Texture&) const;
    static std::size_t squareAt(Vector2 uv);

private:
    struct Page;
    std::vector<std::shared_ptr<Page>> mPages;
    Patch mWhite, mInvisible;
};

Atlas& atlas();                                // the current window's instance

}
