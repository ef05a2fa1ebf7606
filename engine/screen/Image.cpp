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

// From a point of the place to the drawing's pixels, of which a patch tells the corners.
struct Mapping {
    Rectangle place;
    Drawing::Patch patch;
    Corner operator()(Vector2 part) const {                    // 0 to 1, from the lower left
        Vector2 from{patch.from.x + (patch.to.x - patch.from.x) * part.x, patch.to.y + (patch.from.y - patch.to.y) * part.y};
        return {place.min + place.size * part, from};
    }
};

// Three columns and three rows, of which the outer ones keep their size as long as there is room; in flat places they are as much
// narrower as lower, so that round ends stay round. What lies between looks the same all along: rather than squeezed, which would blur
// its edges, it is shown in part.
void drawSliced(Painter& painter, const Drawing& drawing, const Drawing::Patch& patch, const Rectangle& place, const Colour& colour) {
    auto room = [](float whole, float borders) { return borders > whole ? whole / borders : 1; };
    auto cuts = [](float whole, float drawn, float low, float high, float smaller) {
        float between = whole - (low + high) * smaller;
        float left = low + high > 0 ? std::max(0.f, drawn - low - high - between) / 2 : 0;
        struct Cuts { std::array<float, 6> at, from; };        // where each of the three begins and ends
        return Cuts{{0, low * smaller, low * smaller, whole - high * smaller, whole - high * smaller, whole},
            {0, low / drawn, (low + left) / drawn, 1 - (high + left) / drawn, 1 - high / drawn, 1}};
    };
    auto& b = drawing.borders;
    float lower = room(place.size.y, b.bottom + b.top), narrower = std::min(lower, room(place.size.x, b.left + b.right));
    auto x = cuts(place.size.x, drawing.size.x, b.left, b.right, narrower);
    auto y = cuts(place.size.y, drawing.size.y, b.bottom, b.top, lower);
    std::array<Corner, 36> corners;
    for (std::size_t row = 0; row < 6; ++row)
        for (std::size_t column = 0; column < 6; ++column)
            corners[row * 6 + column] = {place.min + Vector2{x.at[column], y.at[row]},
                {patch.from.x + (patch.to.x - patch.from.x) * x.from[column], patch.to.y + (patch.from.y - patch.to.y) * y.from[row]}};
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

// As many whole ones as fit from the lower left, and parts of it at the edges.
void drawTiled(Painter& painter, const Drawing& drawing, const Drawing::Patch& patch, const Rectangle& place, const Colour& colour) {
    constexpr int most = 100;                                  // in a row
    Vector2 tile{std::max(drawing.size.x, place.size.x / most), std::max(drawing.size.y, place.size.y / most)};
    for (float y = 0; y < place.size.y; y += tile.y)
        for (float x = 0; x < place.size.x; x += tile.x) {
            Vector2 size{std::min(tile.x, place.size.x - x), std::min(tile.y, place.size.y - y)};
            Vector2 part{size.x / tile.x, size.y / tile.y};
            Vector2 from{patch.from.x, patch.to.y + (patch.from.y - patch.to.y) * part.y};
            Vector2 to{patch.from.x + (patch.to.x - patch.from.x) * part.x, patch.to.y};
            painter.picture(*patch.texture, {place.min + Vector2{x, y}, size}, from, to, colour);
        }
}

// The part that a hand has passed which goes round from the top, clockwise.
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
    painter.picture(*patch.texture, {a.at, b.at - a.at}, {a.from.x, b.from.y}, {b.from.x, a.from.y}, colour);
}

}

const Drawing* Image::shown() const { return material && material->drawing ? material->drawing.get() : drawing.get(); }

Rectangle Image::place() const {
    Rectangle r = transform().rectangle();
    auto* shown = this->shown();
    if (!keepsShape || !shown || shown->size.x <= 0 || shown->size.y <= 0) return r;
    Vector2 size = shown->size * std::min(r.size.x / shown->size.x, r.size.y / shown->size.y);
    return {r.centre() - size * 0.5f, size};
}

void Image::draw(Painter& painter) const {
    auto place = this->place();
    if (place.size.x <= 0 || place.size.y <= 0) return;
    auto* shown = this->shown();
    auto has = [&](const Borders& b) { return b.left + b.bottom + b.right + b.top > 0; };
    bool isStretched = shown && kind != ImageKind::Tiled && !has(shown->borders);
    float size = isStretched ? std::max(place.size.x / shown->size.x, place.size.y / shown->size.y) : 1;
    auto patch = shown ? shown->patch(painter.moment().pixelsInUnit * size) : painter.plain();
    if (material) painter.effect(material.get(), place, patch);
    if (kind == ImageKind::Filled) drawFilled(painter, patch, place, fill, fillFrom, colour);
    else if (shown && kind == ImageKind::Tiled) drawTiled(painter, *shown, patch, place, colour);
    else if (shown && has(shown->borders)) drawSliced(painter, *shown, patch, place, colour);
    else painter.picture(*patch.texture, place, patch.from, patch.to, colour);
    if (material) painter.effect(nullptr, {}, {});
}

Vector2 Image::naturalSize(float) const { return shown() ? shown()->size : Vector2{}; }

DESCRIBE(Image, BASE(Graphic), MEMBER(drawing), MEMBER(material), MEMBER(kind), MEMBER(fill), MEMBER(fillFrom), MEMBER(keepsShape))

}
