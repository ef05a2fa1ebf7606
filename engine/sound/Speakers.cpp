#include "engine/sound/Speakers.h"
#include "engine/core/World.h"
#include "engine/sound/Sound.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/efx.h>
#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace engine {

struct Speakers::Device {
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
    }
    ~Device() {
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
    struct Buffer { std::shared_ptr<const Clip> clip; ALuint id; };

    ALuint bufferOf(const std::shared_ptr<const Clip>& clip) {
        auto [at, isNew] = buffers.try_emplace(clip.get(), Buffer{clip, 0});
        if (isNew) {
            alGenBuffers(1, &at->second.id);
            alBufferData(at->second.id, clip->channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, clip->samples.data(),
                ALsizei(clip->samples.size() * 2), clip->rate);
        }
        return at->second.id;
    }

    void remove(std::uint32_t place) {
        auto voice = voices.extract(place).mapped();
        alDeleteSources(1, &voice.source);
        if (voice.filter) deleteFilters(1, &voice.filter);
    }

    // All that is heard now gets a source; the ones that start now start together.
    void update() {
        if (!device) return;
        std::vector<ALuint> starting;
        std::vector<std::uint32_t> silent;
        if (version != world.hierarchyVersion()) {
            version = world.hierarchyVersion();
            sounds = world.findAll<Sound>();
            auto listeners = world.findAll<SoundListener>();
            listener = listeners.empty() ? nullptr : listeners.front();
        }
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
            if (voice.plays == sound->mPlays) continue;
            voice.plays = sound->mPlays;
            alSourceStop(voice.source);
            alSourcei(voice.source, AL_BUFFER, ALint(bufferOf(sound->mPlayed)));
            alSourcef(voice.source, AL_SEC_OFFSET, std::min(sound->position(), sound->mPlayed->seconds() * 0.999f));
            starting.push_back(voice.source);
        }
        for (auto& [place, voice] : voices) if (!voice.sound || !voice.sound->isPlaying()) silent.push_back(place);
        for (auto place : silent) remove(place);
        if (!starting.empty()) alSourcePlayv(ALsizei(starting.size()), starting.data());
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
