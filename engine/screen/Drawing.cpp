#include "engine/screen/Drawing.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Atlas.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <unordered_map>

namespace engine {

// Pixels come to the chip when they are first drawn, and again with a new window.
struct Drawing::Source {
    std::vector<std::uint8_t> file;            // baked,
    Pixels pixels;                             // or plain,
    std::shared_ptr<gpu::Surface> surface;     // or drawn by a camera
    std::string name;
    float fineness = 1;                        // pixels in a unit

    struct OnChip { Atlas::Place place; bool isHalved; };
    gpu::Kept<OnChip> shared, own;

    // A small window gets by with half as many pixels in a row, until it grows.
    const Atlas::Place& onChip(gpu::Kept<OnChip>& kept, bool isShared) const {
        constexpr float spare = 1.2f;          // some are drawn larger than they are
        bool isHalved = fineness / 2 >= spare * screen().pixelsInUnit();
        auto& there = kept([&] { return std::make_unique<OnChip>(toChip(isShared, isHalved), isHalved); });
        if (there.isHalved && !isHalved) there = {toChip(isShared, false), false};
        return there.place;
    }

    Atlas::Place toChip(bool isShared, bool isHalved) const {
        Pixels unpacked;
        if (!file.empty() && !guarded("the drawing " + name, [&] { unpacked = BakedDrawing::read(file).unpack(); })) unpacked = {1, 1, {0, 0, 0, 0}};
        if (isHalved && unpacked.width > 1 && unpacked.height > 1) unpacked = halved(unpacked);
        auto& p = file.empty() ? pixels : unpacked;
        if (isShared && p.width <= Atlas::largest && p.height <= Atlas::largest) return atlas().add(p);
        int levels = std::min(p.width, p.height) >= 8 ? 4 : 1;               // smooth down to an eighth of its size
        auto texture = std::make_shared<gpu::Texture>(p.width, p.height, gpu::Format::Colour, levels);
        texture->write(p);
        return {texture, {0, 0}, {1, 1}, nullptr};
    }
};

Drawing::Drawing(Vector2 size, const Borders& borders, std::unique_ptr<Source> source) : size(size), borders(borders), mSource(std::move(source)) {}
Drawing::~Drawing() = default;

Drawing::Patch Drawing::patch() const {
    if (mSource->surface) return {mSource->surface->texture().get(), {0, 1}, {1, 0}};
    auto& place = mSource->onChip(mSource->shared, true);
    return {place.texture.get(), place.from, place.to};
}

const gpu::Texture& Drawing::texture() const {
    if (mSource->surface) return *mSource->surface->texture();
    return *mSource->onChip(mSource->own, false).texture;
}

std::shared_ptr<const Drawing> Drawing::of(Pixels pixels) {
    auto source = std::make_unique<Source>();
    Vector2 size{float(pixels.width), float(pixels.height)};
    source->pixels = std::move(pixels);
    return std::shared_ptr<const Drawing>(new Drawing(size, {}, std::move(source)));
}

std::shared_ptr<const Drawing> Drawing::of(std::shared_ptr<gpu::Surface> surface) {
    auto source = std::make_unique<Source>();
    Vector2 size{float(surface->width()), float(surface->height())};
    source->surface = std::move(surface);
    return std::shared_ptr<const Drawing>(new Drawing(size, {}, std::move(source)));
}

std::shared_ptr<const Drawing> Drawing::load(std::string_view path) {
    static std::unordered_map<std::string, std::weak_ptr<const Drawing>> loaded;
    std::string name(path);
    if (auto known = loaded[name].lock()) return known;
    std::string file;
    if (!readResource(path, ".drawing", file)) return nullptr;
    std::shared_ptr<const Drawing> drawing;
    guarded("the drawing " + name, [&] {
        auto source = std::make_unique<Source>();
        source->name = name;
        source->file.assign(file.begin(), file.end());
        auto baked = BakedDrawing::read(source->file);
        source->fineness = float(baked.width) / baked.size.x;
        drawing.reset(new Drawing(baked.size, baked.borders, std::move(source)));
    });
    loaded[name] = drawing;
    return drawing;
}

const Type& describe(Tag<std::shared_ptr<const Drawing>>) {
    using Held = std::shared_ptr<const Drawing>;
    static const Type type{.kind = Type::Maybe, .name = "Drawing", .size = sizeof(Held), .align = alignof(Held), .id = &typeid(Held),
        .assign = &assignAs<Held>,
        .parse = [](void* to, std::string_view path) {
            auto& held = *static_cast<Held*>(to);
            held = Drawing::load(path);
            if (!held && !path.empty() && !hasResource(path, ".drawing")) logError("there is no drawing " + std::string(path));
            return true;
        }};
    return type;
}

}
