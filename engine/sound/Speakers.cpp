#include "engine/sound/Speakers.h"
#include "engine/core/World.h"
#include "engine/sound/ClipReader.h"
#include "engine/sound/Sound.h"
#include "engine/system/Background.h"
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <chrono>
#include <cmath>
#include <deque>
#include <functional>
#include <future>
#include <map>
#include <thread>
#include <unordered_map>
#include <utility>

namespace engine {

namespace {

using Samples = std::vector<std::int16_t>;
constexpr float pieceSeconds = 1;              // seconds of music in each piece that is read
constexpr std::size_t maxPieces = 4;           // number of pieces that are buffered, so that music continues during a slow frame
constexpr double maxIdleBytes = 3e6;           // limit for all short clips that stay in memory while they aren't playing
// Long clips, mostly music, are read in pieces. They start a moment late, so fanfares must count as short: their first note matters.
bool isLong(const Clip& clip) { return clip.seconds > 6; }
double bytesOf(const Clip& clip) { return double(clip.seconds) * clip.rate * clip.channels * 2; }

// Reads a long clip in pieces, in the background. When a piece arrives, the sound may already have stopped.
struct Music : ClipReader {
    using ClipReader::ClipReader;
    std::size_t requestedPieces = 0;           // number of pieces that are being read in the background
    bool isOver = false;
};

// The connection to the system's sound server.
struct Output {
    ALCdevice* device = nullptr;               // null if there is no sound card
    ALCcontext* context = nullptr;

    void open() {
        device = alcOpenDevice(nullptr);
        if (device) context = alcCreateContext(device, nullptr);
    }
    void pause(bool isPaused) const {
        if (!device || !alcIsExtensionPresent(device, "ALC_SOFT_pause_device")) return;
        auto* name = isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
        reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(device, name))(device);
    }
    void close() {
        if (context) alcDestroyContext(std::exchange(context, nullptr));
        if (device) alcCloseDevice(std::exchange(device, nullptr));
    }
};

}

struct Speakers::Device : Target {
    explicit Device(World& world) : world(world) {
        open();
        callServer([output = output] { if (!output->device) logInfo("There is no sound card, so nothing is heard"); });
        world.OnPause.add(this, [this](bool isPaused) { callServer([output = output, isPaused] { output->pause(isPaused); }); });
    }
    ~Device() override {
        close();
        lastCall.wait_for(std::chrono::seconds(1));
    }

    // Runs a call to the sound server in another thread, after the previous calls. The server can hang, and the game goes on meanwhile.
    void callServer(std::function<void()> call) {
        std::packaged_task<void()> task([previous = lastCall, call = std::move(call)]() mutable {
            if (previous.valid()) std::exchange(previous, {}).wait();                          // forgets it, and all calls before it
            call();
        });
        lastCall = task.get_future().share();
        std::thread(std::move(task)).detach();
    }
    bool isServerBusy() const { return lastCall.wait_for(std::chrono::seconds(0)) != std::future_status::ready; }

    void open() {
        output = std::make_shared<Output>();
        callServer([output = output] { output->open(); });
    }

    // Called when the device has been opened.
    void start() {
        alcMakeContextCurrent(output->context);
        alDistanceModel(AL_NONE);              // OpenAL doesn't make distant sounds quieter, because apply() does that
        hasFilters = alcIsExtensionPresent(output->device, "ALC_EXT_EFX");
        genFilters = reinterpret_cast<LPALGENFILTERS>(alGetProcAddress("alGenFilters"));
        deleteFilters = reinterpret_cast<LPALDELETEFILTERS>(alGetProcAddress("alDeleteFilters"));
        filterInt = reinterpret_cast<LPALFILTERI>(alGetProcAddress("alFilteri"));
        filterFloat = reinterpret_cast<LPALFILTERF>(alGetProcAddress("alFilterf"));
    }

    void close() {
        for (auto& [index, voice] : std::exchange(voices, {})) end(voice);
        for (auto& [voice, seconds] : std::exchange(fadingVoices, {})) end(voice);
        for (auto& [clip, buffer] : std::exchange(buffers, {})) alDeleteBuffers(1, &buffer.id);
        alcMakeContextCurrent(nullptr);
        callServer([output = output] { output->close(); });
    }

    // Returns true if the sound device is connected. If not, for example because the headphones were pulled out, the default device is
    // opened after 2 seconds. Each failed attempt prints a page of system errors, so the time between attempts grows, up to a minute.
    bool ensureConnected(float seconds) {
        if (isServerBusy()) return false;
        if (output->context && alcGetCurrentContext() != output->context) start();
        ALCint isConnected = 0;
        if (output->device) alcGetIntegerv(output->device, ALC_CONNECTED, 1, &isConnected);
        if (isConnected) {
            disconnectedSeconds = 0;
            reopenAfter = reopenDelay;
        } else if ((disconnectedSeconds += seconds) > reopenAfter) {
            close();
            open();
            reopenAfter = disconnectedSeconds + std::min(disconnectedSeconds, 60.f);
        }
        return isConnected;
    }

    struct Voice {
        Ref<Sound> sound;
        ALuint source = 0, filter = 0;
        int startedVersion = -1, preparedVersion = -1;     // Sound::mPlayVersion when the voice was last started, and last prepared
        std::shared_ptr<Music> music;
        std::deque<ALuint> pieces;             // OpenAL buffers with the pieces of `music` that wait to be played, or are playing
    };
    struct Buffer { std::shared_ptr<const Clip> clip; ALuint id = 0; long lastUse = 0; };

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
        at->second.lastUse = ++lastUse;
        return at->second.id;
    }

    // Frees short clips that aren't playing, except the most recently played ones.
    void freeIdleBuffers() {
        double idleBytes = 0;
        std::vector<Buffer*> idleBuffers;
        for (auto& entry : buffers) {
            Buffer& buffer = entry.second;
            auto plays = [&](auto& voice) { return voice.second.sound && voice.second.sound->mPlayedClip == buffer.clip; };
            if (std::none_of(voices.begin(), voices.end(), plays)) idleBuffers.push_back(&buffer);
        }
        std::ranges::sort(idleBuffers, std::greater(), &Buffer::lastUse);
        for (auto* buffer : idleBuffers) {
            if ((idleBytes += bytesOf(*buffer->clip)) < maxIdleBytes) continue;
            alDeleteBuffers(1, &buffer->id);
            buffers.erase(buffer->clip.get());
        }
    }

    // ---- long clips, which are played in pieces

    void requestPiece(const std::shared_ptr<Music>& music) {
        ++music->requestedPieces;
        inBackground([music] { return music->next(pieceSeconds); },
            ActionOf<const Samples&>(this, [this, music](const Samples& samples) { addPiece(music, samples); }));
    }

    void addPiece(const std::shared_ptr<Music>& music, const Samples& samples) {
        --music->requestedPieces;
        music->isOver = samples.empty();
        auto voice = std::ranges::find_if(voices, [&](auto& v) { return v.second.music == music; });
        if (music->isOver || voice == voices.end()) return;
        auto& v = voice->second;
        v.pieces.push_back(bufferFor(music->clip(), samples));
        alSourceQueueBuffers(v.source, 1, &v.pieces.back());
    }

    // Frees the pieces that were played, and requests new ones.
    void updatePieces(Voice& voice) {
        auto& music = *voice.music;
        ALint played = 0;
        alGetSourcei(voice.source, AL_BUFFERS_PROCESSED, &played);
        for (; played > 0; --played) {
            alSourceUnqueueBuffers(voice.source, 1, &voice.pieces.front());
            alDeleteBuffers(1, &voice.pieces.front());
            voice.pieces.pop_front();
        }
        while (!music.isOver && voice.pieces.size() + music.requestedPieces < maxPieces) requestPiece(voice.music);
    }

    static bool areInSync(const Sound& a, const Sound& b) { return a.group == b.group && a.mStartedAt == b.mStartedAt; }

    // If the buffered pieces ran out during a slow frame, restarts the music where it should be by now, together with all sounds that play
    // in sync with it. They get new sources in the next frame, because a source that has stopped counts all its new pieces as played.
    void restartIfStopped(const Voice& voice) {
        ALint state = 0;
        alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
        if (state != AL_STOPPED || voice.music->isOver) return;
        for (auto& [index, other] : voices)
            if (other.sound && areInSync(*other.sound, *voice.sound)) other.startedVersion = other.preparedVersion = -1;
    }

    // ---- voices: the OpenAL sources of the sounds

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

    // Stopping a source immediately would make a click, so it plays on for a moment, while OpenAL fades it out.
    void fadeOut(Voice& voice) {
        alSourcef(voice.source, AL_GAIN, 0);
        fadingVoices.emplace_back(std::exchange(voice, {}), 0.f);
    }

    void endFadedVoices(float seconds) {
        // After this number of seconds, the fade is over for certain, because sound devices request up to 0.2 seconds of sound at a time.
        constexpr float fadeTime = 0.2f;
        for (auto& [voice, since] : fadingVoices) since += seconds;
        while (!fadingVoices.empty() && fadingVoices.front().second > fadeTime) {
            end(fadingVoices.front().first);
            fadingVoices.pop_front();
            if (fadingVoices.empty()) freeIdleBuffers();
        }
    }

    void findSounds() {
        if (foundVersion == world.hierarchyVersion()) return;
        foundVersion = world.hierarchyVersion();
        sounds = world.findAll<Sound>();
        auto listeners = world.findAll<SoundListener>();
        listener = listeners.empty() ? nullptr : listeners.front();
    }

    // Gives each playing sound an OpenAL source, and updates all of these sources.
    void update(float seconds) {
        if (!ensureConnected(seconds)) return;
        findSounds();
        followMixer(seconds);
        endFadedVoices(seconds);
        std::vector<Voice*> starting;
        for (auto& sound : sounds) {
            if (!sound || !sound->isPlaying()) continue;
            auto& voice = voices[sound->targetIndex()];
            // True if the voice belongs to a destroyed sound that had the same targetIndex().
            bool isReused = voice.sound != sound;
            if (voice.source && (isReused || voice.preparedVersion != sound->mPlayVersion)) fadeOut(voice);
            if (!voice.source) {
                alGenSources(1, &voice.source);
                alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
                if (hasFilters) genFilters(1, &voice.filter);
            }
            voice.sound = sound;
            apply(voice);
            if (voice.startedVersion != sound->mPlayVersion) {
                starting.push_back(&voice);
            } else if (voice.music) {
                updatePieces(voice);
                restartIfStopped(voice);
            }
        }
        start(starting);
        std::vector<std::uint32_t> silent;
        for (auto& [index, voice] : voices) if (!voice.sound || !voice.sound->isPlaying()) silent.push_back(index);
        for (auto index : silent) fadeOut(voices.extract(index).mapped());
    }

    // Sounds in sync (those of one group that were played in the same frame) start together, as soon as all of them have data. Because time
    // has passed by then, they start at the position that they should have reached.
    void start(const std::vector<Voice*>& voices) {
        for (auto* voice : voices) prepare(*voice);
        std::vector<ALuint> ready;
        for (auto* voice : voices) {
            auto& sound = *voice->sound;
            if (std::ranges::any_of(voices, [&](Voice* other) { return areInSync(*other->sound, sound) && !canStart(*other); })) continue;
            alSourcef(voice->source, AL_SEC_OFFSET, offsetOf(*voice));
            voice->startedVersion = sound.mPlayVersion;
            ready.push_back(voice->source);
        }
        if (!ready.empty()) alSourcePlayv(ALsizei(ready.size()), ready.data());
    }

    void prepare(Voice& voice) {
        auto& sound = *voice.sound;
        if (std::exchange(voice.preparedVersion, sound.mPlayVersion) != sound.mPlayVersion) {
            if (isLong(*sound.mPlayedClip)) voice.music = std::make_shared<Music>(sound.mPlayedClip, sound.position(), sound.loops);
            else alSourcei(voice.source, AL_BUFFER, ALint(bufferOf(sound.mPlayedClip)));
        }
        if (voice.music) updatePieces(voice);
    }

    static bool canStart(const Voice& voice) { return !voice.music || voice.music->isOver || !voice.pieces.empty(); }

    // Returns the sound's position in seconds, from the start of the audio data that was given to its OpenAL source.
    static float offsetOf(const Voice& voice) {
        float at = voice.sound->position(), length = voice.sound->mPlayedClip->seconds;
        if (!voice.music) return std::min(at, length * 0.999f);
        at -= voice.music->from();
        return std::clamp(at < 0 ? at + length : at, 0.f, pieceSeconds * float(voice.pieces.size()) * 0.9f);
    }

    // The mixer's volumes can jump. The audible volumes follow them gradually, and rise more slowly than they fall. Otherwise, a sound that
    // is still fading out would get louder if the mixer's volume is raised again at that moment.
    void followMixer(float seconds) {
        constexpr float down = 4, up = 1;      // change of the volume per second; 1 is the recorded volume
        for (auto group : {SoundGroup::Effects, SoundGroup::Music, SoundGroup::Layers}) {
            float wanted = world.part<Mixer>().volume(group);
            auto& level = levels.try_emplace(group, wanted).first->second;
            level += std::clamp(wanted - level, -down * seconds, up * seconds);
        }
    }

    void apply(const Voice& voice) {
        auto& s = *voice.sound;
        // The start of a looped clip contains the echo of its end. When the sound begins, there is nothing to echo yet, so it fades in.
        bool startsSoftly = voice.startedVersion < 0 && s.loops;
        float volume = s.isMuted || startsSoftly ? 0 : s.volume * levels.at(s.group);
        Vector3 offset = s.transform().worldPosition() - (listener ? listener->transform().worldPosition() : Vector3());
        if (s.reach > 0) volume *= std::clamp(1 - offset.length() / s.reach, 0.f, 1.f);
        float pan = s.reach > 0 ? std::clamp(offset.x / s.reach, -1.f, 1.f) : 0;
        alSource3f(voice.source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
        alSourcef(voice.source, AL_GAIN, std::clamp(volume, 0.f, 1.f));
        alSourcef(voice.source, AL_PITCH, std::max(s.pitch, 0.01f));
        alSourcei(voice.source, AL_LOOPING, s.loops && !isLong(*s.mPlayedClip));
        if (!voice.filter) return;
        // OpenAL's filter has no cutoff frequency, but a volume for high frequencies: those around 5000 Hz.
        float cutoff = world.part<Mixer>().lowPass(s.group), ratio = 5000 / std::max(cutoff, 20.f);
        filterInt(voice.filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
        filterFloat(voice.filter, AL_LOWPASS_GAINHF, cutoff >= 22000 ? 1 : 1 / (1 + ratio * ratio));
        alSourcei(voice.source, AL_DIRECT_FILTER, ALint(voice.filter));
    }

    World& world;
    std::shared_ptr<Output> output;            // only used by callServer() while isServerBusy()
    std::shared_future<void> lastCall;         // ends when the last call of callServer() has ended
    bool hasFilters = false;
    LPALGENFILTERS genFilters = nullptr;
    LPALDELETEFILTERS deleteFilters = nullptr;
    LPALFILTERI filterInt = nullptr;
    LPALFILTERF filterFloat = nullptr;
    std::unordered_map<std::uint32_t, Voice> voices;           // keys: targetIndex() of the sounds
    std::deque<std::pair<Voice, float>> fadingVoices;          // voices that fade out, and seconds since the fade began
    std::unordered_map<const Clip*, Buffer> buffers;           // audio data of short clips
    long lastUse = 0;
    static constexpr float reopenDelay = 2;    // seconds until the first attempt to open the sound device again
    float disconnectedSeconds = 0, reopenAfter = reopenDelay;
    std::map<SoundGroup, float> levels;        // audible volumes, which follow the mixer's
    std::vector<Ref<Sound>> sounds;
    Ref<SoundListener> listener;
    long foundVersion = -1;                    // hierarchy version when `sounds` and `listener` were found
};

Speakers::Speakers(World& world) : mDevice(std::make_shared<Device>(world)) {
    world.at(Phase::Drawing, [alive = std::weak_ptr(mDevice)](float seconds) { if (auto device = alive.lock()) device->update(seconds); });
}
Speakers::~Speakers() = default;
bool Speakers::hasDevice() const {
    mDevice->lastCall.wait();
    return mDevice->output->device;
}

}
