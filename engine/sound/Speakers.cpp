#include "engine/sound/Speakers.h"
#include "engine/core/World.h"
#include "engine/sound/ClipReader.h"
#include "engine/sound/Sound.h"
#include "engine/system/Background.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <unordered_map>
#include <utility>

namespace engine {

namespace {

using Samples = std::vector<std::int16_t>;
constexpr float piece = 1;                     // seconds of music that are read at a time
constexpr std::size_t ahead = 4;               // pieces, so that it goes on while a frame takes long
constexpr double mostShort = 3e6;              // bytes of sounds that aren't heard now
bool isLong(const Clip& clip) { return clip.seconds > 4; }     // music, mostly
double bytesOf(const Clip& clip) { return double(clip.seconds) * clip.rate * clip.channels * 2; }

// A long clip on its way to a source. The sound may be silent by now.
struct Music : ClipReader {
    using ClipReader::ClipReader;
    std::size_t asked = 0;                     // pieces, in the background
    bool isOver = false;
};

}

struct Speakers::Device : Target {
    explicit Device(World& world) : world(world) {
        open();
        if (!device) logInfo("There is no sound card, so nothing is heard");
        world.OnPause.add(this, [this](bool isPaused) {
            if (!device || !alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) return;
            auto* name = isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
            reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, name))(device);
        });
    }
    ~Device() override { close(); }

    void open() {
        device = alcOpenDevice(nullptr);
        if (!device) return;
        context = alcCreateContext(device, nullptr);
        alcMakeContextCurrent(context);
        alDistanceModel(AL_NONE);              // how far sounds reach is our own rule
        hasFilters = alcIsExtensionPresent(device, "ALC_EXT_EFX");
        genFilters = reinterpret_cast<LPALGENFILTERS>(alGetProcAddress("alGenFilters"));
        deleteFilters = reinterpret_cast<LPALDELETEFILTERS>(alGetProcAddress("alDeleteFilters"));
        filterInt = reinterpret_cast<LPALFILTERI>(alGetProcAddress("alFilteri"));
        filterFloat = reinterpret_cast<LPALFILTERF>(alGetProcAddress("alFilterf"));
    }

    void close() {
        for (auto& [place, voice] : std::exchange(voices, {})) end(voice);
        for (auto& [voice, seconds] : std::exchange(leaving, {})) end(voice);
        for (auto& [clip, buffer] : std::exchange(buffers, {})) alDeleteBuffers(1, &buffer.id);
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(std::exchange(context, nullptr));
        if (device) alcCloseDevice(std::exchange(device, nullptr));
    }

    // Somebody pulls the headphones out, and puts them in again. What is there after a moment is heard. Where nothing is, each look costs
    // a page of complaints from the system, so they grow rare.
    bool isThere(float seconds) {
        ALCint isConnected = 0;
        if (device) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        if (isConnected) {
            goneFor = 0;
            opensAfter = moment;
        } else if ((goneFor += seconds) > opensAfter) {
            close();
            open();
            opensAfter = goneFor + std::min(goneFor, 60.f);
        }
        return isConnected;
    }

    struct Voice {
        Ref<Sound> sound;
        ALuint source = 0, filter = 0;
        int plays = -1, prepared = -1;         // of the sound's
        std::shared_ptr<Music> music;
        std::deque<ALuint> pieces;             // of it
    };
    struct Buffer { std::shared_ptr<const Clip> clip; ALuint id = 0; long heard = 0; };

    static ALuint bufferFor(const Clip& clip, const Samples& samples) {
        ALuint id = 0;
        alGenBuffers(1, &id);
        alBufferData(
            id, clip.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * 2), clip.rate);
        return id;
    }

    ALuint bufferOf(const std::shared_ptr<const Clip>& clip) {
        auto [at, isNew] = buffers.try_emplace(clip.get(), Buffer{clip});
        if (isNew) {
            Samples samples;
            guarded("sound", [&] { samples = clip->samples(); });
            at->second.id = bufferFor(*clip, samples);
        }
        at->second.heard = ++heard;
        return at->second.id;
    }

    // Those that were heard last stay.
    void forgetShort() {
        double kept = 0;
        std::vector<Buffer*> aside;
        for (auto& [clip, buffer] : buffers) {
            auto plays = [&](auto& voice) { return voice.second.sound && voice.second.sound->mPlayed == buffer.clip; };
            if (std::none_of(voices.begin(), voices.end(), plays)) aside.push_back(&buffer);
        }
        std::ranges::sort(aside, std::greater(), &Buffer::heard);
        for (auto* buffer : aside) {
            if ((kept += bytesOf(*buffer->clip)) < mostShort) continue;
            alDeleteBuffers(1, &buffer->id);
            buffers.erase(buffer->clip.get());
        }
    }

    // ---- music

    void ask(const std::shared_ptr<Music>& music) {
        ++music->asked;
        inBackground([music] { return music->next(piece); },
            ActionOf<const Samples&>(this, [this, music](const Samples& samples) { take(music, samples); }));
    }

    void take(const std::shared_ptr<Music>& music, const Samples& samples) {
        --music->asked;
        music->isOver = samples.empty();
        auto voice = std::ranges::find_if(voices, [&](auto& v) { return v.second.music == music; });
        if (music->isOver || voice == voices.end()) return;
        auto& v = voice->second;
        v.pieces.push_back(bufferFor(music->clip(), samples));
        alSourceQueueBuffers(v.source, 1, &v.pieces.back());
    }

    void feed(Voice& voice) {
        auto& music = *voice.music;
        ALint played = 0;
        alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &played);
        for (; played > 0; --played) {
            alSourceUnqueueBuffers(voice.source, 1, &voice.pieces.front());
            alDeleteBuffers(1, &voice.pieces.front());
            voice.pieces.pop_front();
        }
        while (!music.isOver && voice.pieces.size() + music.asked < ahead) ask(voice.music);
    }

    static bool areInStep(const Sound& a, const Sound& b) { return a.group == b.group && a.mStartedAt == b.mStartedAt; }

    // After a frame that took longer than what was there, it goes on where it would be by now, with all that belongs to it.
    void goOn(const Voice& voice) {
        ALint state = 0;
        alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
        if (state != AL_STOPPED || voice.music->isOver) return;
        for (auto& [place, other] : voices) if (other.sound && areInStep(*other.sound, *voice.sound)) other.plays = other.prepared = -1;
    }

    // ---- voices

    static void silence(Voice& voice) {
        alSourceStop(voice.source);
        alSourcei(voice.source, AL_BUFFER, 0);
        for (auto id : voice.pieces) alDeleteBuffers(1, &id);
        voice.pieces.clear();
        voice.music = nullptr;
    }

    void end(Voice& voice) {
        silence(voice);
        alDeleteSources(1, &voice.source);
        if (voice.filter) deleteFilters(1, &voice.filter);
    }

    // What is cut off clicks. So it is heard a moment longer, while its level goes down.
    void letGo(Voice& voice) {
        alSourcef(voice.source, AL_GAIN, 0);
        leaving.emplace_back(std::exchange(voice, {}), 0.f);
    }

    void endThoseThatLeft(float seconds) {
        constexpr float least = 0.2f;          // devices ask for up to so much at a time
        for (auto& [voice, since] : leaving) since += seconds;
        while (!leaving.empty() && leaving.front().second > least) {
            end(leaving.front().first);
            leaving.pop_front();
            if (leaving.empty()) forgetShort();
        }
    }

    void refresh() {
        if (version == world.hierarchyVersion()) return;
        version = world.hierarchyVersion();
        sounds = world.findAll<Sound>();
        auto listeners = world.findAll<SoundListener>();
        listener = listeners.empty() ? nullptr : listeners.front();
    }

    // All that is heard now gets a source.
    void update(float seconds) {
        if (!isThere(seconds)) return;
        refresh();
        glide(seconds);
        endThoseThatLeft(seconds);
        std::vector<Voice*> starting;
        for (auto& sound : sounds) {
            if (!sound || !sound->isPlaying()) continue;
            auto& voice = voices[sound->place()];
            bool isOthers = voice.sound != sound;              // of one that is gone, and had the same place
            if (voice.source && (isOthers || voice.prepared != sound->mPlays)) letGo(voice);
            if (!voice.source) {
                alGenSources(1, &voice.source);
                alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
                if (hasFilters) genFilters(1, &voice.filter);
            }
            voice.sound = sound;
            apply(voice);
            if (voice.plays == sound->mPlays && voice.music) {
                feed(voice);
                goOn(voice);
            }
            if (voice.plays != sound->mPlays) starting.push_back(&voice);
        }
        start(starting);
        std::vector<std::uint32_t> silent;
        for (auto& [place, voice] : voices) if (!voice.sound || !voice.sound->isPlaying()) silent.push_back(place);
        for (auto place : silent) letGo(voices.extract(place).mapped());
    }

    // Those that belong together start together, as soon as all of them can be heard; by then the clock has gone on, and so have they.
    void start(const std::vector<Voice*>& voices) {
        for (auto* voice : voices) prepare(*voice);
        std::vector<ALuint> ready;
        for (auto* voice : voices) {
            auto& sound = *voice->sound;
            if (std::ranges::any_of(voices, [&](Voice* other) { return areInStep(*other->sound, sound) && !canStart(*other); })) continue;
            alSourcef(voice->source, AL_SEC_OFFSET, placeOf(*voice));
            voice->plays = sound.mPlays;
            ready.push_back(voice->source);
        }
        if (!ready.empty()) alSourcePlayv(ALsizei(ready.size()), ready.data());
    }

    void prepare(Voice& voice) {
        auto& sound = *voice.sound;
        if (std::exchange(voice.prepared, sound.mPlays) != sound.mPlays) {
            if (isLong(*sound.mPlayed)) voice.music = std::make_shared<Music>(sound.mPlayed, sound.position(), sound.loops);
            else alSourcei(voice.source, AL_BUFFER, ALint(bufferOf(sound.mPlayed)));
        }
        if (voice.music) feed(voice);
    }

    static bool canStart(const Voice& voice) { return !voice.music || voice.music->isOver || !voice.pieces.empty(); }

    // Seconds into what its source has.
    static float placeOf(const Voice& voice) {
        float at = voice.sound->position(), all = voice.sound->mPlayed->seconds;
        if (!voice.music) return std::min(at, all * 0.999f);
        at -= voice.music->from();
        return std::clamp(at < 0 ? at + all : at, 0.f, piece * float(voice.pieces.size()) * 0.9f);
    }

    // Levels jump; what is heard follows, sooner down than up: else what fades out as a place is left would swell first.
    void glide(float seconds) {
        constexpr float down = 4, up = 1;      // of the full level, a second
        for (auto group : {SoundGroup::Effects, SoundGroup::Music, SoundGroup::Layers}) {
            float wanted = world.part<Mixer>().volume(group);
            auto& level = levels.try_emplace(group, wanted).first->second;
            level += std::clamp(wanted - level, -down * seconds, up * seconds);
        }
    }

    void apply(const Voice& voice) {
        auto& s = *voice.sound;
        bool startsSoftly = voice.plays < 0 && s.loops;        // what goes round begins with the echo of its end
        float volume = s.isMuted || startsSoftly ? 0 : s.volume * levels.at(s.group);
        Vector3 way = s.transform().worldPosition() - (listener ? listener->transform().worldPosition() : Vector3());
        if (s.reach > 0) volume *= std::clamp(1 - way.length() / s.reach, 0.f, 1.f);
        float aside = s.reach > 0 ? std::clamp(way.x / s.reach, -1.f, 1.f) : 0;
        alSource3f(voice.source, AL_POSITION, aside, 0, -std::sqrt(1 - aside * aside));
        alSourcef(voice.source, AL_GAIN, std::clamp(volume, 0.f, 1.f));
        alSourcef(voice.source, AL_PITCH, std::max(s.pitch, 0.01f));
        alSourcei(voice.source, AL_LOOPING, s.loops && !isLong(*s.mPlayed));
        if (!voice.filter) return;
        float cut = world.part<Mixer>().lowPass(s.group), reference = 5000;
        filterInt(voice.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
        filterFloat(voice.filter, AL_LOWPASS_GAINHF,
            cut >= 22000 ? 1 : 1 / (1 + (reference / std::max(cut, 20.f)) * (reference / std::max(cut, 20.f))));
        alSourcei(voice.source, AL_DIRECT_FILTER, ALint(voice.filter));
    }

    World& world;
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    bool hasFilters = false;
    LPALGENFILTERS genFilters = nullptr;
    LPALDELETEFILTERS deleteFilters = nullptr;
    LPALFILTERI filterInt = nullptr;
    LPALFILTERF filterFloat = nullptr;
    std::unordered_map<std::uint32_t, Voice> voices;           // by the sound's place
    std::deque<std::pair<Voice, float>> leaving;               // and for how many seconds
    std::unordered_map<const Clip*, Buffer> buffers;           // of short ones
    long heard = 0;
    static constexpr float moment = 2;         // seconds
    float goneFor = 0, opensAfter = moment;
    std::map<SoundGroup, float> levels;        // as they are heard
    std::vector<Ref<Sound>> sounds;
    Ref<SoundListener> listener;
    long version = -1;
};

Speakers::Speakers(World& world) : mDevice(std::make_shared<Device>(world)) {
    world.at(Phase::Drawing, [alive = std::weak_ptr(mDevice)](float seconds) { if (auto device = alive.lock()) device->update(seconds); });
}
Speakers::~Speakers() = default;
bool Speakers::isHeard() const { return mDevice->device; }

}
