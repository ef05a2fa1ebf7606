#include "engine/sound/Clip.h"
#include "engine/core/Describe.h"
#include "engine/resources/Loaded.h"
#include "engine/resources/Resources.h"
#include "engine/sound/SoundFile.h"
#include <algorithm>

namespace engine {

std::shared_ptr<const Clip> Clip::load(std::string_view path) {
    return loadedOnce<Clip>(path, [path] {
        std::shared_ptr<Clip> clip;
        for (auto extension : {".wav", ".ogg", ".flac"}) {
            if (clip) break;
            auto file = findResource(path, extension);
            if (!file.empty()) guarded("sound", [&] {
                SoundFile sound(file);
                clip = std::make_shared<Clip>();
                clip->name = path;
                clip->rate = sound.info.samplerate;
                clip->channels = sound.info.channels;
                clip->seconds = float(double(sound.info.frames) / sound.info.samplerate);
                clip->file = file;
            });
        }
        return clip;
    });
}

std::vector<std::int16_t> Clip::samples() const {
    SoundFile sound(file);
    std::vector<std::int16_t> samples(std::size_t(sound.info.frames * sound.info.channels));
    auto frames = sf_readf_short(sound.handle.get(), samples.data(), sound.info.frames);
    samples.resize(std::size_t(std::max<sf_count_t>(frames, 0) * sound.info.channels));
    return samples;
}

static std::shared_ptr<const Clip> clipAt(std::string_view path) {
    auto clip = Clip::load(path);
    if (!clip && !path.empty()) logError("there is no sound " + std::string(path));
    return clip;
}
const Type& describe(Tag<std::shared_ptr<const Clip>>) { return resourceType<Clip, clipAt>("Clip"); }

}
