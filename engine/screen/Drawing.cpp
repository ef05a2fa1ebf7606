#include "engine/screen/Drawing.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "engine/screen/BakedFile.h"
#include "engine/screen/CachedPicture.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Outline.h"
#include "engine/screen/Screen.h"
#include <fstream>
#include <unordered_map>

namespace engine {

struct Drawing::Source {
    Source(const std::string& name, float pixelsInUnit, const CachedPicture::Read& read)
        : pixelsInUnit(pixelsInUnit), atlased(name, read, true), standalone(name, read, false) {}
    explicit Source(std::shared_ptr<gpu::Surface> surface) : Source("", 1, nullptr) { this->surface = std::move(surface); }

    float pixelsInUnit;
    CachedPicture atlased, standalone;
    std::shared_ptr<gpu::Surface> surface;     // a camera's picture, used instead of `atlased` and `standalone`; otherwise null
};

Drawing::Drawing(Vector2 size, const Borders& borders, std::unique_ptr<Source> source)
    : size(size), borders(borders), mSource(std::move(source)) {}
Drawing::~Drawing() = default;

Drawing::Patch Drawing::patch(float pixelsInUnit) const {
    if (mSource->surface) return {mSource->surface->texture().get(), {0, 1}, {1, 0}};
    auto& patch = mSource->atlased.at(pixelsInUnit / mSource->pixelsInUnit);
    return {patch.texture.get(), patch.from, patch.to};
}

const gpu::Texture& Drawing::texture() const {
    if (mSource->surface) return *mSource->surface->texture();
    return *mSource->standalone.at(screen().pixelsInUnit() / mSource->pixelsInUnit).texture;
}

std::shared_ptr<const Drawing> Drawing::of(Pixels pixels) {
    Vector2 size{float(pixels.width), float(pixels.height)};
    auto source = std::make_unique<Source>(
        "a picture", 1.f, [kept = std::make_shared<const Pixels>(std::move(pixels))](int halvings) { return halved(*kept, halvings); });
    return std::shared_ptr<const Drawing>(new Drawing(size, {}, std::move(source)));
}

std::shared_ptr<const Drawing> Drawing::of(std::shared_ptr<gpu::Surface> surface) {
    Vector2 size{float(surface->width()), float(surface->height())};
    auto source = std::make_unique<Source>(std::move(surface));
    return std::shared_ptr<const Drawing>(new Drawing(size, {}, std::move(source)));
}

static std::unordered_map<std::string, std::weak_ptr<const Drawing>>& loadedDrawings() {
    static std::unordered_map<std::string, std::weak_ptr<const Drawing>> loaded;
    return loaded;
}

std::string_view pathOf(const Drawing& drawing) {
    for (auto& [path, known] : loadedDrawings()) if (known.lock().get() == &drawing) return path;
    return {};
}

std::shared_ptr<const Drawing> Drawing::load(std::string_view path) {
    auto& loaded = loadedDrawings();
    std::string name(path);
    if (auto known = loaded[name].lock()) return known;
    std::string file = findResource(path, ".drawing");
    if (file.empty()) return nullptr;
    std::shared_ptr<const Drawing> drawing;
    guarded("the drawing " + name, [&] {
        std::string header(BakedDrawing::headerSize, '\0');
        std::ifstream(file, std::ios::binary).read(header.data(), std::streamsize(header.size()));
        auto baked = BakedDrawing::read(bytesOf(header));
        auto source = std::make_unique<Source>(
            "the drawing " + name, float(baked.width) / baked.size.x, [file](int halvings) { return readBaked(file, 0, halvings); });
        drawing.reset(new Drawing(baked.size, baked.borders, std::move(source)));
    });
    loaded[name] = drawing;
    return drawing;
}

static std::shared_ptr<const Drawing> drawingAt(std::string_view path) {
    auto drawing = Drawing::load(path);
    if (!drawing && !path.empty() && !hasResource(path, ".drawing")) throw std::runtime_error("there is no drawing " + std::string(path));
    return drawing;
}
const Type& describe(Tag<std::shared_ptr<const Drawing>>) { return resourceType<Drawing, drawingAt>("Drawing"); }

}
