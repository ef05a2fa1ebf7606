#include "engine/sound/Speakers.h"
#include "engine/core/World.h"
#include "engine/sound/Sound.h"
#include "engine/system/Background.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace engine {

namespace {

using Samples = std::vector<std::int16_t>;
bool isLong(const Clip& clip) { return clip.seconds > 4; }     // music, mostly

}

struct Speakers::Device : Target {
    explicit Device(World& world) : world(world), device(alcOpenDevice(nullptr)) {
        if (!device) {
            logInfo("There is no sound card, so nothing is heard");
            return;
        }
        context = alcCreateContext(device, nullptr);
        alcMakeContextCurrent(context);
        alDistanceModel(AL_NONE);              // how far sounds reach is our own rule
        hasFilters = alcIsExtensionPresent(device, "ALC_EXT_EFX");
        genFilters = reinterpret_cast<LPALGENFILTERS>(alGetProcAddress("alGenFilters"));
        deleteFilters = reinterpret_cast<LPALDELETEFILTERS>(alGetProcAddress("alDeleteFilters"));
        filterInt = reinterpret_cast<LPALFILTERI>(alGetProcAddress("alFilteri"));
        filterFloat = reinterpret_cast<LPALFILTERF>(alGetProcAddress("alFilterf"));
        if (alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) world.OnPause.add(this, [device = device](bool isPaused) {
            auto* name = isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
            reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, name))(device);
        });
    }
    ~Device() override {
        while (!voices.empty()) remove(voices.begin()->first);
        for (auto& [clip, buffer] : buffers) alDeleteBuffers(1, &buffer.id);
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
    }

    struct Voice {
        Ref<Sound> sound;
        ALuint source = 0, filter = 0;
        int plays = -1;
    };
    struct Buffer { std::shared_ptr<const Clip> clip; ALuint id = 0; };   // 0: still being read

    ALuint bufferOf(const std::shared_ptr<const Clip>& clip) {
        auto [at, isNew] = buffers.try_emplace(clip.get(), Buffer{clip});
        if (isNew && isLong(*clip)) {
            inBackground([clip] { return clip->samples(); }, ActionOf<const Samples&>(this, [this, clip](const Samples& s) { fill(*clip, s); }));
        } else if (isNew) {
            Samples samples;
            guarded("sound", [&] { samples = clip->samples(); });
            fill(*clip, samples);
        }
        return at->second.id;
    }

    void fill(const Clip& clip, const Samples& samples) {
        auto buffer = buffers.find(&clip);
        if (buffer == buffers.end() || buffer->second.id) return;            // nobody waits for it any more
        alGenBuffers(1, &buffer->second.id);
        alBufferData(buffer->second.id, clip.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * 2), clip.rate);
    }

    void remove(std::uint32_t place) {
        auto voice = voices.extract(place).mapped();
        alDeleteSources(1, &voice.source);
        if (voice.filter) deleteFilters(1, &voice.filter);
    }

    // Music is large, and seldom heard twice in a row.
    void forgetMusic() {
        std::erase_if(buffers, [&](auto& entry) {
            auto& [clip, buffer] = entry;
            auto plays = [&](auto& voice) { return voice.second.sound && voice.second.sound->mPlayed == buffer.clip; };
            if (!isLong(*clip) || std::any_of(voices.begin(), voices.end(), plays)) return false;
            if (buffer.id) alDeleteBuffers(1, &buffer.id);
            return true;
        });
    }

    void refresh() {
        if (version == world.hierarchyVersion()) return;
        version = world.hierarchyVersion();
        sounds = world.findAll<Sound>();
        auto listeners = world.findAll<SoundListener>();
        listener = listeners.empty() ? nullptr : listeners.front();
    }

    // All that is heard now gets a source.
    void update() {
        if (!device) return;
        refresh();
        std::vector<Voice*> starting;
        for (auto& sound : sounds) {
            if (!sound || !sound->isPlaying()) continue;
            auto& voice = voices[sound->place()];
            if (!voice.source) {
                alGenSources(1, &voice.source);
                alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
                if (hasFilters) genFilters(1, &voice.filter);
            }
            voice.sound = sound;
            apply(voice);
            if (voice.plays != sound->mPlays) starting.push_back(&voice);
        }
        start(starting);
        std::vector<std::uint32_t> silent;
        for (auto& [place, voice] : voices) if (!voice.sound || !voice.sound->isPlaying()) silent.push_back(place);
        for (auto place : silent) remove(place);
        if (!silent.empty()) forgetMusic();
    }

    // Those that belong together start together, as soon as all of them can be heard; by then the clock has gone on, and so have they.
    void start(const std::vector<Voice*>& voices) {
        for (auto* voice : voices) {
            alSourceStop(voice->source);
            alSourcei(voice->source, AL_BUFFER, 0);
            bufferOf(voice->sound->mPlayed);
        }
        std::vector<ALuint> ready;
        for (auto* voice : voices) {
            auto& sound = *voice->sound;
            auto hinders = [&](Voice* other) {
                auto& o = *other->sound;
                return o.group == sound.group && o.mStartedAt == sound.mStartedAt && !bufferOf(o.mPlayed);
            };
            if (std::any_of(voices.begin(), voices.end(), hinders)) continue;
            alSourcei(voice->source, AL_BUFFER, ALint(bufferOf(sound.mPlayed)));
            alSourcef(voice->source, AL_SEC_OFFSET, std::min(sound.position(), sound.mPlayed->seconds * 0.999f));
            voice->plays = sound.mPlays;
            ready.push_back(voice->source);
        }
        if (!ready.empty()) alSourcePlayv(ALsizei(ready.size()), ready.data());
    }

    void apply(const Voice& voice) {
        auto& s = *voice.sound;
        auto& mix = world.part<Mixer>();
        float volume = s.isMuted ? 0 : s.volume * mix.volume(s.group);
        Vector3 way = s.transform().worldPosition() - (listener ? listener->transform().worldPosition() : Vector3());
        if (s.reach > 0) volume *= std::clamp(1 - way.length() / s.reach, 0.f, 1.f);
        float aside = s.reach > 0 ? std::clamp(way.x / s.reach, -1.f, 1.f) : 0;
        alSource3f(voice.source, AL_POSITION, aside, 0, -std::sqrt(1 - aside * aside));
        alSourcef(voice.source, AL_GAIN, std::clamp(volume, 0.f, 1.f));
        alSourcef(voice.source, AL_PITCH, std::max(s.pitch, 0.01f));
        alSourcei(voice.source, AL_LOOPING, s.loops);
        if (!voice.filter) return;
        float cut = mix.lowPass(s.group), reference = 5000;
        filterInt(voice.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
        filterFloat(voice.filter, AL_LOWPASS_GAINHF, cut >= 22000 ? 1 : 1 / (1 + (reference / std::max(cut, 20.f)) * (reference / std::max(cut, 20.f))));
        alSourcei(voice.source, AL_DIRECT_FILTER, ALint(voice.filter));
    }

    World& world;
    ALCdevice* device;
    ALCcontext* context = nullptr;
    bool hasFilters = false;
    LPALGENFILTERS genFilters = nullptr;
    LPALDELETEFILTERS deleteFilters = nullptr;
    LPALFILTERI filterInt = nullptr;
    LPALFILTERF filterFloat = nullptr;
    std::unordered_map<std::uint32_t, Voice> voices;           // by the sound's place
    std::unordered_map<const Clip*, Buffer> buffers;
    std::vector<Ref<Sound>> sounds;
    Ref<SoundListener> listener;
    long version = -1;
};

Speakers::Speakers(World& world) : mDevice(std::make_shared<Device>(world)) {
    world.at(Phase::Drawing, [alive = std::weak_ptr(mDevice)](float) { if (auto device = alive.lock()) device->update(); });
}
Speakers::~Speakers() = default;
bool Speakers::isHeard() const { return mDevice->device; }

}
