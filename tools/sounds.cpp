// Makes the game's sounds when it is built: sounds FILE FOLDER writes one WAV for each sound that the file describes.
// docs/sounds.md tells how they are written.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <numbers>
#include <random>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace {

constexpr int rate = 32000;
constexpr float turn = 2 * std::numbers::pi_v<float>;
using Samples = std::vector<float>;

// ---- instruments

struct Partial { float ratio, level, fade; };          // times the note's frequency; how loud; how much faster it dies away

// How one note sounds. Times in seconds, pitches in half-tones.
struct Instrument {
    std::vector<Partial> partials;
    float attack = 0.004f, decay = 0.4f, sustain = 0, release = 0.05f;       // decay: until a third is left, down to `sustain`
    float vibrato = 0;                                 // half-tones, five times a second
    float slide = 0, slideTime = 0.1f;                 // begins so much higher or lower
    float noise = 0, noiseFrom = 4000, noiseTo = 4000; // level; the filter's pitch in Hz, from begin to end
    bool isPlucked = false;                            // a string: the partials are ignored
};

const std::map<std::string, Instrument> instruments{
    {"marimba", {{{1, 1, 1}, {4, 0.25f, 4}, {9.2f, 0.06f, 9}}, 0.002f, 0.28f}},
    {"wood", {{{1, 1, 1}, {2.7f, 0.3f, 3}}, 0.001f, 0.07f, 0, 0.02f, 0, 4, 0.01f}},
    {"bell", {{{1, 1, 1}, {2, 0.35f, 1.6f}, {3.01f, 0.18f, 2.5f}, {5.4f, 0.08f, 5}}, 0.002f, 0.7f, 0, 0.3f}},
    {"box", {{{1, 1, 1}, {3, 0.22f, 3}, {6.1f, 0.05f, 8}}, 0.002f, 0.5f, 0, 0.25f}},
    {"guitar", {{}, 0.001f, 0.9f, 0, 0.08f, 0, 0, 0.1f, 0, 0, 0, true}},
    {"bass", {{{1, 1, 1}, {2, 0.3f, 2}, {3, 0.08f, 3}}, 0.006f, 0.5f, 0.35f, 0.06f}},
    {"strings", {{{1, 1, 1}, {2, 0.4f, 1}, {3, 0.22f, 1}, {4, 0.1f, 1}, {1.004f, 0.6f, 1}}, 0.16f, 0.5f, 0.8f, 0.3f, 0.08f}},
    {"flute", {{{1, 1, 1}, {2, 0.18f, 1}, {3, 0.05f, 1}}, 0.04f, 0.3f, 0.8f, 0.1f, 0.12f, 0, 0.1f, 0.03f, 3000, 3000}},
    {"whistle", {{{1, 1, 1}, {2, 0.04f, 1}}, 0.03f, 0.3f, 0.85f, 0.08f, 0.2f, -1, 0.05f}},
    {"clarinet", {{{1, 1, 1}, {3, 0.4f, 1}, {5, 0.16f, 1}, {7, 0.05f, 1}}, 0.03f, 0.3f, 0.75f, 0.07f, 0.06f}},
    {"bassoon", {{{1, 0.7f, 1}, {2, 0.8f, 1}, {3, 0.5f, 1}, {4, 0.2f, 1}, {5, 0.1f, 1}}, 0.025f, 0.25f, 0.6f, 0.06f, 0.05f}},
    {"brass", {{{1, 0.8f, 1}, {2, 0.6f, 1}, {3, 0.42f, 1}, {4, 0.24f, 1.2f}, {5, 0.12f, 1.5f}}, 0.035f, 0.4f, 0.7f, 0.1f, 0.05f, -0.6f, 0.05f}},
    {"choir", {{{1, 1, 1}, {2, 0.3f, 1}, {1.006f, 0.7f, 1}, {0.994f, 0.7f, 1}, {3, 0.08f, 1}}, 0.25f, 0.5f, 0.85f, 0.4f, 0.12f}},
    {"kick", {{{1, 1, 1}}, 0.002f, 0.11f, 0, 0.03f, 0, 22, 0.045f}},
    {"tom", {{{1, 1, 1}, {1.6f, 0.3f, 2}}, 0.002f, 0.18f, 0, 0.05f, 0, 7, 0.06f}},
    {"snare", {{{1, 0.35f, 2}}, 0.001f, 0.09f, 0, 0.03f, 0, 3, 0.03f, 0.5f, 2600, 1800}},
    {"brush", {{}, 0.012f, 0.07f, 0, 0.04f, 0, 0, 0, 0.5f, 3600, 2800}},
    {"hat", {{}, 0.001f, 0.025f, 0, 0.01f, 0, 0, 0, 0.5f, 6500, 6500}},
    {"shaker", {{}, 0.02f, 0.03f, 0, 0.02f, 0, 0, 0, 0.45f, 5200, 5200}},
    {"clap", {{}, 0.001f, 0.06f, 0, 0.03f, 0, 0, 0, 0.6f, 1500, 1300}},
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

// A band of noise around a pitch.
struct NoiseBand {
    std::mt19937 random{7};
    float low = 0, band = 0;
    float next(float hertz) {
        float in = float(random()) / 2147483648.f - 1, f = 2 * std::sin(turn / 2 * std::min(hertz, rate * 0.24f) / rate);
        low += f * band;
        band += f * (in - low - 0.9f * band);
        return band;
    }
};

float envelope(const Instrument& i, float t, float length) {
    float level = i.sustain + (1 - i.sustain) * std::exp(-std::max(0.f, t - i.attack) / i.decay);
    if (t < i.attack) level *= t / i.attack;
    return t > length ? level * std::max(0.f, 1 - (t - length) / i.release) : level;
}

void pluck(Samples& to, std::size_t at, float hertz, float length, float release, float level) {
    std::mt19937 random(5);
    auto period = std::size_t(float(rate) / hertz);
    Samples string(std::max<std::size_t>(period, 2));
    float before = 0;
    for (auto& s : string) before = s = 0.55f * before + 0.45f * (float(random()) / 2147483648.f - 1);
    std::size_t all = std::size_t((length + release) * rate);
    for (std::size_t n = 0; n < all && at + n < to.size(); ++n) {
        auto& here = string[n % string.size()];
        float t = float(n) / rate, now = here;
        here = 0.996f * 0.5f * (here + string[(n + 1) % string.size()]);
        to[at + n] += 1.9f * level * now * std::min(t / 0.002f, 1.f) * (t > length ? std::max(0.f, 1 - (t - length) / release) : 1);
    }
}

// Adds one note. A short one of a bell still rings.
void play(Samples& to, const Instrument& i, float start, float hertz, float length, float level) {
    auto at = std::size_t(start * rate);
    if (i.sustain == 0) length = std::max(length, i.attack + i.decay * 4);
    if (i.isPlucked) return pluck(to, at, hertz, length, i.release, level);
    auto all = std::size_t((length + i.release) * rate);
    if (to.size() < at + all) to.resize(at + all);
    std::vector<float> phases(i.partials.size());
    NoiseBand noise;
    for (std::size_t n = 0; n < all; ++n) {
        float t = float(n) / rate, high = i.slide * std::max(0.f, 1 - t / std::max(i.slideTime, 0.001f));
        if (i.vibrato > 0) high += i.vibrato * std::min(t * 3, 1.f) * std::sin(turn * 5 * t);
        float now = hertz * std::exp2(high / 12), sum = 0;
        for (std::size_t p = 0; p < phases.size(); ++p) {
            auto& partial = i.partials[p];
            if (now * partial.ratio > rate * 0.45f) continue;
            phases[p] += now * partial.ratio / rate;
            phases[p] -= std::floor(phases[p]);
            sum += partial.level * std::sin(turn * phases[p]) * (partial.fade == 1 ? 1 : std::exp(-t * (partial.fade - 1) / i.decay));
        }
        if (i.noise > 0) sum += i.noise * 2 * noise.next(i.noiseFrom * std::pow(i.noiseTo / i.noiseFrom, std::min(t / std::max(length, 0.01f), 1.f)));
        to[at + n] += 0.5f * level * sum * envelope(i, t, length);
    }
}

// ---- notation

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error(what); }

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
float hertzOf(int pitch) { return 16.3516f * std::exp2(float(pitch) / 12); }

// "Am", "F", "G7", "Bdim": its notes from the root on, one octave.
std::vector<int> chordOf(const std::string& name) {
    std::string root(1, char(std::tolower(name[0])));
    std::size_t at = 1;
    if (at < name.size() && (name[at] == '#' || name[at] == 'b')) root += name[at++];
    int base = pitchOf(root + "0");
    auto kind = name.substr(at);
    static const std::map<std::string, std::vector<int>> kinds{{"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}}, {"maj7", {0, 4, 7, 11}},
        {"dim", {0, 3, 6}}, {"sus", {0, 5, 7}}, {"6", {0, 4, 7, 9}}, {"add9", {0, 4, 7, 14}}};
    auto found = kinds.find(kind);
    if (found == kinds.end()) fail("there is no chord " + name);
    std::vector<int> notes;
    for (int step : found->second) notes.push_back(base + step);
    return notes;
}

struct Tune {
    std::string name;
    std::map<std::string, float> settings{{"tempo", 120}, {"loudness", 0.5f}, {"loop", 0}, {"echo", 0.12f}, {"bar", 4}};
    std::vector<std::string> chords;
    std::vector<std::string> lines;
};

struct Line {
    const Tune& tune;
    Samples& to;
    Instrument instrument;
    float step = 1, level = 1, octave = 4;
    int times = 1;

    float beat() const { return 60 / tune.settings.at("tempo"); }

    // One word: notes that sound together, how many steps they last, and ! when they are accented: "c4+e4:2!".
    float word(std::string word, float at, const std::vector<int>* chord) {
        bool isLoud = word.ends_with('!');
        if (isLoud) word.pop_back();
        float steps = 1;
        if (auto colon = word.find(':'); colon != word.npos) {
            steps = lengthOf(word.substr(colon + 1));
            word.resize(colon);
        }
        float length = steps * step * beat();
        std::istringstream notes(word);
        for (std::string note; std::getline(notes, note, '+');) {
            if (note == "." || note == "-") continue;
            int pitch = note == "x" ? int(octave * 12) : chord ? degree(note, *chord) : pitchOf(note);
            play(to, instrument, at, hertzOf(pitch), length * 0.96f, level * (isLoud ? 1.35f : 1));
        }
        return length;
    }
    // The first note of the chord is 1; after the last one comes the first again, an octave higher.
    int degree(const std::string& text, const std::vector<int>& chord) const {
        int number = int(numberOf(text)) - 1, size = int(chord.size());
        int octaves = number >= 0 ? number / size : -((size - 1 - number) / size);
        return chord[std::size_t(number - octaves * size)] % 12 + 12 * (int(octave) + octaves) + (chord[std::size_t(number - octaves * size)] / 12 - chord[0] / 12) * 12;
    }
    void read(const std::string& text) {
        std::istringstream in(text);
        std::string word;
        in >> word;
        bool followsChords = word == "~";
        if (followsChords) in >> word;
        auto known = instruments.find(word);
        if (known == instruments.end()) fail("there is no instrument " + word);
        instrument = known->second;
        std::vector<std::string> words;
        while (in >> word) {
            if (word == "|") continue;
            auto equals = word.find('=');
            if (equals == word.npos) { words.push_back(word); continue; }
            auto key = word.substr(0, equals);
            float value = numberOf(word.substr(equals + 1));
            if (key == "step") step = lengthOf(word.substr(equals + 1));
            else if (key == "level") level = value;
            else if (key == "octave") octave = value;
            else if (key == "times") times = int(value);
            else if (key == "decay") instrument.decay = value;
            else if (key == "attack") instrument.attack = value;
            else if (key == "slide") instrument.slide = value;
            else if (key == "slidetime") instrument.slideTime = value;
            else fail("a voice has no " + key);
        }
        float at = 0;
        if (followsChords && (words.empty() || tune.chords.empty())) fail("a voice with ~ needs chords above it, and notes");
        for (int round = 0; round < times; ++round) {
            if (at > 1200) fail("it lasts longer than 20 minutes");
            if (!followsChords) for (auto& w : words) at += this->word(w, at, nullptr);
            else for (std::size_t c = 0; c < tune.chords.size(); ++c) {
                auto chord = chordOf(tune.chords[c]);
                float end = at + tune.settings.at("bar") * beat();
                for (std::size_t i = 0; at < end - 0.001f; ++i) at += this->word(words[i % words.size()], at, &chord);
                at = end;
            }
        }
        length = std::max(length, at);
    }
    float length = 0;
};

// ---- the room, and the file

// A few soft reflections. In a loop, what rings beyond the end is heard at its beginning.
void addEcho(Samples& s, float amount) {
    if (amount <= 0) return;
    Samples wet(s.size());
    for (int delay : {947, 1327, 1693, 2131}) {
        Samples comb(s);
        float dampened = 0;
        for (std::size_t i = std::size_t(delay); i < comb.size(); ++i) {
            dampened = 0.6f * dampened + 0.4f * comb[i - std::size_t(delay)];
            comb[i] += 0.78f * dampened;
        }
        for (std::size_t i = 0; i < s.size(); ++i) wet[i] += (comb[i] - s[i]) * 0.25f;
    }
    for (std::size_t i = 0; i < s.size(); ++i) s[i] += amount * 4 * wet[i];
}

// As loud as it is heard to be, not as its highest peak is.
void setLoudness(Samples& s, float wanted) {
    float loudest = 0, peak = 0;
    constexpr std::size_t window = rate / 10;
    for (std::size_t start = 0; start < s.size(); start += window / 2) {
        float sum = 0;
        auto end = std::min(start + window, s.size());
        for (auto i = start; i < end; ++i) sum += s[i] * s[i];
        loudest = std::max(loudest, std::sqrt(sum / float(window)));
    }
    for (float v : s) peak = std::max(peak, std::abs(v));
    if (loudest <= 0) fail("it is silent");
    float by = std::min(0.35f * wanted / loudest, 0.95f / peak);
    for (float& v : s) v *= by;
}

void write(const std::filesystem::path& file, const Samples& s) {
    std::string bytes;
    auto put = [&](std::uint32_t value, int count) { for (; count > 0; --count, value >>= 8) bytes += char(value & 255); };
    bytes = "RIFF";
    put(std::uint32_t(36 + s.size() * 2), 4);
    bytes += "WAVEfmt ";
    put(16, 4); put(1, 2); put(1, 2); put(rate, 4); put(rate * 2, 4); put(2, 2); put(16, 2);
    bytes += "data";
    put(std::uint32_t(s.size() * 2), 4);
    for (float v : s) put(std::uint32_t(std::int32_t(std::lround(std::clamp(v, -1.f, 1.f) * 32767))), 2);
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    if (!out.write(bytes.data(), std::streamsize(bytes.size()))) fail(file.string() + " can't be written");
}

void make(const Tune& tune, const std::filesystem::path& folder) {
    Samples s;
    float length = 0;
    for (auto& text : tune.lines) {
        Line line{tune, s, {}};
        s.resize(std::max<std::size_t>(s.size(), rate / 4));
        line.read(text);
        if (s.size() < std::size_t(line.length * rate)) s.resize(std::size_t(line.length * rate));
        length = std::max(length, line.length);
    }
    bool loops = tune.settings.at("loop") > 0;
    auto end = std::size_t(length * rate);
    s.resize(s.size() + rate / 2);
    addEcho(s, tune.settings.at("echo"));
    if (loops) {
        for (std::size_t i = end; i < s.size() && i - end < end; ++i) s[i - end] += s[i];
        s.resize(end);
    } else {
        while (s.size() > 1 && std::abs(s.back()) < 0.0008f) s.pop_back();
        for (std::size_t i = 0, fade = std::min<std::size_t>(s.size(), 300); i < fade; ++i) s[s.size() - 1 - i] *= float(i) / float(fade);
    }
    setLoudness(s, tune.settings.at("loudness"));
    write(folder / (tune.name + ".wav"), s);
}

// A sound begins at the margin, with its name and settings; its voices are indented.
std::vector<std::pair<int, Tune>> read(const std::string& file) {
    std::ifstream in(file);
    if (!in) fail("it can't be read");
    std::vector<std::pair<int, Tune>> tunes;
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        if (auto hash = line.find(" # "); hash != line.npos) line.resize(hash);
        if (line.empty() || line[0] == '#' || line.find_first_not_of(' ') == line.npos) continue;
        std::istringstream words(line);
        std::string word;
        if (line[0] != ' ') {
            tunes.emplace_back(number, Tune{});
            auto& tune = tunes.back().second;
            words >> tune.name;
            while (words >> word) {
                auto equals = word.find('=');
                auto setting = tune.settings.find(word.substr(0, equals));
                if (equals == word.npos || setting == tune.settings.end()) fail(std::to_string(number) + ": a sound has no " + word);
                bool isLength = setting->first == "tempo" || setting->first == "bar";
                setting->second = (isLength ? lengthOf : numberOf)(word.substr(equals + 1));
            }
            continue;
        }
        if (tunes.empty()) fail(std::to_string(number) + ": a voice needs a sound above it");
        words >> word;
        if (word == "chords") while (words >> word) tunes.back().second.chords.push_back(word);
        else tunes.back().second.lines.push_back(line);
    }
    return tunes;
}

}

int main(int count, char** words) {
    if (count != 3) return std::cerr << "sounds FILE FOLDER\n", 2;
    std::string place = words[1];
    try {
        for (auto& [line, tune] : read(words[1])) {
            place = std::string(words[1]) + ":" + std::to_string(line) + ": " + tune.name;
            make(tune, words[2]);
        }
    } catch (std::exception& e) {
        std::cerr << place << ": " << e.what() << "\n";
        return 1;
    }
}
