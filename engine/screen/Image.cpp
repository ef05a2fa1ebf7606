#include "engine/screen/Image.h"
#include "engine/core/Describe.h"
#include "engine/core/Transform.h"
#include "engine/screen/Painter.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

namespace engine {
namespace {

using Corner = Painter::Corner;

// Converts a position within the drawing to a point in the element's rectangle, and to texture coordinates.
struct Mapping {
    Rectangle place;
    Drawing::Patch patch;
    Corner operator()(Vector2 part) const {                    // `part`: 0 to 1, from the lower left corner
        Vector2 uv{patch.from.x + (patch.to.x - patch.from.x) * part.x, patch.to.y + (patch.from.y - patch.to.y) * part.y};
        return {place.min + place.size * part, uv};
    }
};

// Draws the drawing in three columns and three rows, so that its borders aren't stretched. The outer rows and columns keep their size if
// there is enough space. If the rectangle is too low for the outer rows, the outer columns shrink by the same factor, so that round ends
// stay round. The middle looks the same everywhere. If there is too little space for it, a part of it is left out, because shrinking would
// blur its edges.
void drawSliced(Painter& painter, const Drawing& drawing, const Drawing::Patch& patch, const Rectangle& place, const Colour& colour) {
    auto borderScale = [](float whole, float borders) { return borders > whole ? whole / borders : 1; };
    auto slice = [](float whole, float drawn, float low, float high, float scale) {
        float middle = whole - (low + high) * scale;
        float croppedPerSide = low + high > 0 ? std::max(0.f, drawn - low - high - middle) / 2 : 0;
        struct Slices { std::array<float, 6> at, uv; };        // start and end of each column or row, in the rectangle and in the drawing
        return Slices{{0, low * scale, low * scale, whole - high * scale, whole - high * scale, whole},
            {0, low / drawn, (low + croppedPerSide) / drawn, 1 - (high + croppedPerSide) / drawn, 1 - high / drawn, 1}};
    };
    auto& b = drawing.borders;
    float scaleY = borderScale(place.size.y, b.bottom + b.top), scaleX = std::min(scaleY, borderScale(place.size.x, b.left + b.right));
    auto x = slice(place.size.x, drawing.size.x, b.left, b.right, scaleX);
    auto y = slice(place.size.y, drawing.size.y, b.bottom, b.top, scaleY);
    std::array<Corner, 36> corners;
    for (std::size_t row = 0; row < 6; ++row)
        for (std::size_t column = 0; column < 6; ++column)
            corners[row * 6 + column] = {place.min + Vector2{x.at[column], y.at[row]},
                {patch.from.x + (patch.to.x - patch.from.x) * x.uv[column], patch.to.y + (patch.from.y - patch.to.y) * y.uv[row]}};
    static const auto indices = [] {
        std::array<std::uint32_t, 54> all;
        auto* to = all.data();
        for (std::uint32_t row = 0; row < 6; row += 2)
            for (std::uint32_t column = 0; column < 6; column += 2) {
                std::uint32_t c = row * 6 + column;
                for (auto i : {c, c + 1, c + 7, c, c + 7, c + 6}) *to++ = i;
            }
        return all;
    }();
    painter.triangles(*patch.texture, corners, indices, colour);
}

// Repeats the drawing from the lower left corner. At the right and upper edges, only a part of it is drawn.
void drawTiled(Painter& painter, const Drawing& drawing, const Drawing::Patch& patch, const Rectangle& place, const Colour& colour) {
    constexpr int maxTiles = 100;                              // largest number of tiles in a row or column
    Vector2 tile{std::max(drawing.size.x, place.size.x / maxTiles), std::max(drawing.size.y, place.size.y / maxTiles)};
    for (float y = 0; y < place.size.y; y += tile.y)
        for (float x = 0; x < place.size.x; x += tile.x) {
            Vector2 size{std::min(tile.x, place.size.x - x), std::min(tile.y, place.size.y - y)};
            Vector2 part{size.x / tile.x, size.y / tile.y};
            Vector2 from{patch.from.x, patch.to.y + (patch.from.y - patch.to.y) * part.y};
            Vector2 to{patch.from.x + (patch.to.x - patch.from.x) * part.x, patch.to.y};
            painter.picture(*patch.texture, {place.min + Vector2{x, y}, size}, from, to, colour);
        }
}

// Draws the part `fill` of the drawing: clockwise around the centre, from the top.
void drawClock(Painter& painter, const Mapping& map, const gpu::Texture& texture, float fill, const Colour& colour) {
    std::vector<Corner> corners{map({0.5f, 0.5f})};
    auto at = [&](float turn) {
        float angle = turn * 2 * std::numbers::pi_v<float>, x = std::sin(angle), y = std::cos(angle);
        float reach = 0.5f / std::max(std::abs(x), std::abs(y));
        corners.push_back(map({0.5f + x * reach, 0.5f + y * reach}));
    };
    at(0);
    for (float turn : {0.125f, 0.375f, 0.625f, 0.875f}) if (turn < fill) at(turn);
    at(fill);
    std::vector<std::uint32_t> indices;
    for (std::uint32_t i = 2; i < corners.size(); ++i) indices.insert(indices.end(), {0, i, i - 1});
    painter.triangles(texture, corners, indices, colour);
}

void drawFilled(Painter& painter, const Drawing::Patch& patch, const Rectangle& place, float fill, FillFrom from, const Colour& colour) {
    fill = std::clamp(fill, 0.f, 1.f);
    if (fill == 0) return;
    Mapping map{place, patch};
    if (from == FillFrom::Clock) return drawClock(painter, map, *patch.texture, fill, colour);
    Vector2 low{0, 0}, high{1, 1};
    switch (from) {
    case FillFrom::Left: high.x = fill; break;
    case FillFrom::Right: low.x = 1 - fill; break;
    case FillFrom::Bottom: high.y = fill; break;
    default: low.y = 1 - fill; break;
    }
    Corner a = map(low), b = map(high);
    painter.picture(*patch.texture, {a.at, b.at - a.at}, {a.uv.x, b.uv.y}, {b.uv.x, a.uv.y}, colour);
}

}

const Drawing* Image::shownDrawing() const { return material && material->drawing ? material->drawing.get() : drawing.get(); }

Rectangle Image::drawnRectangle() const {
    Rectangle r = transform().rectangle();
    auto* shown = shownDrawing();
    if (!keepsShape || !shown || shown->size.x <= 0 || shown->size.y <= 0) return r;
    Vector2 size = shown->size * std::min(r.size.x / shown->size.x, r.size.y / shown->size.y);
    return {r.centre() - size * 0.5f, size};
}

void Image::draw(Painter& painter) const {
    auto place = drawnRectangle();
    if (place.size.x <= 0 || place.size.y <= 0) return;
    auto* shown = shownDrawing();
    auto has = [&](const Borders& b) { return b.left + b.bottom + b.right + b.top > 0; };
    bool isStretched = shown && kind != ImageKind::Tiled && !has(shown->borders);
    float scale = isStretched ? std::max(place.size.x / shown->size.x, place.size.y / shown->size.y) : 1;
    auto patch = shown ? shown->patch(painter.context().pixelsInUnit * scale) : painter.whitePixel();
    if (material) painter.effect(material.get(), place, patch);
    if (kind == ImageKind::Filled) drawFilled(painter, patch, place, fill, fillFrom, colour);
    else if (shown && kind == ImageKind::Tiled) drawTiled(painter, *shown, patch, place, colour);
    else if (shown && has(shown->borders)) drawSliced(painter, *shown, patch, place, colour);
    else painter.picture(*patch.texture, place, patch.from, patch.to, colour);
    if (material) painter.effect(nullptr, {}, {});
}

Vector2 Image::naturalSize(float) const { return shownDrawing() ? shownDrawing()->size : Vector2{}; }

DESCRIBE(Image, BASE(Graphic), MEMBER(drawing), MEMBER(material), MEMBER(kind), MEMBER(fill), MEMBER(fillFrom), MEMBER(keepsShape))

}
