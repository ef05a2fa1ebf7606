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
};
const Glyph& glyph(int font, std::uint32_t number, bool isLarge);

// How far a glyph's picture tells the distance, on both sides of its edge, for a font size of 1.
float glyphReach(bool isLarge);

}
