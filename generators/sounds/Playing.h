// Turns notes into samples, and measures how loud they sound.
#pragma once
#include "generators/sounds/Instruments.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <random>
#include <utility>

inline float chance(std::mt19937& random) { return float(random()) / 2147483648.f - 1; }      // random number from -1 to 1
inline float hertzOf(float pitch) { return 16.3516f * std::exp2(pitch / 12); }

// Noise in a band around a frequency
struct NoiseBand {
    std::mt19937& random;
    float low = 0, band = 0;
    float next(float f) {                              // f is 2 sin(pi * frequency / sample rate)
        float before = band;
        low += f * band;
        band += f * (chance(random) - low - 0.9f * band);
        return 0.5f * (band + before);                 // removes the highest frequencies, which this filter lets through: they hiss
    }
};

// `start` and `length` are in seconds, `pitch` in half-tones above c0. A `force` of 1 is loud. Softer notes are duller, too.
struct Note { float start, length, pitch, force; };

inline float envelope(const Instrument& i, float t, float length) {
    float level = i.sustain + (1 - i.sustain) * std::exp(-std::max(0.f, t - i.attack) / i.decay);
    if (t < i.attack) level *= t / i.attack;
    return t > length ? level * std::max(0.f, 1 - (t - length) / i.release) : level;
}

// Adds the sound of a plucked string. The samples of `string` are its shape. They are played in a circle, and become weaker with each
// round.
inline void pluck(Samples& to, const Instrument& i, const Note& note) {
    float period = float(rate) / hertzOf(note.pitch) - 0.5f, rings = i.decay * std::clamp(1.6f - note.pitch / 90, 0.3f, 1.2f);
    auto whole = std::size_t(period);
    float part = period - float(whole), tuning = (1 - part) / (1 + part), loss = std::pow(0.001f, period / (rate * rings));
    Samples string(std::max<std::size_t>(whole, 2));
    constexpr float pluckPosition = 0.2f;
    for (std::size_t n = 0; n < string.size(); ++n)
        string[n] = float(n) < pluckPosition * float(string.size()) ? 1 - pluckPosition : -pluckPosition;
    float before = 0, softness = std::clamp(0.86f - 0.24f * note.force, 0.5f, 0.9f);
    for (int round = 0; round < 4; ++round) for (auto& s : string) s = before = softness * before + (1 - softness) * s;
    auto at = std::size_t(note.start * rate), all = std::size_t((note.length + i.release) * rate);
    if (to.size() < at + all) to.resize(at + all);
    // The filter starts as if the string had already been played once. Otherwise the first round would end with a click.
    float last = before = string.back(), lastOutput = last;
    for (std::size_t n = 0; n < all; ++n) {
        auto& sample = string[n % string.size()];
        float t = float(n) / rate, now = sample, dull = 0.5f * (now + last) * loss;
        last = now;
        // An allpass filter delays the signal by the fraction of a sample that the period has.
        float next = tuning * (dull - lastOutput) + before;
        before = dull;
        lastOutput = next;
        sample = next;
        to[at + n] += 2.2f * note.force * now * std::min(t / 0.002f, 1.f)
            * (t > note.length ? std::max(0.f, 1 - (t - note.length) / i.release) : 1);
    }
}

// Adds the noise with which a note begins, because a mallet, finger or key touches the instrument. Without it, music sounds dull.
inline void knock(Samples& to, float start, float loudness, std::mt19937& random) {
    constexpr float hertz = 5200, seconds = 0.03f, fades = 0.006f;
    const float f = 2 * std::sin(twoPi / 2 * hertz / rate);
    auto at = std::size_t(start * rate), all = std::size_t(seconds * rate);
    if (to.size() < at + all) to.resize(at + all);
    NoiseBand noise{random};
    for (std::size_t n = 0; n < all; ++n) to[at + n] += loudness * noise.next(f) * std::exp(-float(n) / (fades * rate));
}

// Adds one note. If the instrument has no `sustain`, such as a bell, even a short note rings until it has faded. Plucked strings are an
// exception: their notes end on time.
inline void play(Samples& to, const Instrument& i, Note note, std::mt19937& random) {
    constexpr int block = 32;                          // samples between two updates of the envelope
    if (i.knock > 0) knock(to, note.start, i.knock * note.force, random);
    if (i.isPlucked) return pluck(to, i, note);
    if (i.sustain == 0) note.length = std::max(note.length, i.attack + i.decay * 4);
    auto at = std::size_t(note.start * rate), all = std::size_t((note.length + i.release) * rate) / block * block;
    if (to.size() < at + all) to.resize(at + all);
    std::vector<float> phases(i.partials.size()), levels(phases.size());
    if (i.players > 1) for (auto& phase : phases) phase = 0.5f + 0.5f * chance(random);
    NoiseBand noise{random};
    float hertz = hertzOf(note.pitch), loudness = 0, beat = i.players > 1 ? chance(random) : 0;
    for (std::size_t n = 0; n < all; n += block) {
        float t = float(n) / rate, nextLevel = envelope(i, t + float(block) / rate, note.length),
              pitchOffset = i.slide * std::max(0.f, 1 - t / std::max(i.slideTime, 0.001f));
        if (i.vibrato > 0) pitchOffset += i.vibrato * std::clamp(t * 3 - 0.3f, 0.f, 1.f) * std::sin(twoPi * (5 + 0.4f * beat) * t + beat);
        float pitch = hertz * std::exp2(pitchOffset / 12),
              brightness = std::log2(std::max(note.force * (i.sustain > 0 ? nextLevel : 1), 0.001f));
        for (std::size_t p = 0; p < phases.size(); ++p) {
            auto& partial = i.partials[p];
            float angle = twoPi * pitch * partial.ratio / rate;
            if (angle > twoPi * 0.42f) continue;
            float level = partial.level
                * std::exp2(0.2f * std::min(partial.ratio - 1, 5.f) * brightness - 1.44f * t * (partial.fade - 1) / i.decay) * nextLevel;
            float gain = levels[p], step = (level - gain) / block, twice = 2 * std::cos(angle);
            float now = std::sin(twoPi * phases[p]), before = std::sin(twoPi * phases[p] - angle);
            for (int b = 0; b < block; ++b, gain += step) {            // each sample of a sine is computed from the two before it
                to[at + n + std::size_t(b)] += 0.5f * note.force * gain * now;
                before = std::exchange(now, twice * now - before);
            }
            levels[p] = level;
            phases[p] += block * pitch * partial.ratio / rate;
            phases[p] -= std::floor(phases[p]);
        }
        if (i.noise > 0) {
            float hiss = i.noiseFrom * std::pow(i.noiseTo / i.noiseFrom, std::min(t / std::max(note.length, 0.01f), 1.f)),
                  f = 2 * std::sin(twoPi / 2 * std::min(hiss, rate * 0.24f) / rate);
            for (int b = 0; b < block; ++b)
                to[at + n + std::size_t(b)] += i.noise * note.force * noise.next(f) * std::lerp(loudness, nextLevel, float(b) / block);
        }
        loudness = nextLevel;
    }
}

// ---- loudness

struct Stereo {
    std::array<Samples, 2> sides;
    std::size_t size() const { return sides[0].size(); }
    void resize(std::size_t size) { for (auto& s : sides) s.resize(size); }
    template<class F> void change(const F& f) { for (auto& side : sides) for (auto& s : side) s = f(s); }
};

// The K-weighting filter of loudness meters. It hears as an ear does: high frequencies count more, very low ones hardly at all.
struct HearingFilter {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double hear(double x) {
        double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1; x1 = x; y2 = y1; y1 = y;
        return y;
    }
    static HearingFilter highs() {
        double k = std::tan(std::numbers::pi * 1681.974450955533 / rate), q = 0.7071752369554196, h = std::pow(10, 3.999843853973347 / 20),
               b = std::pow(h, 0.4996667741545416), a = 1 + k / q + k * k;
        return {
            (h + b * k / q + k * k) / a, 2 * (k * k - h) / a, (h - b * k / q + k * k) / a, 2 * (k * k - 1) / a, (1 - k / q + k * k) / a};
    }
    static HearingFilter lows() {
        double k = std::tan(std::numbers::pi * 38.13547087602444 / rate), q = 0.5003270373238773, a = 1 + k / q + k * k;
        return {1, -2, 1, 2 * (k * k - 1) / a, (1 - k / q + k * k) / a};
    }
};

// Returns the loudness in decibels. Moments that are much softer than the rest don't count.
inline float loudnessOf(const Stereo& s) {
    constexpr std::size_t hop = rate / 10, hops = 2;           // measures 0.2 seconds at a time, because shorter sounds seem softer
    std::vector<double> powers(s.size() / hop + hops);
    for (auto& side : s.sides) {
        auto highs = HearingFilter::highs(), lows = HearingFilter::lows();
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

// Plays all notes of a voice. If it has several players, each of them is a little late and out of tune.
inline Samples playAll(const Instrument& i, const std::vector<Note>& notes, std::uint32_t seed) {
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

// Returns the gain that makes a voice as loud as all others, whatever its instrument and pitch are.
inline float balance(const Instrument& i, const std::vector<Note>& notes) {
    if (notes.empty()) return 1;
    float pitch = 0;
    for (auto& note : notes) pitch += note.pitch / float(notes.size());
    Stereo one{{playAll(i, {{0, 0.5f, pitch, 0.8f}}, 1), {}}};
    one.sides[1] = Samples(one.size());
    return std::pow(10.f, (-20 - loudnessOf(one)) / 20);
}
