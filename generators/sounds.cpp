// Generates the sounds when the game is built: "sounds MOTIFS FILE FOLDER" plays everything that FILE describes. Effects become FLAC files
// with one channel, music becomes Ogg Vorbis in stereo. See docs/sounds.md.
#include "generators/sounds/Reader.h"
#include <atomic>
#include <filesystem>
#include <iostream>
#include <mutex>
#include <sndfile.h>
#include <thread>

namespace {

// ---- reverb

// Adds the reverb of a small hall: eight delay lines that feed each other. The signal becomes softer and duller with each round.
void addReverb(Stereo& to, const Samples& input, float amount) {
    constexpr std::array<std::size_t, 8> delays{887, 1009, 1151, 1307, 1453, 1597, 1759, 1933};
    constexpr float seconds = 1.1f, dullness = 0.28f;
    std::array<Samples, 8> delayLines;
    std::array<float, 8> filtered{}, losses{};
    std::array<std::size_t, 8> at{};
    // The low frequencies get no reverb, because they would boom.
    float low = 0;
    for (std::size_t w = 0; w < 8; ++w) {
        delayLines[w].resize(delays[w]);
        losses[w] = std::pow(0.001f, float(delays[w]) / (rate * seconds));
    }
    for (std::size_t n = 0; n < to.size(); ++n) {
        float sum = 0;
        for (std::size_t w = 0; w < 8; ++w) sum += filtered[w] = dullness * filtered[w] + (1 - dullness) * losses[w] * delayLines[w][at[w]];
        float in = n < input.size() ? input[n] : 0;
        low += 0.04f * (in - low);
        in -= low;
        for (std::size_t w = 0; w < 8; ++w) {
            to.sides[w % 2][n] += amount * (w & 2 ? -filtered[w] : filtered[w]);
            delayLines[w][at[w]] = in + filtered[w] - sum / 4;
            at[w] = at[w] + 1 < delays[w] ? at[w] + 1 : 0;
        }
    }
}

// ---- sound files

// Effects are FLAC files: they take a third of the space of uncompressed sounds, and load fast, so that an effect can follow a touch at
// once. Music files take less than a tenth.
void write(const std::filesystem::path& file, const Stereo& s, bool isMusic) {
    const std::size_t channels = isMusic ? 2 : 1;
    SF_INFO info{.samplerate = rate,
        .channels = int(channels),
        .format = isMusic ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_FLAC | SF_FORMAT_PCM_16};
    auto* out = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!out) fail(file.string() + " can't be written");
    double quality = 0.2;
    if (isMusic) sf_command(out, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr std::size_t piece = 4096;                // the encoder gets small pieces, because a whole tune at once crashes it
    bool isWritten = true;
    for (std::size_t n = 0; n < s.size(); n += piece) {
        Samples all;
        for (std::size_t i = n; i < std::min(n + piece, s.size()); ++i)
            for (std::size_t side = 0; side < channels; ++side) all.push_back(s.sides[side][i]);
        auto frames = sf_count_t(all.size() / channels);
        isWritten &= sf_writef_float(out, all.data(), frames) == frames;
    }
    if (sf_close(out) != 0 || !isWritten) fail(file.string() + " can't be written");
}

// ---- mixing

// Plays all voices whose `joinsLater` has this value, and adds the reverb. Voices that join later get a file of their own. `end` becomes
// the time in seconds at which the longest voice ends, whichever voices are played.
Stereo perform(const Tune& tune, bool joinsLater, float& end) {
    Stereo s;
    Samples reverbInput;
    for (std::uint32_t v = 0; v < tune.voices.size(); ++v) {
        Player player(tune, tune.voices[v]);
        player.play();
        end = std::max(end, tune.secondsAt(player.end));
        if (tune.voices[v].joinsLater != joinsLater) continue;
        bool isMany = player.instrument.players > 1;
        float level = player.level * balance(player.instrument, player.notes) * (isMany ? 0.7f : 1);
        for (std::uint32_t side = 0; side < (isMany ? 2 : 1); ++side) {
            auto voice = playAll(player.instrument, player.notes, v * 2 + side + 1 + 97 * std::uint32_t(tune.take));
            if (s.size() < voice.size()) s.resize(voice.size());
            reverbInput.resize(s.size());
            float place = isMany ? (side ? 0.7f : -0.7f) : player.instrument.side, left = std::cos(twoPi / 8 * (1 + place)),
                  right = std::sin(twoPi / 8 * (1 + place));
            for (std::size_t n = 0; n < voice.size(); ++n) {
                s.sides[0][n] += level * left * voice[n];
                s.sides[1][n] += level * right * voice[n];
                reverbInput[n] += level * voice[n];
            }
        }
    }
    s.resize(std::max(s.size(), std::size_t(end * rate)) + std::size_t(tune.get("echo") > 0 ? rate * 1.2f : 0));
    if (tune.get("echo") > 0) addReverb(s, reverbInput, tune.get("echo"));
    return s;
}

// Adds what still sounds after a loop's end, such as the reverb, to the loop's beginning, so that the loop has no gap.
void closeLoop(Stereo& s, std::size_t end) {
    for (auto& side : s.sides) for (std::size_t i = end; i < side.size(); ++i) side[i % end] += side[i];
    s.resize(end);
}

// Removes the end of an effect that is too soft to hear, and fades it out. Effects must be short, because the next tap may come soon.
void trimEnd(Stereo& s) {
    auto& side = s.sides[0];
    while (s.size() > 1 && std::abs(side.back()) < 0.004f) s.resize(s.size() - 1);
    for (std::size_t i = 0, fade = std::min<std::size_t>(side.size(), rate / 20); i < fade; ++i)
        side[side.size() - 1 - i] *= float(i) / float(fade);
}

// Rounds off peaks instead of cutting them (soft clipping).
float softClip(float v) {
    float size = std::abs(v);
    return size < 0.5f ? v : std::copysign(0.5f + 0.4f * std::tanh((size - 0.5f) / 0.4f), v);
}

void make(const Tune& tune, const std::filesystem::path& folder) {
    bool loops = tune.get("loop") > 0;
    float gain = 0;
    for (bool joinsLater : {false, true}) {
        if (joinsLater && !tune.hasLaterVoices()) break;
        float seconds = 0;
        auto s = perform(tune, joinsLater, seconds);
        bool isMusic = seconds > 10;
        // An effect has one channel, so that it can have a position in the world.
        if (!isMusic) for (std::size_t n = 0; n < s.size(); ++n) {
            s.sides[0][n] = (s.sides[0][n] + s.sides[1][n]) * 0.7071f;
            s.sides[1][n] = 0;
        }
        if (loops) closeLoop(s, std::size_t(seconds * rate));
        // Music stays in the background: otherwise, players wouldn't hear what their taps and sentences do.
        float decibels = tune.isMusic() ? -19.5f : -15;
        if (!joinsLater) gain = std::pow(10.f, (decibels + 20 * std::log10(tune.get("loudness")) - loudnessOf(s)) / 20);
        s.change([gain](float v) { return softClip(gain * v); });
        if (!isMusic && !loops) trimEnd(s);
        auto file = folder / (tune.name + (joinsLater ? "_More" : "") + (tune.take > 0 ? "_" + std::to_string(tune.take + 1) : ""));
        std::filesystem::create_directories(folder);
        for (auto old : {".wav", isMusic ? ".flac" : ".ogg"}) std::filesystem::remove(file.string() + old);
        write(file.string() + (isMusic ? ".ogg" : ".flac"), s, isMusic);
    }
}

// Removes files that only an older build has made: takes (variants of a sound) and the file with the voices that join later. Otherwise, the
// game would still play them. Of several surplus takes, removing the first is enough: the game counts takes up to the first one that is
// missing.
void removeOld(const Tune& tune, const std::filesystem::path& folder) {
    for (auto kind : {".flac", ".wav"})
        std::filesystem::remove(folder / (tune.name + "_" + std::to_string(int(tune.get("takes")) + 1) + kind));
    if (!tune.hasLaterVoices()) std::filesystem::remove(folder / (tune.name + "_More.ogg"));
}

// Removes the files of sounds that were deleted from the file of notes. The name of a file may end with the number of a take.
void removeGone(const std::vector<Reader::Found>& found, const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> gone;
    for (auto& file : std::filesystem::directory_iterator(folder)) {
        auto name = file.path().stem().string();
        if (name.ends_with("_More")) name.resize(name.size() - 5);
        auto end = name.find_last_not_of("0123456789");
        auto isOurs = [&](auto& each) {
            return each.tune.name == name || (end != name.npos && name[end] == '_' && each.tune.name == name.substr(0, end));
        };
        if (file.is_regular_file() && std::ranges::none_of(found, isOurs)) gone.push_back(file.path());
    }
    for (auto& file : gone) std::filesystem::remove(file);
}

// Makes all sounds, in parallel on all processor cores.
void makeAll(const std::vector<Reader::Found>& found, const std::string& file, const std::string& folder) {
    std::atomic<std::size_t> next = 0;
    std::mutex mutex;
    std::string error;
    auto work = [&] {
        for (std::size_t i; (i = next++) < found.size();) try {
            auto tune = found[i].tune;
            for (; tune.take < int(tune.get("takes")); ++tune.take) make(tune, folder);
            removeOld(tune, folder);
        } catch (std::exception& e) {
            std::lock_guard lock(mutex);
            error += (error.empty() ? "" : "\n") + file + ":" + std::to_string(found[i].line) + ": " + found[i].tune.name + ": " + e.what();
        }
    };
    std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::jthread(work);
    workers.clear();
    if (!error.empty()) fail(error);
    removeGone(found, folder);
}

}

int main(int count, char** arguments) {
    if (count != 4) return std::cerr << "sounds MOTIFS FILE FOLDER\n", 2;
    try {
        makeAll(Reader(arguments[1], arguments[2]).found, arguments[2], arguments[3]);
    } catch (std::exception& e) {
        std::cerr << e.what() << "\n";
        return 1;
    }
}
