#include "engine/screen/Atlas.h"
#include "engine/screen/Gpu.h"
#include <algorithm>
#include <cstring>

namespace engine {
namespace {

constexpr int side = 2048;
constexpr int levels = 3;                      // so it stays smooth down to a quarter of its size
constexpr int edge = 1 << (levels - 1);        // around each place, so that neighbours don't shine in at the smallest level

int rounded(int size) { return (size + 2 * edge + edge - 1) / edge * edge; }

// The pixels with their outermost ones repeated around them.
Pixels framed(const Pixels& p, int wide, int high) {
    Pixels all{wide, high, std::vector<std::uint8_t>(std::size_t(wide) * high * 4)};
    for (int y = 0; y < high; ++y) {
        auto* row = &p.bytes[std::size_t(std::clamp(y - edge, 0, p.height - 1)) * p.width * 4];
        auto* to = &all.bytes[std::size_t(y) * wide * 4];
        for (int x = 0; x < wide; ++x) std::memcpy(to + x * 4, row + std::clamp(x - edge, 0, p.width - 1) * 4, 4);
    }
    return all;
}

}

// Filled in rows. A page is started anew when nothing on it is needed any more.
struct Atlas::Page {
    std::shared_ptr<gpu::Texture> texture = std::make_shared<gpu::Texture>(side, side, gpu::Format::Colour, levels);
    struct Row { int y, height, used; };
    std::vector<Row> rows;
    int used = 0;
    std::weak_ptr<void> tenants;

    std::shared_ptr<void> tenant() {
        auto all = tenants.lock();
        if (!all) {
            rows.clear();
            used = 0;
            tenants = all = std::make_shared<int>();
        }
        return all;
    }

    bool find(int width, int height, int& x, int& y) {
        Row* best = nullptr;
        for (auto& row : rows)
            if (row.height >= height && row.height <= height + height / 4 + edge && side - row.used >= width)
                if (!best || row.height < best->height) best = &row;
        if (!best) {
            if (side - used < height) return false;
            best = &rows.emplace_back(Row{used, height, 0});
            used += height;
        }
        x = best->used;
        y = best->y;
        best->used += width;
        return true;
    }
};

Atlas::Place Atlas::add(const Pixels& p) {
    int wide = rounded(p.width), high = rounded(p.height), x = 0, y = 0;
    std::shared_ptr<void> hold;
    Page* page = nullptr;
    for (auto& candidate : mPages) {
        hold = candidate->tenant();
        if (candidate->find(wide, high, x, y)) { page = candidate.get(); break; }
    }
    if (!page) {
        page = mPages.emplace_back(std::make_shared<Page>()).get();
        hold = page->tenant();
        page->find(wide, high, x, y);
    }
    auto all = framed(p, wide, high);
    for (int level = 0; level < levels; ++level) {
        if (level) all = halved(all);
        page->texture->write(x >> level, y >> level, all.width, all.height, all.bytes.data(), level);
    }
    auto part = [](int pixel) { return float(pixel) / side; };
    return {page->texture, {part(x + edge), part(y + edge)}, {part(x + edge + p.width), part(y + edge + p.height)}, hold};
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
