// Textures that small drawings and letters share, so that a whole canvas is drawn in one call.
#pragma once
#include "engine/screen/Pixels.h"
#include <memory>
#include <vector>

namespace engine {

namespace gpu { class Texture; }

class Atlas {
public:
    // A place in one of the textures, free again when the last copy of this has gone.
    struct Place {
        std::shared_ptr<gpu::Texture> texture;
        Vector2 from, to;                      // the corners, upper left and lower right
        std::shared_ptr<void> hold;
    };
    static constexpr int largest = 256;        // pixels on a side that it takes

    Place add(const Pixels&);
    const Place& white();
    // Whatever is read there, so that nobody has to; only small parts are looked at
    bool isWhite(const gpu::Texture&, Vector2 from, Vector2 to) const;

private:
    struct Page;
    std::vector<std::shared_ptr<Page>> mPages;
    Place mWhite;
};

Atlas& atlas();                                // of the open window

}
