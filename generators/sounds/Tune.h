// Reads the notation of sounds, and holds the tunes: parts with their chords, and the voices that play them. See docs/sounds.md.
#pragma once
#include "generators/sounds/Instruments.h"
#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <map>
#include <sstream>
#include <string>
#include <vector>

inline float numberOf(const std::string& text) {
    char* end = nullptr;
    float number = std::strtof(text.c_str(), &end);
    if (text.empty() || *end || !std::isfinite(number)) fail("'" + text + "' is no number");
    return number;
}
inline float lengthOf(const std::string& text) {
    float number = numberOf(text);
    if (number < 0.01f || number > 1000) fail("'" + text + "' is no length of time");
    return number;
}

inline std::vector<std::string> wordsOf(const std::string& text, char between = ' ') {
    std::vector<std::string> words;
    std::istringstream in(text);
    for (std::string word; std::getline(in, word, between);) if (!word.empty()) words.push_back(word);
    return words;
}

// Returns the pitch of a note such as "c5", "f#4" or "eb3", in half-tones above c0.
inline int pitchOf(const std::string& note) {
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

// A chord, such as "Am", "F", "G7" or "C/E": its notes from the root upwards, and its bass note, in half-tones above c0
struct Chord {
    std::vector<int> notes;
    int bass = 0;
};
inline int rootOf(const std::string& name, std::size_t& at) {
    std::string root(1, char(std::tolower(name[0])));
    at = 1;
    if (at < name.size() && (name[at] == '#' || name[at] == 'b')) root += name[at++];
    return pitchOf(root + "0");
}
inline Chord chordOf(const std::string& name) {
    static const std::map<std::string, std::vector<int>> kinds{{"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}},
        {"m7", {0, 3, 7, 10}}, {"maj7", {0, 4, 7, 11}}, {"dim", {0, 3, 6}}, {"dim7", {0, 3, 6, 9}}, {"aug", {0, 4, 8}}, {"sus", {0, 5, 7}},
        {"6", {0, 4, 7, 9}}, {"m6", {0, 3, 7, 9}}, {"add9", {0, 4, 7, 14}}};
    auto slash = name.find('/');
    std::size_t at = 0, unused = 0;
    int root = rootOf(name, at);
    auto found = kinds.find(name.substr(at, slash == name.npos ? name.npos : slash - at));
    if (found == kinds.end()) fail("there is no chord " + name);
    Chord chord{{}, slash == name.npos ? root : rootOf(name.substr(slash + 1), unused)};
    for (int step : found->second) chord.notes.push_back(root + step);
    return chord;
}

// How loud a voice is in a part: "p", "mf", "p<f" (becomes louder) or "f>p" (becomes softer)
struct Dynamic { float begin = 1, end = 1; };
inline bool readDynamic(const std::string& word, Dynamic& to) {
    static const std::map<std::string, float> levels{
        {".", 0}, {"pp", 0.36f}, {"p", 0.5f}, {"mp", 0.64f}, {"mf", 0.8f}, {"f", 1}, {"ff", 1.2f}};
    auto change = word.find_first_of("<>");
    auto begin = levels.find(word.substr(0, change)), end = change == word.npos ? begin : levels.find(word.substr(change + 1));
    if (begin == levels.end() || end == levels.end()) return false;
    to = {begin->second, end->second};
    return true;
}

// ---- tunes

struct Part {
    std::string key;                                   // if `key` is empty or `tempo` is 0, the part has the key or tempo of the tune
    float tempo = 0;
    std::vector<std::string> chords;                   // one for each bar
    std::map<std::string, std::vector<std::string>> lines;     // lines by name; each has one text for each bar
};
struct Voice {
    std::vector<Dynamic> levels;                       // one for each part that is played; empty: always 1
    std::string text;
    // True: the voice has a file of its own (NAME_More). An encounter of the card game adds this file to the music in later rounds.
    bool joinsLater = false;
};
struct Tune {
    std::string name, key = "C";
    std::map<std::string, float> settings{
        {"tempo", 120}, {"loudness", 0.45f}, {"loop", 0}, {"echo", 0.12f}, {"bar", 4}, {"swing", 0.5f}, {"takes", 1}};
    std::map<std::string, Part> parts{{"", {}}};
    std::vector<std::string> order{""};
    std::vector<Voice> voices;
    int take = 0;                                      // number of the take, for sounds that have several takes (variants)

    float get(const char* setting) const { return settings.at(setting); }
    bool isMusic() const { return !order[0].empty(); }         // true: has a table of parts, which instruments play
    bool hasLaterVoices() const { return std::any_of(voices.begin(), voices.end(), [](auto& v) { return v.joinsLater; }); }
    // Returns the time at which a beat begins. Parts can have their own tempo. `swing` is the fraction of a beat that its first half takes.
    float secondsAt(float beat) const {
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
