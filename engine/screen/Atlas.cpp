#include "engine/screen/Atlas.h"
#include "engine/screen/Gpu.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <list>
#include <map>

namespace engine {
namespace {

constexpr int pageWidth = 1024, pageHeight = 1024;             // size in pixels of a page: one of the atlas's textures
constexpr int levels = 3;                      // mipmap levels: drawings stay smooth down to a quarter of their size
constexpr int padding = 1 << (levels - 1);     // pixels around each drawing, so that neighbours don't bleed into it at the smallest level

int paddedSize(int size) { return (size + 2 * padding + padding - 1) / padding * padding; }

// Returns the picture with its outermost pixels repeated around it.
Pixels withPadding(const Pixels& p, int width, int height) {
    Pixels all{width, height, std::vector<std::uint8_t>(std::size_t(width) * height * 4)};
    for (int y = 0; y < height; ++y) {
        auto* row = &p.bytes[std::size_t(std::clamp(y - padding, 0, p.height - 1)) * p.width * 4];
        auto* to = &all.bytes[std::size_t(y) * width * 4];
        for (int x = 0; x < width; ++x) std::memcpy(to + x * 4, row + std::clamp(x - padding, 0, p.width - 1) * 4, 4);
    }
    return all;
}

}

// One of the atlas's textures. Drawings are put into it in rows, and space that was freed is used again.
struct Atlas::Page : std::enable_shared_from_this<Atlas::Page> {
    struct Row {
        int y, height;
        std::map<int, int> free{{0, pageWidth}};               // free gaps in this row: the width of each, by its x position
        bool isEmpty() const { return free.size() == 1 && free.begin()->second == pageWidth; }
    };
    std::shared_ptr<gpu::Texture> texture = std::make_shared<gpu::Texture>(pageWidth, pageHeight, gpu::Format::Colour, levels);
    std::list<Row> rows{{0, pageHeight}};      // sorted from top to bottom; at the start, one empty row fills the page
    int patchCount = 0;
    // For each square of `padding` x `padding` pixels: how often it was written, modulo 256.
    std::vector<std::uint8_t> writes = std::vector<std::uint8_t>(std::size_t(pageWidth / padding) * (pageHeight / padding));

    std::vector<Content> contents;             // one for each pixel; only in software rendering

    void noteContents(const Pixels& p, int x, int y) {
        if (!gpu::isSoftware()) return;
        contents.resize(std::size_t(pageWidth) * pageHeight);
        for (int row = 0; row < p.height; ++row) for (int column = 0; column < p.width; ++column) {
            auto* pixel = &p.bytes[(std::size_t(row) * std::size_t(p.width) + std::size_t(column)) * 4];
            auto isAll = [&](int value) { return std::all_of(pixel, pixel + 4, [=](auto byte) { return byte == value; }); };
            contents[std::size_t(y + row) * pageWidth + std::size_t(x + column)] = isAll(255) ? Content::White
                : isAll(0) ? Content::Invisible : Content::Mixed;
        }
    }

    void countWrite(int x, int y, int width, int height) {
        for (int row = y / padding; row < (y + height) / padding; ++row)
            for (int column = x / padding; column < (x + width) / padding; ++column)
                ++writes[std::size_t(row * (pageWidth / padding) + column)];
    }

    // Finds free space in the row with the smallest sufficient height. If `mayWaste` is false, a row that is much too high is used only if
    // it is empty, because then it can be divided. Null if there is no space.
    std::shared_ptr<Vector2> reserve(int width, int height, bool mayWaste) {
        Row* best = nullptr;
        for (auto& row : rows) {
            bool isSnug = mayWaste || row.isEmpty() || row.height <= height + height / 4 + padding;
            auto fits = [&](auto& gap) { return gap.second >= width; };
            if (row.height < height || !isSnug || std::none_of(row.free.begin(), row.free.end(), fits)) continue;
            if (!best || row.height < best->height) best = &row;
        }
        if (!best) return nullptr;
        if (best->isEmpty() && best->height > height) cut(*best, height);
        auto gap = std::find_if(best->free.begin(), best->free.end(), [&](auto& g) { return g.second >= width; });
        auto [x, room] = *gap;
        best->free.erase(gap);
        if (room > width) best->free[x + width] = room - width;
        ++patchCount;
        auto release = [page = weak_from_this(), y = best->y, x = x, width](Vector2* place) {
            delete place;
            if (auto self = page.lock()) self->giveBack(x, y, width);
        };
        return {new Vector2{float(x), float(best->y)}, release};
    }

private:
    void cut(Row& row, int height) {
        auto at = std::find_if(rows.begin(), rows.end(), [&](auto& r) { return &r == &row; });
        rows.insert(std::next(at), Row{row.y + height, row.height - height});
        row.height = height;
    }

    void giveBack(int x, int y, int width) {
        --patchCount;
        auto row = std::find_if(rows.begin(), rows.end(), [&](auto& r) { return r.y == y; });
        auto& free = row->free;
        auto gap = free.emplace(x, width).first;
        if (auto next = std::next(gap); next != free.end() && next->first == x + width) {
            gap->second += next->second;
            free.erase(next);
        }
        if (gap != free.begin()) if (auto last = std::prev(gap); last->first + last->second == x) {
            last->second += gap->second;
            free.erase(gap);
        }
        if (!row->isEmpty()) return;
        auto join = [&](auto above, auto below) {              // merges neighbouring empty rows
            if (above == rows.end() || below == rows.end() || !above->isEmpty() || !below->isEmpty()) return;
            above->height += below->height;
            rows.erase(below);
        };
        join(row, std::next(row));
        if (row != rows.begin()) join(std::prev(row), row);
    }
};

Atlas::Patch Atlas::add(const Pixels& p) {
    int width = paddedSize(p.width), height = paddedSize(p.height);
    std::erase_if(mPages, [](auto& page) { return page->patchCount == 0; });
    std::shared_ptr<Vector2> place;
    Page* page = nullptr;
    for (bool mayWaste : {false, true})
        for (auto& candidate : mPages) {
            if (place) break;
            place = candidate->reserve(width, height, mayWaste);
            page = candidate.get();
        }
    if (!place) {
        page = mPages.emplace_back(std::make_shared<Page>()).get();
        place = page->reserve(width, height, false);
    }
    auto all = withPadding(p, width, height);
    int x = int(place->x), y = int(place->y);
    page->countWrite(x, y, width, height);
    page->noteContents(all, x, y);
    for (int level = 0; level < levels; ++level) {
        if (level) all = halved(all);
        page->texture->write(x >> level, y >> level, all.width, all.height, all.bytes.data(), level, false);
    }
    auto uv = [&](int right, int down) { return Vector2{float(x + padding + right) / pageWidth, float(y + padding + down) / pageHeight}; };
    return {page->texture, uv(0, 0), uv(p.width, p.height), place};
}

Atlas::Content Atlas::contentOf(const gpu::Texture& texture, Vector2 from, Vector2 to) const {
    constexpr int maxWidth = 32;
    auto page = std::find_if(mPages.begin(), mPages.end(), [&](auto& p) { return p->texture.get() == &texture; });
    if (page == mPages.end() || (*page)->contents.empty()) return Content::Mixed;
    struct Range { int first, last; };
    auto pixelRange = [](float a, float b, int whole) {        // includes neighbouring pixels, which affect the colours at the edge
        auto pixel = [&](float at) { return std::clamp(int(std::floor(at * float(whole) - 0.5f)), 0, whole - 2); };
        return Range{pixel(std::min(a, b)), pixel(std::max(a, b)) + 1};
    };
    auto x = pixelRange(from.x, to.x, pageWidth), y = pixelRange(from.y, to.y, pageHeight);
    if (x.last - x.first > maxWidth || y.last - y.first > maxWidth) return Content::Mixed;
    auto at = [&](int column, int row) { return (*page)->contents[std::size_t(row) * pageWidth + std::size_t(column)]; };
    auto first = at(x.first, y.first);
    for (int row = y.first; row <= y.last; ++row)
        for (int column = x.first; column <= x.last; ++column) if (at(column, row) != first) return Content::Mixed;
    return first;
}

std::span<const std::uint8_t> Atlas::writesOf(const gpu::Texture& texture) const {
    auto page = std::find_if(mPages.begin(), mPages.end(), [&](auto& p) { return p->texture.get() == &texture; });
    return page == mPages.end() ? std::span<const std::uint8_t>() : (*page)->writes;
}

std::size_t Atlas::squareAt(Vector2 uv) {
    constexpr int columns = pageWidth / padding, rows = pageHeight / padding;
    int x = std::clamp(int(uv.x * columns), 0, columns - 1), y = std::clamp(int(uv.y * rows), 0, rows - 1);
    return std::size_t(y * columns + x);
}

// Adds a small patch of pixels with this value to the atlas, if `patch` is empty. Its corners are the same point, so that it never blurs.
static const Atlas::Patch& plain(Atlas& atlas, Atlas::Patch& patch, std::uint8_t value) {
    if (!patch.texture) {
        patch = atlas.add({8, 8, std::vector<std::uint8_t>(8 * 8 * 4, value)});
        patch.from = patch.to = (patch.from + patch.to) * 0.5f;
    }
    return patch;
}

const Atlas::Patch& Atlas::white() { return plain(*this, mWhite, 255); }
const Atlas::Patch& Atlas::invisible() { return plain(*this, mInvisible, 0); }

Atlas& atlas() {
    static gpu::PerWindow<Atlas> instance;
    return instance();
}

}
