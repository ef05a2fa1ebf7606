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

// Converts a position within a drawing to texture coordinates. `part`: 0 to 1, from the lower left corner.
Vector2 uvAt(const Drawing::Patch& patch, Vector2 part) {
    return {patch.from.x + (patch.to.x - patch.from.x) * part.x, patch.to.y + (patch.from.y - patch.to.y) * part.y};
}

// Converts a position within the drawing to a point in the element's rectangle, and to texture coordinates.
struct Mapping {
    Rectangle place;
    Drawing::Patch patch;
    Corner operator()(Vector2 part) const { return {place.min + place.size * part, uvAt(patch, part)}; }
};

// Start and end of three columns or rows: in units of the element's rectangle, and as parts of the drawing, 0 to 1.
struct Slices { std::array<float, 6> inRectangle, inDrawing; };

// Cuts a drawing into three columns or rows, along one axis. `low` and `high` are the widths of the drawing's borders, which are drawn
// `borderScale` times as wide. The middle gets the remaining space. If the middle of the drawing is larger than that, its ends are left
// out: it looks the same everywhere, and shrinking would blur its edges.
Slices slices(float rectangleSize, float drawingSize, float low, float high, float borderScale) {
    float middleStart = low * borderScale, middleEnd = rectangleSize - high * borderScale;
    float excess = (drawingSize - low - high) - (middleEnd - middleStart);
    float leftOut = low + high > 0 ? std::max(0.f, excess) / 2 : 0;            // length that is left out at each end of the middle
    return {{0, middleStart, middleStart, middleEnd, middleEnd, rectangleSize},
        {0, low / drawingSize, (low + leftOut) / drawingSize, 1 - (high + leftOut) / drawingSize, 1 - high / drawingSize, 1}};
}

// Returns the triangles of 3 x 3 rectangles. Each has its own four corners, in a grid of 6 x 6 corners.
std::array<std::uint32_t, 54> trianglesOfSlices() {
    std::array<std::uint32_t, 54> indices;
    auto* to = indices.data();
    for (std::uint32_t row = 0; row < 6; row += 2)
        for (std::uint32_t column = 0; column < 6; column += 2) {
            std::uint32_t lowerLeft = row * 6 + column, upperLeft = lowerLeft + 6;
            for (auto corner : {lowerLeft, lowerLeft + 1, upperLeft + 1, lowerLeft, upperLeft + 1, upperLeft}) *to++ = corner;
        }
    return indices;
}

// Draws the drawing in three columns and three rows, so that its borders aren't stretched. The borders keep their size if there is enough
// space. If the rectangle is too low for them, the left and right borders shrink at least as much as the others, so that round ends stay
// round.
void drawSliced(Painter& painter, const Drawing& drawing, const Drawing::Patch& patch, const Rectangle& place, const Colour& colour) {
    auto& b = drawing.borders;
    auto scaleToFit = [](float borders, float space) { return borders > space ? space / borders : 1; };
    float scaleY = scaleToFit(b.bottom + b.top, place.size.y), scaleX = std::min(scaleY, scaleToFit(b.left + b.right, place.size.x));
    auto columns = slices(place.size.x, drawing.size.x, b.left, b.right, scaleX);
    auto rows = slices(place.size.y, drawing.size.y, b.bottom, b.top, scaleY);
    std::array<Corner, 36> corners;
    for (std::size_t y = 0; y < 6; ++y)
        for (std::size_t x = 0; x < 6; ++x)
            corners[y * 6 + x] = {place.min + Vector2{columns.inRectangle[x], rows.inRectangle[y]},
                uvAt(patch, {columns.inDrawing[x], rows.inDrawing[y]})};
    static const auto indices = trianglesOfSlices();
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
