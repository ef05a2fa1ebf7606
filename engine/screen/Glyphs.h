// Pictures of letters in the atlas, for all fonts. Their pixels contain the distance to the edge of the letter (a distance field), so that
// one picture can be used for many sizes, and for outlines, too. Only large letters have separate pictures, with more pixels.
#pragma once
#include "engine/core/Vector.h"
#include "engine/screen/Atlas.h"
#include <cstdint>

typedef struct _PangoFont PangoFont;

namespace engine {

// Returns the number of a font, which is the same for all its sizes.
int fontNumber(PangoFont*);

struct Glyph {
    Atlas::Patch patch;                        // picture of the letter; has no texture for an invisible character, such as a space
    Rectangle bounds;                          // bounding box for a font size of 1, relative to the start of the letter on its baseline
};
const Glyph& glyph(int font, std::uint32_t number, bool isLarge);         // number: index of the letter in its font
bool hasOutline(int font, std::uint32_t number); // false for letters that can't be drawn, such as the coloured pictures in emoji fonts

constexpr float glyphReach = 1.f / 8;          // largest distance from a letter's edge that its picture contains, relative to the font size

}
