#include "engine/screen/Atlas.h"
#include "engine/screen/Gpu.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <list>
#include <map>

namespace engine {
namespace {

constexpr int wide = 1024, high = 1024;        // of a page
constexpr int levels = 3;                      // so it stays smooth down to a quarter of its size
constexpr int edge = 1 << (levels - 1);        // around each place, so that neighbours don't shine in at the smallest level

int rounded(int size) { return (size + 2 * edge + edge - 1) / edge * edge; }

// The pixels with their outermost ones repeated around them.
Pixels framed(const Pixels& p, int width, int height) {
    Pixels all{width, height, std::vector<std::uint8_t>(std::size_t(width) * height * 4)};
    for (int y = 0; y < height; ++y) {
        auto* row = &p.bytes[std::size_t(std::clamp(y - edge, 0, p.height - 1)) * p.width * 4];
        auto* to = &all.bytes[std::size_t(y) * width * 4];
        for (int x = 0; x < width; ++x) std::memcpy(to + x * 4, row + std::clamp(x - edge, 0, p.width - 1) * 4, 4);
    }
    return all;
}

}

// Filled in rows, whose places are given again as they become free.
struct Atlas::Page : std::enable_shared_from_this<Atlas::Page> {
    struct Row {
        int y, height;
        std::map<int, int> free{{0, wide}};    // widths, by where they start
        bool isEmpty() const { return free.size() == 1 && free.begin()->second == wide; }
    };
    std::shared_ptr<gpu::Texture> texture = std::make_shared<gpu::Texture>(wide, high, gpu::Format::Colour, levels);
    std::list<Row> rows{{0, high}};            // from the top
    int tenants = 0;
    std::vector<bool> used = std::vector<bool>(std::size_t(wide / edge) * (high / edge));          // squares that somebody had before

    std::vector<bool> whites;                  // pixels, if somebody asks

    void noteWhites(const Pixels& p, int x, int y) {
        if (!gpu::isSoftware()) return;
        whites.resize(std::size_t(wide) * high);
        for (int row = 0; row < p.height; ++row) for (int column = 0; column < p.width; ++column) {
            auto* pixel = &p.bytes[(std::size_t(row) * std::size_t(p.width) + std::size_t(column)) * 4];
            whites[std::size_t(y + row) * wide + std::size_t(x + column)] = std::all_of(
                pixel, pixel + 4, [](auto byte) { return byte == 255; });
        }
    }

    // Whatever shows other places of the texture still looks the same, unless this one is given for the second time.
    bool use(int x, int y, int width, int height) {
        bool wasUsed = false;
        for (int row = y / edge; row < (y + height) / edge; ++row) for (int column = x / edge; column < (x + width) / edge; ++column) {
            auto square = used[std::size_t(row * (wide / edge) + column)];
            wasUsed |= square;
            square = true;
        }
        return wasUsed;
    }

    // In the lowest row that is high enough; unless it must be, not where much would be lost above it. None when there is no room.
    std::shared_ptr<Vector2> take(int width, int height, bool mayWaste) {
        Row* best = nullptr;
        for (auto& row : rows) {
            bool isSnug = mayWaste || row.isEmpty() || row.height <= height + height / 4 + edge;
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
        ++tenants;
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
        --tenants;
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
        auto join = [&](auto above, auto below) {              // empty rows are one
            if (above == rows.end() || below == rows.end() || !above->isEmpty() || !below->isEmpty()) return;
            above->height += below->height;
            rows.erase(below);
        };
        join(row, std::next(row));
        if (row != rows.begin()) join(std::prev(row), row);
    }
};

Atlas::Place Atlas::add(const Pixels& p) {
    int width = rounded(p.width), height = rounded(p.height);
    std::erase_if(mPages, [](auto& page) { return page->tenants == 0; });
    std::shared_ptr<Vector2> place;
    Page* page = nullptr;
    for (bool mayWaste : {false, true})
        for (auto& candidate : mPages) if (!place) if ((place = candidate->take(width, height, mayWaste))) page = candidate.get();
    if (!place) {
        page = mPages.emplace_back(std::make_shared<Page>()).get();
        place = page->take(width, height, false);
    }
    auto all = framed(p, width, height);
    int x = int(place->x), y = int(place->y);
    bool wasUsed = page->use(x, y, width, height);
    page->noteWhites(all, x, y);
    for (int level = 0; level < levels; ++level) {
        if (level) all = halved(all);
        page->texture->write(x >> level, y >> level, all.width, all.height, all.bytes.data(), level, wasUsed);
    }
    auto part = [&](int right, int down) { return Vector2{float(x + edge + right) / wide, float(y + edge + down) / high}; };
    return {page->texture, part(0, 0), part(p.width, p.height), place};
}

bool Atlas::isWhite(const gpu::Texture& texture, Vector2 from, Vector2 to) const {
    constexpr int most = 32;
    auto page = std::find_if(mPages.begin(), mPages.end(), [&](auto& p) { return p->texture.get() == &texture; });
    if (page == mPages.end() || (*page)->whites.empty()) return false;
    struct Range { int first, last; };
    auto read = [](float a, float b, int whole) {              // with the neighbours that shine in
        auto pixel = [&](float at) { return std::clamp(int(std::floor(at * float(whole) - 0.5f)), 0, whole - 2); };
        return Range{pixel(std::min(a, b)), pixel(std::max(a, b)) + 1};
    };
    auto x = read(from.x, to.x, wide), y = read(from.y, to.y, high);
    if (x.last - x.first > most || y.last - y.first > most) return false;
    for (int row = y.first; row <= y.last; ++row)
        for (int column = x.first; column <= x.last; ++column)
            if (!(*page)->whites[std::size_t(row) * wide + std::size_t(column)]) return false;
    return true;
}

const Atlas::Place& Atlas::white() {
    if (!mWhite.texture) {
        mWhite = add({8, 8, std::vector<std::uint8_t>(8 * 8 * 4, 255)});
        Vector2 middle = (mWhite.from + mWhite.to) * 0.5f;
        mWhite.from = mWhite.to = middle;
    }
    return mWhite;
}

Atlas& atlas() {
    static gpu::Kept<Atlas> kept;
    return kept();
}

}
