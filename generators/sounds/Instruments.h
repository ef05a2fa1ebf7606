// The instruments of the game's sounds: how each one sounds, and its place in the band. A new instrument is a row in `instruments` and, if
// the defaults don't suit it, in `seats`.
#pragma once
#include <map>
#include <numbers>
#include <stdexcept>
#include <string>
#include <vector>

constexpr int rate = 32000;                            // samples per second
constexpr float twoPi = 2 * std::numbers::pi_v<float>;
using Samples = std::vector<float>;

[[noreturn]] inline void fail(const std::string& what) { throw std::runtime_error(what); }

// An overtone: its frequency as a multiple of the note's, its loudness, and how much faster than the note it fades.
struct Partial { float ratio, level, fade; };

// How one note sounds. Times are in seconds, pitches in half-tones.
struct Instrument {
    std::vector<Partial> partials;
    // `decay` is the time after which a third of the sound above `sustain` is left.
    float attack = 0.004f, decay = 0.4f, sustain = 0, release = 0.05f;
    float vibrato = 0;                                 // depth of the vibrato in half-tones; its frequency is about 5 Hz
    // A note begins `slide` half-tones higher (or lower, if negative), and has its own pitch after `slideTime`.
    float slide = 0, slideTime = 0.1f;
    // `noise` is how loud the noise in the sound is. The other two are the frequency of the noise's filter in Hz, when the note begins and
    // ends.
    float noise = 0, noiseFrom = 4000, noiseTo = 4000;
    float knock = 0;                                   // loudness of the bright noise with which a mallet, finger or key begins a note
    bool isPlucked = false; // sounds like a plucked string; ignores `partials`. High notes fade sooner than `decay`
    float side = 0;                                    // `side` and `players` are copied from the instrument's Seat
    int players = 1;
};

inline const std::map<std::string, Instrument> instruments{
    {"marimba", {{{1, 1, 1}, {3.93f, 0.2f, 4}, {9.2f, 0.06f, 9}}, 0.002f, 0.3f, 0, 0.05f, 0, 0, 0, 0.05f, 900, 500, 0.25f}},
    {"wood", {{{1, 1, 1}, {2.7f, 0.3f, 3}}, 0.001f, 0.07f, 0, 0.02f, 0, 4, 0.01f}},
    {"bell",
        {{{1, 1, 1}, {2, 0.35f, 1.6f}, {3.01f, 0.14f, 2.5f}, {5.4f, 0.07f, 4}, {8.2f, 0.03f, 7}}, 0.002f, 0.7f, 0, 0.3f, 0, 0, 0, 0, 0, 0,
            0.12f}},
    {"box", {{{1, 1, 1}, {3, 0.18f, 3}, {6.1f, 0.06f, 6}, {10.3f, 0.02f, 9}}, 0.002f, 0.5f, 0, 0.25f, 0, 0, 0, 0, 0, 0, 0.2f}},
    {"piano",
        {{{1, 1, 1}, {2.001f, 0.42f, 1.3f}, {3.004f, 0.22f, 1.7f}, {4.01f, 0.12f, 2.2f}, {5.02f, 0.07f, 3}, {7.05f, 0.04f, 4},
             {9.1f, 0.02f, 5}, {1.0012f, 0.5f, 0.8f}},
            0.003f, 0.75f, 0.03f, 0.16f, 0, 0, 0, 0.03f, 500, 300, 0.18f}},
    {"guitar", {{}, 0.001f, 2.2f, 0, 0.12f, 0, 0, 0, 0, 0, 0, 0.35f, true}},
    {"harp", {{}, 0.001f, 3, 0, 0.5f, 0, 0, 0, 0, 0, 0, 0.25f, true}},
    {"ukulele", {{}, 0.001f, 0.9f, 0, 0.08f, 0, 0, 0, 0, 0, 0, 0.35f, true}},
    {"pizzicato", {{}, 0.001f, 0.7f, 0, 0.1f, 0, 0, 0, 0, 0, 0, 0.3f, true}},
    {"bass", {{{1, 1, 1}, {2, 0.35f, 2}, {3, 0.1f, 3}, {4, 0.03f, 4}}, 0.006f, 0.5f, 0.3f, 0.06f, 0, 0, 0, 0.02f, 400, 200}},
    {"tuba", {{{1, 1, 1}, {2, 0.55f, 1}, {3, 0.25f, 1}, {4, 0.08f, 1}}, 0.03f, 0.25f, 0.55f, 0.07f, 0, -0.5f, 0.04f, 0.01f, 300, 200}},
    {"strings",
        {{{1, 1, 1}, {2, 0.45f, 1}, {3, 0.28f, 1}, {4, 0.17f, 1}, {5, 0.1f, 1}, {6, 0.06f, 1}, {8, 0.035f, 1}, {11, 0.02f, 1}}, 0.14f, 0.6f,
            0.8f, 0.35f, 0.1f, 0, 0, 0.006f, 5000, 5000}},
    {"violin",
        {{{1, 1, 1}, {2, 0.5f, 1}, {3, 0.34f, 1}, {4, 0.2f, 1}, {5, 0.13f, 1}, {6, 0.08f, 1}, {8, 0.045f, 1}, {10, 0.025f, 1}}, 0.07f, 0.4f,
            0.8f, 0.14f, 0.16f, -0.3f, 0.05f, 0.016f, 5000, 4500}},
    {"flute",
        {{{1, 1, 1}, {2, 0.22f, 1}, {3, 0.09f, 1}, {4, 0.03f, 1}, {6, 0.01f, 1}}, 0.045f, 0.3f, 0.8f, 0.1f, 0.13f, -0.25f, 0.05f, 0.045f,
            5500, 4200}},
    {"whistle", {{{1, 1, 1}, {2, 0.05f, 1}, {3, 0.015f, 1}}, 0.035f, 0.3f, 0.85f, 0.09f, 0.2f, -0.8f, 0.05f, 0.03f, 5000, 4500}},
    {"clarinet",
        {{{1, 1, 1}, {2, 0.04f, 1}, {3, 0.38f, 1}, {5, 0.15f, 1}, {7, 0.06f, 1}, {9, 0.03f, 1}, {13, 0.012f, 1}}, 0.03f, 0.3f, 0.75f, 0.07f,
            0.05f, 0, 0, 0.016f, 4500, 4000}},
    {"bassoon",
        {{{1, 0.7f, 1}, {2, 0.8f, 1}, {3, 0.5f, 1}, {4, 0.2f, 1}, {5, 0.1f, 1}, {7, 0.05f, 1}, {10, 0.02f, 1}}, 0.025f, 0.25f, 0.6f, 0.06f,
            0.05f}},
    {"brass",
        {{{1, 0.9f, 1}, {2, 0.6f, 1}, {3, 0.38f, 1}, {4, 0.22f, 1.1f}, {5, 0.12f, 1.2f}, {6, 0.07f, 1.3f}, {8, 0.035f, 1.4f},
             {11, 0.015f, 1.5f}},
            0.035f, 0.4f, 0.7f, 0.1f, 0.05f, -0.6f, 0.05f}},
    {"horn",
        {{{1, 1, 1}, {2, 0.5f, 1}, {3, 0.22f, 1}, {4, 0.09f, 1}, {6, 0.03f, 1}, {9, 0.01f, 1}}, 0.06f, 0.4f, 0.75f, 0.16f, 0.04f, -0.3f,
            0.05f, 0.01f, 3500, 3000}},
    {"accordion",
        {{{1, 1, 1}, {1.007f, 0.8f, 1}, {2, 0.5f, 1}, {3, 0.3f, 1}, {4, 0.15f, 1}, {5, 0.09f, 1}, {7, 0.05f, 1}, {10, 0.025f, 1}}, 0.05f,
            0.3f, 0.85f, 0.08f}},
    {"choir", {{{1, 1, 1}, {2, 0.3f, 1}, {3, 0.1f, 1}, {5, 0.02f, 1}}, 0.25f, 0.5f, 0.85f, 0.45f, 0.12f, 0, 0.1f, 0.03f, 3800, 3800}},
    {"kick", {{{1, 1, 1}}, 0.002f, 0.11f, 0, 0.03f, 0, 22, 0.045f}},
    {"tom", {{{1, 1, 1}, {1.6f, 0.3f, 2}, {2.9f, 0.3f, 2}, {4.6f, 0.2f, 3}}, 0.002f, 0.18f, 0, 0.05f, 0, 7, 0.06f}},
    {"timpani",
        {{{1, 1, 1}, {1.5f, 0.5f, 1.5f}, {1.98f, 0.25f, 2}, {2.9f, 0.2f, 2}, {4.5f, 0.15f, 3}}, 0.003f, 0.5f, 0, 0.2f, 0, 1, 0.05f, 0.05f,
            300, 150}},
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
    {"thud", {{{1, 1, 1}, {2.7f, 0.3f, 2}, {4.8f, 0.25f, 3}}, 0.002f, 0.09f, 0, 0.03f, 0, 9, 0.04f, 0.3f, 1100, 300}},
    {"pop", {{{1, 1, 1}, {2, 0.1f, 2}}, 0.003f, 0.05f, 0, 0.02f, 0, -9, 0.035f}},
    {"drop", {{{1, 1, 1}, {2, 0.12f, 2}}, 0.004f, 0.16f, 0, 0.05f, 0, 7, 0.13f}},
    {"rise", {{{1, 1, 1}, {2, 0.15f, 1}}, 0.02f, 0.4f, 0.6f, 0.12f, 0, -12, 0.35f}},
    {"fall", {{{1, 1, 1}, {2, 0.2f, 1}}, 0.01f, 0.3f, 0.4f, 0.12f, 0, 12, 0.4f}},
};

// An instrument's place in the band
struct Seat {
    float octave = 4;                                  // the default octave of its notes
    float behind = 0.7f;                               // how loud the instrument is as an accompaniment
    float side = 0;                                    // position in stereo: -1 is left, 1 is right
    // 1: a single player, at `side`. More: the number of players on each side, who play the same notes, a little out of tune.
    int players = 1;
};
inline const std::map<std::string, Seat> seats{
    {"marimba", {4, 0.7f, 0.25f}},
    {"wood", {5, 0.4f, -0.3f}},
    {"bell", {5, 0.4f, 0.3f}},
    {"box", {5, 0.7f, -0.2f}},
    {"piano", {4, 0.7f, -0.1f}},
    {"guitar", {4, 0.7f, -0.4f}},
    {"harp", {4, 0.7f, 0.45f}},
    {"ukulele", {4, 0.7f, 0.4f}},
    {"pizzicato", {4, 0.7f, 0.2f, 2}},
    {"bass", {2, 0.8f}},
    {"tuba", {2, 0.7f, 0.2f}},
    {"strings", {4, 0.6f, 0, 2}},
    {"violin", {4, 0.7f, -0.35f}},
    {"flute", {5, 0.7f, -0.25f}},
    {"whistle", {5, 0.7f, 0.15f}},
    {"clarinet", {4, 0.7f, 0.25f}},
    {"bassoon", {3, 0.7f, 0.3f}},
    {"brass", {4, 0.5f, 0.1f}},
    {"horn", {4, 0.7f, 0.35f}},
    {"accordion", {4, 0.5f, -0.3f}},
    {"choir", {4, 0.6f, 0, 2}},
    {"kick", {3, 0.6f}},
    {"tom", {3, 0.55f, 0.3f}},
    {"timpani", {2, 0.6f, -0.3f}},
    {"snare", {4, 0.45f, -0.1f}},
    {"brush", {5, 0.45f, -0.15f}},
    {"hat", {5, 0.3f, 0.35f}},
    {"shaker", {5, 0.3f, 0.45f}},
    {"tambourine", {6, 0.3f, -0.45f}},
    {"triangle", {7, 0.25f, 0.5f}},
    {"clap", {4, 0.4f, -0.2f}},
    {"tick", {6, 0.35f, 0.4f}},
    {"wind", {4, 0.7f, 0, 2}},
    {"thud", {3}},
    {"pop", {5, 0.4f, -0.35f}},
    {"drop", {5, 0.4f, 0.35f}},
};
