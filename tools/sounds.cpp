// Makes the game's sounds when it is built: sounds FILE FOLDER plays all that the file describes. Effects become WAV files with one
// channel, music Ogg Vorbis in stereo. docs/sounds.md tells how they are written.
#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <mutex>
#include <numbers>
#include <random>
#include <sndfile.h>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace {

constexpr int rate = 32000;
constexpr float turn = 2 * std::numbers::pi_v<float>;
using Samples = std::vector<float>;

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what); }

// ---- instruments

struct Partial { float ratio, level, fade; };          // times the note's frequency; how loud; how much faster it dies away

// How one note sounds. Times in seconds, pitches in half-tones.
struct Instrument {
    std::vector<Partial> partials;
    float attack = 0.004f, decay = 0.4f, sustain = 0, release = 0.05f;       // decay: until a third is left, down to `sustain`
    float vibrato = 0;                                 // half-tones, five times a second
    float slide = 0, slideTime = 0.1f;                 // begins so much higher or lower
    float noise = 0, noiseFrom = 4000, noiseTo = 4000; // level; the filter's pitch in Hz, from begin to end
    bool isPlucked = false;                            // a string: the partials are ignored, decay is what a low note takes
    float side = 0;                                    // its seat's
    int players = 1;
};

const std::map<std::string, Instrument> instruments{
    {"marimba", {{{1, 1, 1}, {3.93f, 0.2f, 4}, {9.2f, 0.04f, 9}}, 0.002f, 0.3f, 0, 0.05f, 0, 0, 0, 0.05f, 900, 500}},
    {"wood", {{{1, 1, 1}, {2.7f, 0.3f, 3}}, 0.001f, 0.07f, 0, 0.02f, 0, 4, 0.01f}},
    {"bell", {{{1, 1, 1}, {2, 0.35f, 1.6f}, {3.01f, 0.14f, 2.5f}, {5.4f, 0.05f, 5}}, 0.002f, 0.7f, 0, 0.3f}},
    {"box", {{{1, 1, 1}, {3, 0.18f, 3}, {6.1f, 0.03f, 8}}, 0.002f, 0.5f, 0, 0.25f}},
    {"piano", {{{1, 1, 1}, {2.001f, 0.42f, 1.3f}, {3.004f, 0.2f, 1.7f}, {4.01f, 0.09f, 2.2f}, {5.02f, 0.04f, 3}, {1.0012f, 0.5f, 0.8f}}, 0.003f, 0.75f, 0.03f, 0.16f, 0, 0, 0, 0.03f, 500, 300}},
    {"guitar", {{}, 0.001f, 2.2f, 0, 0.12f, 0, 0, 0, 0, 0, 0, true}},
    {"harp", {{}, 0.001f, 3, 0, 0.5f, 0, 0, 0, 0, 0, 0, true}},
    {"ukulele", {{}, 0.001f, 0.9f, 0, 0.08f, 0, 0, 0, 0, 0, 0, true}},
    {"pizzicato", {{}, 0.001f, 0.7f, 0, 0.1f, 0, 0, 0, 0, 0, 0, true}},
    {"bass", {{{1, 1, 1}, {2, 0.35f, 2}, {3, 0.1f, 3}, {4, 0.03f, 4}}, 0.006f, 0.5f, 0.3f, 0.06f, 0, 0, 0, 0.02f, 400, 200}},
    {"tuba", {{{1, 1, 1}, {2, 0.55f, 1}, {3, 0.25f, 1}, {4, 0.08f, 1}}, 0.03f, 0.25f, 0.55f, 0.07f, 0, -0.5f, 0.04f, 0.01f, 300, 200}},
    {"strings", {{{1, 1, 1}, {2, 0.45f, 1}, {3, 0.26f, 1}, {4, 0.14f, 1}, {5, 0.07f, 1}, {6, 0.03f, 1}}, 0.14f, 0.6f, 0.8f, 0.35f, 0.1f}},
    {"violin", {{{1, 1, 1}, {2, 0.5f, 1}, {3, 0.34f, 1}, {4, 0.17f, 1}, {5, 0.1f, 1}, {6, 0.04f, 1}}, 0.07f, 0.4f, 0.8f, 0.14f, 0.16f, -0.3f, 0.05f, 0.008f, 2500, 2500}},
    {"flute", {{{1, 1, 1}, {2, 0.2f, 1}, {3, 0.06f, 1}}, 0.045f, 0.3f, 0.8f, 0.1f, 0.13f, -0.25f, 0.05f, 0.022f, 2200, 2200}},
    {"whistle", {{{1, 1, 1}, {2, 0.04f, 1}}, 0.035f, 0.3f, 0.85f, 0.09f, 0.2f, -0.8f, 0.05f, 0.015f, 2600, 2600}},
    {"clarinet", {{{1, 1, 1}, {2, 0.04f, 1}, {3, 0.38f, 1}, {5, 0.13f, 1}, {7, 0.03f, 1}}, 0.03f, 0.3f, 0.75f, 0.07f, 0.05f, 0, 0, 0.006f, 1800, 1800}},
    {"bassoon", {{{1, 0.7f, 1}, {2, 0.8f, 1}, {3, 0.5f, 1}, {4, 0.18f, 1}, {5, 0.08f, 1}}, 0.025f, 0.25f, 0.6f, 0.06f, 0.05f}},
    {"brass", {{{1, 0.9f, 1}, {2, 0.6f, 1}, {3, 0.38f, 1}, {4, 0.2f, 1.1f}, {5, 0.09f, 1.2f}, {6, 0.04f, 1.3f}}, 0.035f, 0.4f, 0.7f, 0.1f, 0.05f, -0.6f, 0.05f}},
    {"horn", {{{1, 1, 1}, {2, 0.5f, 1}, {3, 0.2f, 1}, {4, 0.06f, 1}}, 0.06f, 0.4f, 0.75f, 0.16f, 0.04f, -0.3f, 0.05f}},
    {"accordion", {{{1, 1, 1}, {1.007f, 0.8f, 1}, {2, 0.5f, 1}, {3, 0.3f, 1}, {4, 0.12f, 1}, {5, 0.06f, 1}}, 0.05f, 0.3f, 0.85f, 0.08f}},
    {"choir", {{{1, 1, 1}, {2, 0.3f, 1}, {3, 0.08f, 1}}, 0.25f, 0.5f, 0.85f, 0.45f, 0.12f, 0, 0.1f, 0.012f, 900, 900}},
    {"kick", {{{1, 1, 1}}, 0.002f, 0.11f, 0, 0.03f, 0, 22, 0.045f}},
    {"tom", {{{1, 1, 1}, {1.6f, 0.3f, 2}}, 0.002f, 0.18f, 0, 0.05f, 0, 7, 0.06f}},
    {"timpani", {{{1, 1, 1}, {1.5f, 0.5f, 1.5f}, {1.98f, 0.25f, 2}}, 0.003f, 0.5f, 0, 0.2f, 0, 1, 0.05f, 0.05f, 300, 150}},
    {"snare", {{{1, 0.35f, 2}}, 0.001f, 0.09f, 0, 0.03f, 0, 3, 0.03f, 0.5f, 2400, 1700}},
    {"brush", {{}, 0.012f, 0.07f, 0, 0.04f, 0, 0, 0, 0.5f, 3300, 2600}},
    {"hat", {{}, 0.001f, 0.025f, 0, 0.01f, 0, 0, 0, 0.5f, 6000, 6000}},
    {"shaker", {{}, 0.02f, 0.03f, 0, 0.02f, 0, 0, 0, 0.45f, 4800, 4800}},
    {"tambourine", {{{1, 0.04f, 2}, {1.37f, 0.04f, 2}, {1.71f, 0.03f, 2}}, 0.002f, 0.06f, 0, 0.05f, 0, 0, 0, 0.4f, 5600, 5000}},
    {"triangle", {{{1, 1, 1}, {2.76f, 0.3f, 1.3f}}, 0.002f, 0.6f, 0, 0.3f}},
    {"clap", {{}, 0.001f, 0.06f, 0, 0.03f, 0, 0, 0, 0.6f, 1500, 1300}},
    {"tick", {{{1, 1, 1}, {2.4f, 0.4f, 2}}, 0.001f, 0.025f, 0, 0.01f, 0, 6, 0.004f}},
    {"paper", {{}, 0.004f, 0.05f, 0, 0.03f, 0, 0, 0, 0.6f, 2600, 1400}},
    {"swish", {{}, 0.09f, 0.12f, 0.2f, 0.12f, 0, 0, 0, 0.6f, 700, 3000}},
    {"swoop", {{}, 0.09f, 0.12f, 0.2f, 0.12f, 0, 0, 0, 0.6f, 3000, 600}},
    {"wind", {{}, 1.2f, 2, 1, 1.2f, 0, 0, 0, 0.3f, 420, 640}},
    {"thud", {{{1, 1, 1}}, 0.002f, 0.09f, 0, 0.03f, 0, 9, 0.04f, 0.25f, 500, 200}},
    {"pop", {{{1, 1, 1}, {2, 0.1f, 2}}, 0.003f, 0.05f, 0, 0.02f, 0, -9, 0.035f}},
    {"drop", {{{1, 1, 1}, {2, 0.12f, 2}}, 0.004f, 0.16f, 0, 0.05f, 0, 7, 0.13f}},
    {"rise", {{{1, 1, 1}, {2, 0.15f, 1}}, 0.02f, 0.4f, 0.6f, 0.12f, 0, -12, 0.35f}},
    {"fall", {{{1, 1, 1}, {2, 0.2f, 1}}, 0.01f, 0.3f, 0.4f, 0.12f, 0, 12, 0.4f}},
};

// Where each sits in the band.
struct Seat {
    float octave = 4;                                  // in which it is at home
    float behind = 0.7f;                               // how loud it accompanies others
    float side = 0;                                    // -1 is left, 1 right
    int players = 1;                                   // of the same notes, on each side, a little out of tune with each other
};
const std::map<std::string, Seat> seats{
    {"marimba", {4, 0.7f, 0.25f}}, {"wood", {5, 0.4f, -0.3f}}, {"bell", {5, 0.4f, 0.3f}}, {"box", {5, 0.7f, -0.2f}}, {"piano", {4, 0.7f, -0.1f}},
    {"guitar", {4, 0.7f, -0.4f}}, {"harp", {4, 0.7f, 0.45f}}, {"ukulele", {4, 0.7f, 0.4f}}, {"pizzicato", {4, 0.7f, 0.2f, 2}}, {"bass", {2, 0.8f}},
    {"tuba", {2, 0.7f, 0.2f}}, {"strings", {4, 0.6f, 0, 2}}, {"violin", {4, 0.7f, -0.35f}}, {"flute", {5, 0.7f, -0.25f}},
    {"whistle", {5, 0.7f, 0.15f}}, {"clarinet", {4, 0.7f, 0.25f}}, {"bassoon", {3, 0.7f, 0.3f}}, {"brass", {4, 0.5f, 0.1f}},
    {"horn", {4, 0.7f, 0.35f}}, {"accordion", {4, 0.5f, -0.3f}}, {"choir", {4, 0.6f, 0, 2}}, {"kick", {3, 0.6f}}, {"tom", {3, 0.55f, 0.3f}},
    {"timpani", {2, 0.6f, -0.3f}}, {"snare", {4, 0.45f, -0.1f}}, {"brush", {5, 0.45f, -0.15f}}, {"hat", {5, 0.3f, 0.35f}},
    {"shaker", {5, 0.3f, 0.45f}}, {"tambourine", {6, 0.3f, -0.45f}}, {"triangle", {7, 0.25f, 0.5f}}, {"clap", {4, 0.4f, -0.2f}},
    {"tick", {6, 0.35f, 0.4f}}, {"wind", {4, 0.7f, 0, 2}}, {"thud", {3}}, {"pop", {5, 0.4f, -0.35f}}, {"drop", {5, 0.4f, 0.35f}},
};

// ---- playing

float chance(std::mt19937& random) { return float(random()) / 2147483648.f - 1; }      // -1 to 1
float hertzOf(float pitch) { return 16.3516f * std::exp2(pitch / 12); }

// A band of noise around a pitch.
struct NoiseBand {
    std::mt19937& random;
    float low = 0, band = 0;
    float next(float f) {                              // 2 sin(half the pitch's angle)
        low += f * band;
        band += f * (chance(random) - low - 0.9f * band);
        return band;
    }
};

struct Note { float start, length, pitch, force; };    // seconds; half-tones above c0; 1 is loud, and softer is darker too

float envelope(const Instrument& i, float t, float length) {
    float level = i.sustain + (1 - i.sustain) * std::exp(-std::max(0.f, t - i.attack) / i.decay);
    if (t < i.attack) level *= t / i.attack;
    return t > length ? level * std::max(0.f, 1 - (t - length) / i.release) : level;
}

// A string, pulled aside near its end. What is let go runs round it, and loses a little each time.
void pluck(Samples& to, const Instrument& i, const Note& note) {
    float period = float(rate) / hertzOf(note.pitch) - 0.5f, rings = i.decay * std::clamp(1.6f - note.pitch / 90, 0.3f, 1.2f);
    auto whole = std::size_t(period);
    float part = period - float(whole), tuning = (1 - part) / (1 + part), loss = std::pow(0.001f, period / (rate * rings));
    Samples string(std::max<std::size_t>(whole, 2));
    constexpr float place = 0.2f;
    for (std::size_t n = 0; n < string.size(); ++n) string[n] = float(n) < place * float(string.size()) ? 1 - place : -place;
    float before = 0, softness = std::clamp(0.86f - 0.24f * note.force, 0.5f, 0.9f);
    for (int round = 0; round < 4; ++round) for (auto& s : string) s = before = softness * before + (1 - softness) * s;
    before = 0;
    auto at = std::size_t(note.start * rate), all = std::size_t((note.length + i.release) * rate);
    if (to.size() < at + all) to.resize(at + all);
    float last = 0, passed = 0;
    for (std::size_t n = 0; n < all; ++n) {
        auto& here = string[n % string.size()];
        float t = float(n) / rate, now = here, dull = 0.5f * (now + last) * loss;
        last = now;
        float next = tuning * (dull - passed) + before;        // an allpass: the part of a sample that the period has left over
        before = dull;
        passed = next;
        here = next;
        to[at + n] += 2.2f * note.force * now * std::min(t / 0.002f, 1.f) * (t > note.length ? std::max(0.f, 1 - (t - note.length) / i.release) : 1);
    }
}

// Adds one note. A short one of a bell still rings.
void play(Samples& to, const Instrument& i, Note note, std::mt19937& random) {
    constexpr int block = 32;                          // samples between two looks at the envelope
    if (i.isPlucked) return pluck(to, i, note);
    if (i.sustain == 0) note.length = std::max(note.length, i.attack + i.decay * 4);
    auto at = std::size_t(note.start * rate), all = std::size_t((note.length + i.release) * rate) / block * block;
    if (to.size() < at + all) to.resize(at + all);
    std::vector<float> phases(i.partials.size()), levels(phases.size());
    if (i.players > 1) for (auto& phase : phases) phase = 0.5f + 0.5f * chance(random);
    NoiseBand noise{random};
    float hertz = hertzOf(note.pitch), loudness = 0, beat = i.players > 1 ? chance(random) : 0;
    for (std::size_t n = 0; n < all; n += block) {
        float t = float(n) / rate, soon = envelope(i, t + float(block) / rate, note.length), high = i.slide * std::max(0.f, 1 - t / std::max(i.slideTime, 0.001f));
        if (i.vibrato > 0) high += i.vibrato * std::clamp(t * 3 - 0.3f, 0.f, 1.f) * std::sin(turn * (5 + 0.4f * beat) * t + beat);
        float pitch = hertz * std::exp2(high / 12), shine = std::log2(std::max(note.force * (i.sustain > 0 ? soon : 1), 0.001f));
        for (std::size_t p = 0; p < phases.size(); ++p) {
            auto& partial = i.partials[p];
            float angle = turn * pitch * partial.ratio / rate;
            if (angle > turn * 0.42f) continue;
            float level = partial.level * std::exp2(0.3f * std::min(partial.ratio - 1, 5.f) * shine - 1.44f * t * (partial.fade - 1) / i.decay) * soon;
            float gain = levels[p], step = (level - gain) / block, twice = 2 * std::cos(angle);
            float now = std::sin(turn * phases[p]), before = std::sin(turn * phases[p] - angle);
            for (int b = 0; b < block; ++b, gain += step) {            // each sample of a sine follows from the two before it
                to[at + n + std::size_t(b)] += 0.5f * note.force * gain * now;
                before = std::exchange(now, twice * now - before);
            }
            levels[p] = level;
            phases[p] += block * pitch * partial.ratio / rate;
            phases[p] -= std::floor(phases[p]);
        }
        if (i.noise > 0) {
            float hiss = i.noiseFrom * std::pow(i.noiseTo / i.noiseFrom, std::min(t / std::max(note.length, 0.01f), 1.f)), f = 2 * std::sin(turn / 2 * std::min(hiss, rate * 0.24f) / rate);
            for (int b = 0; b < block; ++b) to[at + n + std::size_t(b)] += i.noise * note.force * noise.next(f) * std::lerp(loudness, soon, float(b) / block);
        }
        loudness = soon;
    }
}

// ---- how loud it is heard to be

struct Stereo {
    std::array<Samples, 2> sides;
    std::size_t size() const { return sides[0].size(); }
    void resize(std::size_t size) { for (auto& s : sides) s.resize(size); }
    template<class F> void change(const F& f) { for (auto& side : sides) for (auto& s : side) s = f(s); }
};

// The ear's own filter: highs count more, the lowest hardly at all (ITU-R BS.1770).
struct Ear {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double hear(double x) {
        double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1; x1 = x; y2 = y1; y1 = y;
        return y;
    }
    static Ear highs() {
        double k = std::tan(std::numbers::pi * 1681.974450955533 / rate), q = 0.7071752369554196, h = std::pow(10, 3.999843853973347 / 20), b = std::pow(h, 0.4996667741545416), a = 1 + k / q + k * k;
        return {(h + b * k / q + k * k) / a, 2 * (k * k - h) / a, (h - b * k / q + k * k) / a, 2 * (k * k - 1) / a, (1 - k / q + k * k) / a};
    }
    static Ear lows() {
        double k = std::tan(std::numbers::pi * 38.13547087602444 / rate), q = 0.5003270373238773, a = 1 + k / q + k * k;
        return {1, -2, 1, 2 * (k * k - 1) / a, (1 - k / q + k * k) / a};
    }
};

// Decibels; moments that are much softer than the rest don't count.
float loudnessOf(const Stereo& s) {
    constexpr std::size_t hop = rate / 10, hops = 2;              // what lasts less than a fifth of a second is heard softer
    std::vector<double> powers(s.size() / hop + hops);
    for (auto& side : s.sides) {
        auto highs = Ear::highs(), lows = Ear::lows();
        for (std::size_t n = 0; n < side.size(); ++n) {
            double heard = lows.hear(highs.hear(side[n]));
            for (std::size_t h = 0; h < hops; ++h) powers[n / hop + h] += heard * heard / double(hop * hops);
        }
    }
    auto meanAbove = [&](double gate) {
        double sum = 0, count = 0;
        for (double power : powers) if (power > gate) { sum += power; ++count; }
        return count > 0 ? sum / count : 0;
    };
    double all = meanAbove(1e-7);
    if (all <= 0) fail("it is silent");
    return float(10 * std::log10(meanAbove(all / 10)) - 0.691);
}

// All notes of a voice. Where many play, there are some on each side.
Samples playAll(const Instrument& i, const std::vector<Note>& notes, std::uint32_t seed) {
    Samples all;
    std::mt19937 random(seed);
    for (auto& note : notes) for (int p = 0; p < i.players; ++p) {
        auto own = note;
        if (i.players > 1) {
            own.pitch += 0.07f * chance(random);
            own.start += 0.008f + 0.008f * chance(random);
        }
        play(all, i, own, random);
    }
    return all;
}

// What makes a voice as loud as all others, whatever it plays, and how high.
float balance(const Instrument& i, const std::vector<Note>& notes) {
    if (notes.empty()) return 1;
    float pitch = 0;
    for (auto& note : notes) pitch += note.pitch / float(notes.size());
    Stereo one{{playAll(i, {{0, 0.5f, pitch, 0.8f}}, 1), {}}};
    one.sides[1] = Samples(one.size());
    return std::pow(10.f, (-20 - loudnessOf(one)) / 20);
}

// ---- the words of the notation

float numberOf(const std::string& text) {
    char* end = nullptr;
    float number = std::strtof(text.c_str(), &end);
    if (text.empty() || *end || !std::isfinite(number)) fail("'" + text + "' is no number");
    return number;
}
float lengthOf(const std::string& text) {
    float number = numberOf(text);
    if (number < 0.01f || number > 1000) fail("'" + text + "' is no length of time");
    return number;
}

std::vector<std::string> wordsOf(const std::string& text, char between = ' ') {
    std::vector<std::string> words;
    std::istringstream in(text);
    for (std::string word; std::getline(in, word, between);) if (!word.empty()) words.push_back(word);
    return words;
}

// "c5", "f#4", "eb3"; the number of half-tones above c0.
int pitchOf(const std::string& note) {
    static const std::map<char, int> names{{'c', 0}, {'d', 2}, {'e', 4}, {'f', 5}, {'g', 7}, {'a', 9}, {'b', 11}};
    auto name = note.empty() ? names.end() : names.find(note[0]);
    if (name == names.end()) fail("'" + note + "' is no note");
    int pitch = name->second;
    std::size_t at = 1;
    if (at < note.size() && note[at] == '#') { ++pitch; ++at; }
    else if (at < note.size() && note[at] == 'b') { --pitch; ++at; }
    if (at + 1 != note.size() || !std::isdigit(note[at])) fail("'" + note + "' has no octave, as in c5");
    return pitch + 12 * (note[at] - '0');
}

// "Am", "F", "G7", "C/E": its notes from the root on, one octave, and the lowest.
struct Chord {
    std::vector<int> notes;
    int bass = 0;
};
int rootOf(const std::string& name, std::size_t& at) {
    std::string root(1, char(std::tolower(name[0])));
    at = 1;
    if (at < name.size() && (name[at] == '#' || name[at] == 'b')) root += name[at++];
    return pitchOf(root + "0");
}
Chord chordOf(const std::string& name) {
    static const std::map<std::string, std::vector<int>> kinds{{"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}}, {"maj7", {0, 4, 7, 11}},
        {"dim", {0, 3, 6}}, {"dim7", {0, 3, 6, 9}}, {"aug", {0, 4, 8}}, {"sus", {0, 5, 7}}, {"6", {0, 4, 7, 9}}, {"m6", {0, 3, 7, 9}}, {"add9", {0, 4, 7, 14}}};
    auto slash = name.find('/');
    std::size_t at = 0, unused = 0;
    int root = rootOf(name, at);
    auto found = kinds.find(name.substr(at, slash == name.npos ? name.npos : slash - at));
    if (found == kinds.end()) fail("there is no chord " + name);
    Chord chord{{}, slash == name.npos ? root : rootOf(name.substr(slash + 1), unused)};
    for (int step : found->second) chord.notes.push_back(root + step);
    return chord;
}

// How loud a voice is in a part: "p", "mf", "p<f" or "f>p".
struct Dynamic { float begin = 1, end = 1; };
bool readDynamic(const std::string& word, Dynamic& to) {
    static const std::map<std::string, float> levels{{".", 0}, {"pp", 0.36f}, {"p", 0.5f}, {"mp", 0.64f}, {"mf", 0.8f}, {"f", 1}, {"ff", 1.2f}};
    auto change = word.find_first_of("<>");
    auto begin = levels.find(word.substr(0, change)), end = change == word.npos ? begin : levels.find(word.substr(change + 1));
    if (begin == levels.end() || end == levels.end()) return false;
    to = {begin->second, end->second};
    return true;
}

// ---- tunes

struct Part {
    std::string key;                                   // none: the tune's, and so with the tempo
    float tempo = 0;
    std::vector<std::string> chords;                   // one a bar
    std::map<std::string, std::vector<std::string>> lines;     // by name, one text a bar
};
struct Voice {
    std::vector<Dynamic> levels;                       // one for each part that is played; none: always 1
    std::string text;
    bool joinsLater = false;                           // it is in the file of its own that an encounter adds as it goes on
};
struct Tune {
    std::string name, key = "C";
    std::map<std::string, float> settings{{"tempo", 120}, {"loudness", 0.45f}, {"loop", 0}, {"echo", 0.12f}, {"bar", 4}, {"swing", 0.5f}, {"takes", 1}};
    std::map<std::string, Part> parts{{"", {}}};
    std::vector<std::string> order{""};
    std::vector<Voice> voices;
    int take = 0;                                      // of those that are recorded several times

    float get(const char* setting) const { return settings.at(setting); }
    bool grows() const { return std::any_of(voices.begin(), voices.end(), [](auto& v) { return v.joinsLater; }); }
    float secondsAt(float beat) const {                // parts have their own tempo; swing: how much of a beat its first half takes
        float before = 0, swing = get("swing");
        for (auto& name : order) {
            auto& part = parts.at(name);
            float beats = get("bar") * float(part.chords.size()), each = 60 / (part.tempo > 0 ? part.tempo : get("tempo"));
            if (beats > 0 && beat > beats - 0.001f) {
                before += beats * each;
                beat -= beats;
                continue;
            }
            float whole = std::floor(beat + 0.001f), half = 2 * std::max(beat - whole, 0.f);
            return before + (whole + (half < 1 ? half * swing : swing + (half - 1) * (1 - swing))) * each;
        }
        return before + std::max(beat, 0.f) * 60 / get("tempo");
    }
};

// One voice, read, and the notes that it plays.
class Player {
public:
    Player(const Tune& t, const Voice& voice) : tune(t), levels(voice.levels), random(std::uint32_t(7 + 31 * tune.take)) {
        auto all = wordsOf(voice.text);
        std::size_t at = all.at(0) == "~";
        followsChords = at;
        auto known = instruments.find(at < all.size() ? all[at] : "");
        if (known == instruments.end()) fail("there is no instrument " + (at < all.size() ? all[at] : ""));
        instrument = known->second;
        auto seat = seats.contains(known->first) ? seats.at(known->first) : Seat{};
        instrument.side = seat.side;
        instrument.players = seat.players;
        octave = seat.octave;
        if (followsChords) level = seat.behind;
        for (++at; at < all.size(); ++at) {
            auto equals = all[at].find('=');
            if (equals == all[at].npos) words.push_back(all[at]);
            else set(all[at].substr(0, equals), all[at].substr(equals + 1));
        }
        if (words.empty()) fail("a voice needs notes");
    }

    void play() {
        float from = 0;
        std::map<std::string, int> times;
        for (std::size_t i = 0; i < tune.order.size(); ++i) {
            part = &tune.parts.at(tune.order[i]);
            time = tune.take + times[tune.order[i]]++;
            begin = at = from;
            float bars = tune.get("bar") * float(part->chords.size());
            dynamic = levels.empty() ? Dynamic{} : levels.at(i);
            length = bars;
            if (dynamic.begin > 0 || dynamic.end > 0) followsChords ? playChords() : playWords();
            from += bars > 0 ? bars : at - begin;
        }
        end = from;
    }

    Instrument instrument;
    std::vector<Note> notes;
    float level = 1, end = 0;                          // beats

private:
    void set(const std::string& key, const std::string& text) {
        if (key == "from") { from = pitchOf(text); return; }
        if (key == "step") { step = lengthOf(text); return; }
        float value = numberOf(text);
        const std::map<std::string, float*> settings{{"level", &level}, {"octave", &octave}, {"hold", &hold}, {"second", &second}, {"side", &instrument.side},
            {"decay", &instrument.decay}, {"attack", &instrument.attack}, {"slide", &instrument.slide}, {"slidetime", &instrument.slideTime}};
        if (auto found = settings.find(key); found != settings.end()) *found->second = value;
        else fail("a voice has no " + key);
    }

    // The part's own line when the voice names one, else the voice's notes.
    void playWords() {
        auto line = words.size() == 1 ? part->lines.find(words[0]) : part->lines.end();
        if (line == part->lines.end()) {
            bool isNamed = words.size() == 1 && std::any_of(tune.parts.begin(), tune.parts.end(), [&](auto& p) { return p.second.lines.contains(words[0]); });
            if (!isNamed) for (auto& w : words) if (w != "|") word(w);
            return;
        }
        int bar = 0;
        for (auto& text : line->second) {
            for (auto& w : wordsOf(text)) word(w);
            if (std::abs(at - begin - tune.get("bar") * float(++bar)) > 0.02f) fail(words[0] + " has a bar of another length: " + text);
            at = begin + tune.get("bar") * float(bar);
        }
    }

    // Bar after bar; "|" parts patterns that take turns, "/" begins what is played in a part's last bar.
    void playChords() {
        if (part->chords.empty()) fail("a voice with ~ needs chords above it");
        std::vector<std::vector<std::string>> bars(1);
        std::vector<std::string> last;
        bool isLast = false;
        for (auto& w : words) {
            if (w == "/") isLast = true;
            else if (isLast) last.push_back(w);
            else if (w == "|") bars.emplace_back();
            else bars.back().push_back(w);
        }
        for (std::size_t c = 0; c < part->chords.size(); ++c) {
            auto& pattern = c + 1 == part->chords.size() && isLast ? last : bars[c % bars.size()];
            float next = begin + tune.get("bar") * float(c + 1);
            for (std::size_t i = 0; at < next - 0.001f; ++i) word(pattern.at(i % pattern.size()));
            at = next;
        }
    }

    // Notes that sound together, how many steps they last, and ! when they are accented: "c4+e4:2!". What stands after a / is for
    // the next time.
    void word(const std::string& text) {
        auto choices = wordsOf(text, '/');
        auto word = choices.at(std::size_t(time) % choices.size());
        bool isLoud = word.ends_with('!');
        if (isLoud) word.pop_back();
        float steps = 1;
        if (auto colon = word.find(':'); colon != word.npos) {
            steps = lengthOf(word.substr(colon + 1));
            word.resize(colon);
        }
        float beats = steps * step;
        if (tune.secondsAt(at + beats) > 1200) fail("it lasts longer than 20 minutes");
        if (word == "_") for (std::size_t i = notes.size() - std::min(together, notes.size()); i < notes.size(); ++i) notes[i].length += seconds(beats);
        else if (word != "." && word != "-") sound(word, beats, isLoud);
        at += beats;
    }
    float seconds(float beats) const { return tune.secondsAt(at + beats) - tune.secondsAt(at); }

    void sound(const std::string& word, float beats, bool isLoud) {
        auto chord = chordHere();
        if (followsChords && chord.notes.empty()) return;
        float done = length > 0 ? std::clamp((at - begin) / length, 0.f, 1.f) : 0, force = std::lerp(dynamic.begin, dynamic.end, done) * (isLoud ? 1.35f : 1);
        float late = 0;
        if (!levels.empty()) {                         // people play: phrases swell, beats differ, nobody is a clock
            float inBar = std::fmod(at - begin, tune.get("bar"));
            force *= 1 + 0.06f * std::sin(turn * done * 2 - turn / 4) + 0.06f * chance(random) + (inBar < 0.01f ? 0.06f : std::fmod(inBar, 1) > 0.01f ? -0.08f : 0);
            late = 0.005f + 0.005f * chance(random);
        }
        auto names = wordsOf(word, '+');
        force /= std::sqrt(float(names.size()));
        for (auto& name : names) {
            float pitch = float(pitchIn(name, chord));
            if (!levels.empty()) pitch += 0.025f * chance(random);
            notes.push_back({tune.secondsAt(at) + late, seconds(beats) * hold, pitch, force});
            late += levels.empty() ? 0 : 0.004f;
        }
        together = names.size();
        if (second > 0 && !chord.notes.empty()) {
            float below = highestBelow(notes.back().pitch - 2, chord);
            notes.push_back(notes.back());
            notes.back().pitch = below;
            notes.back().force *= second;
            ++together;
        }
    }

    Chord chordHere() const {
        if (part->chords.empty()) return {};
        float bar = tune.get("bar"), inPart = at - begin + 0.001f;
        auto shared = wordsOf(part->chords[std::size_t(inPart / bar) % part->chords.size()], ',');
        auto& name = shared[std::size_t(std::fmod(inPart, bar) / bar * float(shared.size()))];
        return name == "." ? Chord{} : chordOf(name);
    }
    static float highestBelow(float pitch, const Chord& chord) {
        float best = 0;
        for (int note : chord.notes) best = std::max(best, float(note % 12) + 12 * std::floor((pitch - float(note % 12)) / 12));
        return best;
    }

    int pitchIn(const std::string& name, const Chord& chord) const {
        if (name == "x") return int(octave * 12);
        if (followsChords) return from > 0 ? above(int(numberOf(name)), chord) : inChord(int(numberOf(name)), chord);
        return std::isdigit(name[0]) ? inKey(name) : pitchOf(name);
    }
    // The first note of the chord is 1; after the last one comes the first again, an octave higher.
    int inChord(int number, const Chord& chord) const {
        if (std::abs(number) > 30) fail("a chord has no note " + std::to_string(number));
        if (number == 1) return chord.bass + 12 * int(octave);
        int size = int(chord.notes.size()), octaves = number > 0 ? (number - 1) / size : -((size - number) / size);
        return chord.notes[std::size_t(number - 1 - octaves * size)] + 12 * (int(octave) + octaves);
    }
    // 1 is the chord's first note from `from` on, whichever it is: so hands stay where they are.
    int above(int number, const Chord& chord) const {
        if (number < 1 || number > 30) fail("there is no note " + std::to_string(number) + " from there on");
        int pitch = from - 1;
        while (number > 0) {
            ++pitch;
            number -= std::any_of(chord.notes.begin(), chord.notes.end(), [&](int note) { return note % 12 == pitch % 12; });
        }
        return pitch;
    }
    // "1" to "7" of the key's scale, "5'" an octave higher, "5," lower, "4#" and "7b" a half-tone off.
    int inKey(const std::string& name) const {
        static constexpr int major[] = {0, 2, 4, 5, 7, 9, 11}, minor[] = {0, 2, 3, 5, 7, 8, 10};
        int number = name[0] - '1';
        if (number < 0 || number > 6) fail("'" + name + "' is no note of a scale");
        std::size_t unused = 0;
        auto& key = part->key.empty() ? tune.key : part->key;
        int pitch = rootOf(key, unused) + 12 * int(octave) + (key.ends_with('m') ? minor : major)[number];
        for (char c : name.substr(1)) {
            if (c == '\'') pitch += 12;
            else if (c == ',') pitch -= 12;
            else if (c == '#') ++pitch;
            else if (c == 'b') --pitch;
            else fail("'" + name + "' is no note");
        }
        return pitch;
    }

    const Tune& tune;
    const std::vector<Dynamic>& levels;
    std::vector<std::string> words;
    bool followsChords = false;
    float step = 1, octave = 4, hold = 0.96f, second = 0;
    int from = 0;

    const Part* part = nullptr;                        // what is being played: for how manieth time, how loud, from which beat on
    int time = 0;
    Dynamic dynamic;
    float begin = 0, at = 0, length = 0;
    std::size_t together = 0;
    std::mt19937 random;
};

// ---- the room

// A small hall: what is sent into it runs between its walls on eight ways, a little duller and softer at every turn.
void addRoom(Stereo& to, const Samples& sent, float amount) {
    constexpr std::array<std::size_t, 8> ways{887, 1009, 1151, 1307, 1453, 1597, 1759, 1933};
    constexpr float seconds = 1.1f, dullness = 0.38f;
    std::array<Samples, 8> paths;
    std::array<float, 8> dull{}, losses{};
    std::array<std::size_t, 8> at{};
    float low = 0;                                     // stays out of the room: it would only boom
    for (std::size_t w = 0; w < 8; ++w) {
        paths[w].resize(ways[w]);
        losses[w] = std::pow(0.001f, float(ways[w]) / (rate * seconds));
    }
    for (std::size_t n = 0; n < to.size(); ++n) {
        float sum = 0;
        for (std::size_t w = 0; w < 8; ++w) sum += dull[w] = dullness * dull[w] + (1 - dullness) * losses[w] * paths[w][at[w]];
        float in = n < sent.size() ? sent[n] : 0;
        low += 0.04f * (in - low);
        in -= low;
        for (std::size_t w = 0; w < 8; ++w) {
            to.sides[w % 2][n] += amount * (w & 2 ? -dull[w] : dull[w]);
            paths[w][at[w]] = in + dull[w] - sum / 4;
            at[w] = at[w] + 1 < ways[w] ? at[w] + 1 : 0;
        }
    }
}

// ---- files

void writeEffect(const std::filesystem::path& file, const Samples& s) {
    std::string bytes;
    auto put = [&](std::uint32_t value, int count) { for (; count > 0; --count, value >>= 8) bytes += char(value & 255); };
    bytes = "RIFF";
    put(std::uint32_t(36 + s.size() * 2), 4);
    bytes += "WAVEfmt ";
    put(16, 4); put(1, 2); put(1, 2); put(rate, 4); put(rate * 2, 4); put(2, 2); put(16, 2);
    bytes += "data";
    put(std::uint32_t(s.size() * 2), 4);
    for (float v : s) put(std::uint32_t(std::int32_t(std::lround(std::clamp(v, -1.f, 1.f) * 32767))), 2);
    std::ofstream out(file, std::ios::binary);
    if (!out.write(bytes.data(), std::streamsize(bytes.size()))) fail(file.string() + " can't be written");
}

void writeMusic(const std::filesystem::path& file, const Stereo& s) {
    SF_INFO info{.samplerate = rate, .channels = 2, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    auto* out = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!out) fail(file.string() + " can't be written");
    double quality = 0.2;
    sf_command(out, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr std::size_t piece = 4096;                // a whole tune at once crashes the encoder
    bool isWritten = true;
    for (std::size_t n = 0; n < s.size(); n += piece) {
        Samples both;
        for (std::size_t i = n; i < std::min(n + piece, s.size()); ++i) for (auto& side : s.sides) both.push_back(side[i]);
        auto frames = sf_count_t(both.size() / 2);
        isWritten &= sf_writef_float(out, both.data(), frames) == frames;
    }
    if (sf_close(out) != 0 || !isWritten) fail(file.string() + " can't be written");
}

// ---- all together

// What the voices play, in the room. Those that join later are played apart, so that they can.
Stereo perform(const Tune& tune, bool joinsLater, float& end) {
    Stereo s;
    Samples room;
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
            room.resize(s.size());
            float place = isMany ? (side ? 0.7f : -0.7f) : player.instrument.side, left = std::cos(turn / 8 * (1 + place)), right = std::sin(turn / 8 * (1 + place));
            for (std::size_t n = 0; n < voice.size(); ++n) {
                s.sides[0][n] += level * left * voice[n];
                s.sides[1][n] += level * right * voice[n];
                room[n] += level * voice[n];
            }
        }
    }
    s.resize(std::max(s.size(), std::size_t(end * rate)) + std::size_t(tune.get("echo") > 0 ? rate * 1.2f : 0));
    if (tune.get("echo") > 0) addRoom(s, room, tune.get("echo"));
    return s;
}

// What rings beyond a loop's end is heard at its beginning.
void closeLoop(Stereo& s, std::size_t end) {
    for (auto& side : s.sides) for (std::size_t i = end; i < side.size(); ++i) side[i % end] += side[i];
    s.resize(end);
}

// An effect that nobody hears any more is over: the next tap may come soon.
void endSoon(Stereo& s) {
    auto& side = s.sides[0];
    while (s.size() > 1 && std::abs(side.back()) < 0.004f) s.resize(s.size() - 1);
    for (std::size_t i = 0, fade = std::min<std::size_t>(side.size(), rate / 20); i < fade; ++i) side[side.size() - 1 - i] *= float(i) / float(fade);
}

// Peaks are rounded off, not cut.
float rounded(float v) {
    float size = std::abs(v);
    return size < 0.5f ? v : std::copysign(0.5f + 0.4f * std::tanh((size - 0.5f) / 0.4f), v);
}

void make(const Tune& tune, const std::filesystem::path& folder) {
    bool loops = tune.get("loop") > 0;
    float gain = 0;
    for (bool joinsLater : {false, true}) {
        if (joinsLater && !tune.grows()) break;
        float seconds = 0;
        auto s = perform(tune, joinsLater, seconds);
        bool isMusic = seconds > 10;
        if (!isMusic) for (std::size_t n = 0; n < s.size(); ++n) {           // one channel: it may stand somewhere in the world
            s.sides[0][n] = (s.sides[0][n] + s.sides[1][n]) * 0.7071f;
            s.sides[1][n] = 0;
        }
        if (loops) closeLoop(s, std::size_t(seconds * rate));
        if (!joinsLater) gain = std::pow(10.f, (-15 + 20 * std::log10(tune.get("loudness")) - loudnessOf(s)) / 20);
        s.change([gain](float v) { return rounded(gain * v); });
        if (!isMusic && !loops) endSoon(s);
        auto file = folder / (tune.name + (joinsLater ? "_More" : "") + (tune.take > 0 ? "_" + std::to_string(tune.take + 1) : ""));
        std::filesystem::create_directories(folder);
        std::filesystem::remove(file.string() + (isMusic ? ".wav" : ".ogg"));  // of an older build
        isMusic ? writeMusic(file.string() + ".ogg", s) : writeEffect(file.string() + ".wav", s.sides[0]);
    }
}

// What an older build made and this one doesn't: the game would go on playing it.
void removeOld(const Tune& tune, const std::filesystem::path& folder) {
    std::filesystem::remove(folder / (tune.name + "_" + std::to_string(int(tune.get("takes")) + 1) + ".wav"));
    if (!tune.grows()) std::filesystem::remove(folder / (tune.name + "_More.ogg"));
}

// ---- reading a file of notes

class Reader {
public:
    struct Found { int line; Tune tune; };
    std::vector<Found> found;

    explicit Reader(const std::string& file) {
        std::ifstream in(file);
        if (!in) fail(file + " can't be read");
        std::string line;
        for (int number = 1; std::getline(in, line); ++number) {
            if (auto hash = line.find(" # "); hash != line.npos) line.resize(hash);
            auto words = wordsOf(line);
            if (words.empty() || line[0] == '#') continue;
            try {
                if (line[0] != ' ') begin(words, number);
                else if (found.empty()) fail("a voice needs a sound above it");
                else add(words, line);
            } catch (std::exception& e) {
                fail(file + ":" + std::to_string(number) + ": " + e.what());
            }
        }
    }

private:
    using Words = std::vector<std::string>;

    // At the margin: a sound with its settings, or a motif.
    void begin(const Words& words, int number) {
        if (words[0] == "motif") {
            if (words.size() < 3) fail("a motif has a name and notes");
            motifs[words[1]] = Words(words.begin() + 2, words.end());
            return;
        }
        found.push_back({number, {}});
        hasOwnVoices = true;
        auto& tune = found.back().tune;
        for (std::size_t i = 1; i < words.size(); ++i) {
            auto equals = words[i].find('=');
            auto key = words[i].substr(0, equals), value = equals == key.npos ? "" : words[i].substr(equals + 1);
            auto setting = tune.settings.find(key);
            if (key == "key") tune.key = value;
            else if (key == "like") like(tune, value);
            else if (setting == tune.settings.end()) fail("a sound has no " + words[i]);
            else setting->second = (key == "tempo" || key == "bar" ? lengthOf : numberOf)(value);
        }
        tune.name = words[0];
    }
    // Another one's parts and settings, with its voices as long as it has none of its own.
    void like(Tune& tune, const std::string& name) {
        auto other = std::find_if(found.begin(), found.end(), [&](auto& f) { return f.tune.name == name; });
        if (other == found.end()) fail("there is no " + name + " above it");
        tune = other->tune;
        hasOwnVoices = false;
    }

    // Indented: the order of the parts, a part's chords, key, tempo or one of its lines, or a voice.
    void add(const Words& words, const std::string& line) {
        auto& tune = found.back().tune;
        if (words[0] == "plays") {
            tune.order = Words(words.begin() + 1, words.end());
            for (auto& part : tune.order) if (!tune.parts.contains(part)) fail("there is no part " + part);
        } else if (words.size() > 2 && words[1] == "=") tune.parts[words[0]].chords = chords(tune, words);
        else if (words.size() == 4 && words[1] == "key") tune.parts[words[0]].key = words[3];
        else if (words.size() == 4 && words[1] == "tempo") tune.parts[words[0]].tempo = lengthOf(words[3]);
        else if (words.size() > 3 && words[2] == "=") tune.parts[words[0]].lines[words[1]] = bars(tune, words);
        else addVoice(tune, words, line);
    }

    void addVoice(Tune& tune, const Words& words, const std::string& line) {
        Voice voice;
        if (tune.order[0].empty()) voice.text = line;
        else {
            std::size_t i = voice.joinsLater = words[0] == "+";
            for (Dynamic level; i < words.size() && readDynamic(words[i], level); ++i) voice.levels.push_back(level);
            if (voice.levels.size() != tune.order.size()) fail("it has " + std::to_string(voice.levels.size()) + " levels for " + std::to_string(tune.order.size()) + " parts");
            for (; i < words.size(); ++i) voice.text += words[i] + " ";
        }
        Player(tune, voice);                           // fails here, where the line is known
        if (!std::exchange(hasOwnVoices, true)) tune.voices.clear();
        tune.voices.push_back(voice);
    }

    // "verse:6" among them is how another part begins; % is the bar before, once more.
    Words chords(const Tune& tune, const Words& words) {
        Words all;
        for (std::size_t i = 2; i < words.size(); ++i) {
            if (words[i] == "|") continue;
            if (words[i] == "%") all.push_back(all.empty() ? noBarBefore() : all.back());
            else if (auto other = quoted(tune, words[i]); other.part) for (std::size_t b = 0; b < other.bars; ++b) all.push_back(other.part->chords.at(b));
            else all.push_back(known(words[i]));
        }
        return all;
    }
    [[noreturn]] static std::string noBarBefore() { fail("% has no bar before it"); }
    static const std::string& known(const std::string& bar) {
        for (auto& name : wordsOf(bar, ',')) if (name != ".") chordOf(name);
        return bar;
    }

    Words bars(const Tune& tune, const Words& words) {
        Words all(1);
        for (std::size_t i = 3; i < words.size(); ++i) {
            auto& word = words[i];
            if (word == "|") all.emplace_back();
            else if (word == "%") all.back() = all.size() < 2 ? noBarBefore() : all[all.size() - 2];
            else if (word.ends_with("bars")) {                         // of rest
                auto count = std::clamp<std::size_t>(std::size_t(lengthOf(word.substr(0, word.size() - 4))), 1, 100);
                all.back() = ".:" + std::to_string(tune.get("bar"));
                all.resize(all.size() + count - 1, all.back());
            } else if (auto sign = std::min(word.find_first_of("+-", 1), word.size()); motifs.contains(word.substr(0, sign))) {
                int steps = sign < word.size() ? int(numberOf(word.substr(sign))) : 0;
                for (auto& note : motifs[word.substr(0, sign)]) note == "|" ? void(all.emplace_back()) : void(all.back() += moved(note, steps) + " ");
            } else if (auto other = quoted(tune, word); other.part) {
                auto line = other.part->lines.find(words[1]);
                if (line == other.part->lines.end() || line->second.size() < other.bars) fail("there is no " + words[1] + " in " + word);
                for (std::size_t b = 0; b < other.bars; ++b) {
                    if (b > 0) all.emplace_back();
                    all.back() = line->second.at(b);
                }
            } else all.back() += word + " ";
        }
        return all;
    }
    // So many steps up the scale.
    static std::string moved(std::string note, int steps) {
        if (!std::isdigit(note[0])) return note;
        int number = note[0] - '1' + steps, octaves = number >= 0 ? number / 7 : -((6 - number) / 7);
        note[0] = char('1' + number - octaves * 7);
        return note.insert(1, std::string(std::size_t(std::abs(octaves)), octaves > 0 ? '\'' : ','));
    }
    struct Quoted { const Part* part = nullptr; std::size_t bars = 0; };
    static Quoted quoted(const Tune& tune, const std::string& word) {
        auto colon = word.find(':');
        auto part = tune.parts.find(word.substr(0, colon));
        if (part == tune.parts.end() || part->first.empty()) return {};
        auto all = part->second.chords.size(), bars = colon == word.npos ? all : std::size_t(lengthOf(word.substr(colon + 1)));
        if (bars < 1 || bars > all) fail(part->first + " has " + std::to_string(all) + " bars");
        return {&part->second, bars};
    }

    std::map<std::string, Words> motifs;
    bool hasOwnVoices = true;                          // the last one that began
};

// On all cores.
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
}

}

int main(int count, char** words) {
    if (count != 3) return std::cerr << "sounds FILE FOLDER\n", 2;
    try {
        makeAll(Reader(words[1]).found, words[1], words[2]);
    } catch (std::exception& e) {
        std::cerr << e.what() << "\n";
        return 1;
    }
}
