#include "engine/screen/Glyphs.h"
#include "engine/core/Log.h"
#include "engine/screen/Distances.h"
#include "engine/screen/Gpu.h"
#include <algorithm>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <pango/pangofc-font.h>
#include <string>
#include <unordered_map>

namespace engine {
namespace {

constexpr int pixels[] = {64, 128};            // of a font size, for usual and for large letters

struct Faces {
    FT_Library library = nullptr;
    std::vector<FT_Face> faces;                // some may be missing
    std::unordered_map<std::string, int> byFile;
    std::unordered_map<PangoFont*, int> byFont;                // which are kept, so that no other takes their place

    Faces() { FT_Init_FreeType(&library); }

    int open(PangoFont* font) {
        FcPattern* pattern = pango_fc_font_get_pattern(PANGO_FC_FONT(font));
        FcChar8* file = nullptr;
        int index = 0;
        FcPatternGetString(pattern, FC_FILE, 0, &file);
        FcPatternGetInteger(pattern, FC_INDEX, 0, &index);
        std::string name = file ? reinterpret_cast<const char*>(file) : "";
        auto [known, isNew] = byFile.try_emplace(name + "#" + std::to_string(index), int(faces.size()));
        if (!isNew) return known->second;
        FT_Face face = nullptr;
        if (FT_New_Face(library, name.c_str(), index, &face)) logError("the font " + name + " can't be read");
        faces.push_back(face);
        return known->second;
    }
};
Faces& faces() {
    static Faces all;
    return all;
}

Glyph draw(int font, std::uint32_t number, bool isLarge) {
    Glyph glyph;
    FT_Face face = faces().faces.at(std::size_t(font));
    float size = float(pixels[isLarge]);
    if (!face || FT_Set_Pixel_Sizes(face, 0, FT_UInt(pixels[isLarge]))) return glyph;
    if (FT_Load_Glyph(face, number, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return glyph;
    if (!face->glyph->outline.n_points || FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return glyph;
    auto& bitmap = face->glyph->bitmap;
    int reach = int(size * glyphReach), width = int(bitmap.width) + 2 * reach, height = int(bitmap.rows) + 2 * reach;
    std::vector<std::uint8_t> covered(std::size_t(width) * height);
    for (int y = 0; y < int(bitmap.rows); ++y)
        std::copy_n(bitmap.buffer + y * bitmap.pitch, bitmap.width, &covered[std::size_t(y + reach) * width + reach]);

    Pixels picture{width, height, {}};
    picture.bytes.reserve(covered.size() * 4);
    for (float distance : distances(width, height, covered))
        picture.bytes.insert(picture.bytes.end(), 4, std::uint8_t(std::clamp(127.5f - distance / float(reach) * 127.5f, 0.f, 255.f)));
    glyph.place = atlas().add(picture);
    Vector2 corner{float(face->glyph->bitmap_left - reach), float(face->glyph->bitmap_top + reach - height)};
    glyph.around = {corner * (1 / size), Vector2{float(width), float(height)} * (1 / size)};
    glyph.reach = float(reach);
    return glyph;
}

}

int fontNumber(PangoFont* font) {
    auto& all = faces();
    if (auto known = all.byFont.find(font); known != all.byFont.end()) return known->second;
    g_object_ref(font);
    return all.byFont[font] = all.open(font);
}

const Glyph& glyph(int font, std::uint32_t number, bool isLarge) {
    static gpu::Kept<std::unordered_map<std::uint64_t, Glyph>> kept;
    auto& all = kept();
    std::uint64_t key = std::uint64_t(font) << 33 | std::uint64_t(number) << 1 | std::uint64_t(isLarge);
    auto known = all.find(key);
    return known != all.end() ? known->second : all.emplace(key, draw(font, number, isLarge)).first->second;
}

}
