#include "engine/sound/Clip.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include <map>
#include <sndfile.h>

namespace engine {
namespace {

struct Clips {
    explicit Clips(World&) {}
    std::map<std::string, std::shared_ptr<const Clip>, std::less<>> all;
};

constexpr sf_count_t longest = 20 * 60 * 48000;      // frames: a damaged header may promise anything

std::shared_ptr<const Clip> read(const std::string& path, const std::string& file) {
    SF_INFO info{};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> opened(sf_open(file.c_str(), SFM_READ, &info), sf_close);
    if (!opened) throw std::runtime_error(sf_strerror(nullptr));
    if (info.channels < 1 || info.channels > 2 || info.samplerate < 1000 || info.samplerate > 200000 || info.frames > longest) throw std::runtime_error("it is no sound for a game");
    auto clip = std::make_shared<Clip>();
    clip->name = path;
    clip->rate = info.samplerate;
    clip->channels = info.channels;
    clip->samples.resize(std::size_t(info.frames * info.channels));
    auto frames = sf_readf_short(opened.get(), clip->samples.data(), info.frames);
    clip->samples.resize(std::size_t(std::max<sf_count_t>(frames, 0) * info.channels));
    return clip;
}

}

std::shared_ptr<const Clip> Clip::load(std::string_view path) {
    if (path.empty()) return nullptr;
    auto& all = World::current().part<Clips>().all;
    if (auto known = all.find(path); known != all.end()) return known->second;
    std::shared_ptr<const Clip> clip;
    for (auto extension : {".wav", ".ogg", ".flac"}) {
        auto file = findResource(path, extension);
        if (!clip && !file.empty()) guarded(file, [&] { clip = read(std::string(path), file); });
    }
    return all[std::string(path)] = clip;
}

const Type& describe(Tag<std::shared_ptr<const Clip>>) {
    using Held = std::shared_ptr<const Clip>;
    static const Type type{.kind = Type::Maybe, .name = "Clip", .size = sizeof(Held), .align = alignof(Held), .id = &typeid(Held),
        .assign = &assignAs<Held>,
        .parse = [](void* to, std::string_view path) {
            auto& held = *static_cast<Held*>(to);
            held = Clip::load(path);
            if (!held && !path.empty()) logError("there is no sound " + std::string(path));
            return true;
        }};
    return type;
}

}
