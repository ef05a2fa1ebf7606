#include "engine/screen/Glyphs.h"
#include "engine/core/Log.h"
#include "engine/screen/Distances.h"
#include "engine/screen/Gpu.h"
#include <algorithm>
#include <cmath>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <pango/pangofc-font.h>
#include <string>
#include <unordered_map>

namespace engine {
namespace {

constexpr int fontPixels[] = {64, 128};        // font size in the pictures, for normal and for large letters

struct Faces {
    FT_Library library = nullptr;
    std::vector<FT_Face> faces;                // the fonts, by font number; null for those that can't be read
    std::unordered_map<std::string, int> byFile;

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

// The outline of a letter as short straight lines, in pixels relative to the letter's origin, y up. For large letters, the distances to the
// edge are computed from these lines. If they were computed from pixels, wide borders around the letters would look uneven.
struct GlyphLines {
    struct Line { Vector2 from, along; float perLength; };
    std::vector<Line> all;

    explicit GlyphLines(FT_Outline& outline) {
        FT_Outline_Funcs parts{[](const FT_Vector* to, void* lines) {
                                   static_cast<GlyphLines*>(lines)->mAt = point(to);
                                   return 0;
                               },
            [](const FT_Vector* to, void* lines) {
                static_cast<GlyphLines*>(lines)->add(point(to));
                return 0;
            },
            [](const FT_Vector* c, const FT_Vector* to, void* lines) {
                static_cast<GlyphLines*>(lines)->curve([a = static_cast<GlyphLines*>(lines)->mAt, c = point(c), b = point(to)](float t) {
                    return a * ((1 - t) * (1 - t)) + c * (2 * t * (1 - t)) + b * (t * t);
                });
                return 0;
            },
            [](const FT_Vector* c, const FT_Vector* d, const FT_Vector* to, void* lines) {
                static_cast<GlyphLines*>(lines)->curve(
                    [a = static_cast<GlyphLines*>(lines)->mAt, c = point(c), d = point(d), b = point(to)](float t) {
                        float u = 1 - t;
                        return a * (u * u * u) + c * (3 * t * u * u) + d * (3 * t * t * u) + b * (t * t * t);
                    });
                return 0;
            },
            0, 0};
        FT_Outline_Decompose(&outline, &parts, this);
    }

    float distance(Vector2 p) const {
        float nearest = 1e9f;
        for (auto& line : all) {
            Vector2 offset = p - line.from;
            float t = std::clamp((offset.x * line.along.x + offset.y * line.along.y) * line.perLength, 0.f, 1.f);
            Vector2 rest = offset - line.along * t;
            nearest = std::min(nearest, rest.x * rest.x + rest.y * rest.y);
        }
        return std::sqrt(nearest);
    }

private:
    static Vector2 point(const FT_Vector* v) { return {float(v->x) / 64, float(v->y) / 64}; }
    void add(Vector2 to) {
        Vector2 along = to - mAt;
        float square = along.x * along.x + along.y * along.y;
        if (square > 0) all.push_back({mAt, along, 1 / square});
        mAt = to;
    }
    template<class F> void curve(const F& at) { for (int i = 1; i <= 6; ++i) add(at(float(i) / 6)); }
    Vector2 mAt;
};

Glyph draw(int font, std::uint32_t number, bool isLarge) {
    Glyph glyph;
    FT_Face face = faces().faces.at(std::size_t(font));
    float size = float(fontPixels[isLarge]);
    if (!face || FT_Set_Pixel_Sizes(face, 0, FT_UInt(fontPixels[isLarge]))) return glyph;
    if (FT_Load_Glyph(face, number, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return glyph;
    if (!face->glyph->outline.n_points) return glyph;
    GlyphLines lines(face->glyph->outline);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return glyph;
    auto& bitmap = face->glyph->bitmap;
    int reach = int(size * glyphReach), width = int(bitmap.width) + 2 * reach, height = int(bitmap.rows) + 2 * reach;
    std::vector<std::uint8_t> covered(std::size_t(width) * height);
    for (int y = 0; y < int(bitmap.rows); ++y)
        std::copy_n(bitmap.buffer + y * bitmap.pitch, bitmap.width, &covered[std::size_t(y + reach) * width + reach]);

    auto fromEdge = isLarge ? std::vector<float>(covered.size()) : distances(width, height, covered);
    if (isLarge)
        for (int y = 0, i = 0; y < height; ++y)
            for (int x = 0; x < width; ++x, ++i) {
                float distance = lines.distance(
                    {float(face->glyph->bitmap_left + x - reach) + 0.5f, float(face->glyph->bitmap_top - y + reach) - 0.5f});
                fromEdge[std::size_t(i)] = covered[std::size_t(i)] > 127 ? -distance : distance;
            }

    Pixels picture{width, height, {}};
    picture.bytes.reserve(covered.size() * 4);
    for (float distance : fromEdge)
        picture.bytes.insert(picture.bytes.end(), 4, std::uint8_t(std::clamp(127.5f - distance / float(reach) * 127.5f, 0.f, 255.f)));
    glyph.patch = atlas().add(picture);
    Vector2 corner{float(face->glyph->bitmap_left - reach), float(face->glyph->bitmap_top + reach - height)};
    glyph.bounds = {corner * (1 / size), Vector2{float(width), float(height)} * (1 / size)};
    return glyph;
}

}

bool hasOutline(int font, std::uint32_t number) {
    FT_Face face = faces().faces.at(std::size_t(font));
    return face && !FT_Load_Glyph(face, number, FT_LOAD_NO_SCALE) && face->glyph->format == FT_GLYPH_FORMAT_OUTLINE
        && face->glyph->outline.n_points > 0;
}

// Returns the number of a font. Pango has a separate object for each font size, and can delete it at any time. So the object itself stores
// the number.
int fontNumber(PangoFont* font) {
    static const GQuark name = g_quark_from_static_string("font number");
    if (int known = GPOINTER_TO_INT(g_object_get_qdata(G_OBJECT(font), name))) return known - 1;
    int number = faces().open(font);
    g_object_set_qdata(G_OBJECT(font), name, GINT_TO_POINTER(number + 1));
    return number;
}

const Glyph& glyph(int font, std::uint32_t number, bool isLarge) {
    static gpu::PerWindow<std::unordered_map<std::uint64_t, Glyph>> instance;
    auto& all = instance();
    std::uint64_t key = std::uint64_t(font) << 33 | std::uint64_t(number) << 1 | std::uint64_t(isLarge);
    auto known = all.find(key);
    return known != all.end() ? known->second : all.emplace(key, draw(font, number, isLarge)).first->second;
}

}
