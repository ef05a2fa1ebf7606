// The letters of all fonts, as pictures in the atlas. Each holds the distance to its edge, so one picture serves all sizes,
// and outlines too.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Atlas.h"
#include <cstdint>

typedef struct _PangoFont PangoFont;

namespace engine {

// Numbers a font, whatever its size.
int fontNumber(PangoFont*);

struct Glyph {
    Atlas::Place place;                        // no texture: nothing to see, as a space
    Rectangle around;                          // seen from where the letter starts on its line, for a font size of 1
    float reach = 0;                           // how many pixels the distance covers, on each side of the edge
};
const Glyph& glyph(int font, std::uint32_t number, bool isLarge);

constexpr float glyphReach = 1.f / 8;          // the same as a part of the font size

}
