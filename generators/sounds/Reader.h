// Reads a file of notes: all its sounds, each with its line number. The sounds can use the motifs of another file.
#pragma once
#include "generators/sounds/Player.h"
#include <fstream>

class Reader {
public:
    struct Found { int line; Tune tune; };
    std::vector<Found> found;

    Reader(const std::string& motifs, const std::string& file) { for (auto& each : {motifs, file}) read(each); }

private:
    using Words = std::vector<std::string>;

    void read(const std::string& file) {
        std::ifstream in(file);
        if (!in) fail(file + " can't be read");
        std::string line;
        for (int number = 1; std::getline(in, line); ++number) {
            // Some editors write a byte order mark at the beginning of a file, tabs for indentation, or Windows line ends.
            if (number == 1 && line.starts_with("\xEF\xBB\xBF")) line.erase(0, 3);
            std::replace_if(line.begin(), line.end(), [](char c) { return c == '\t' || c == '\r'; }, ' ');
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

    // Reads a line without indentation: a sound with its settings, or a motif.
    void begin(const Words& words, int number) {
        if (words[0] == "motif") {
            if (words.size() < 3) fail("a motif has a name and notes");
            motifs[words[1]] = Words(words.begin() + 2, words.end());
            return;
        }
        for (auto& other : found)
            if (other.tune.name == words[0])
                fail("there is a sound " + words[0] + " already, in line " + std::to_string(other.line) + ". Give this one another name");
        if (words[0].find('/') != words[0].npos) fail("a name can't have a /: " + words[0]);
        found.push_back({number, {}});
        hasOwnVoices = true;
        auto& tune = found.back().tune;
        for (std::size_t i = 1; i < words.size(); ++i) {
            auto equals = words[i].find('=');
            auto key = words[i].substr(0, equals), value = equals == key.npos ? "" : words[i].substr(equals + 1);
            auto setting = tune.settings.find(key);
            if (key == "key") tune.key = value;
            else if (key == "like") like(tune, value);
            else if (setting == tune.settings.end())
                fail("a sound has no setting '" + key + "'. "
                    + (equals == key.npos ? "If these are notes, begin the line with two spaces" : "docs/sounds.md lists all settings"));
            else setting->second = (key == "tempo" || key == "bar" ? lengthOf : numberOf)(value);
        }
        if (tune.get("loudness") > 1) fail("'loudness' can be up to 1");
        tune.name = words[0];
    }
    // Copies the parts and settings of another sound. Its voices are copied, too, and used until `tune` gets voices of its own.
    void like(Tune& tune, const std::string& name) {
        auto other = std::find_if(found.begin(), found.end(), [&](auto& f) { return f.tune.name == name; });
        if (other == found.end()) fail("there is no sound " + name + " above it");
        tune = other->tune;
        hasOwnVoices = false;
    }

    // Reads an indented line: the order of the parts, a part's chords, key, tempo or one of its lines, or a voice.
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
            if (voice.levels.size() != tune.order.size())
                fail("it has " + std::to_string(voice.levels.size()) + " levels for " + std::to_string(tune.order.size()) + " parts");
            for (; i < words.size(); ++i) voice.text += words[i] + " ";
        }
        Player(tune, voice);                           // reads the voice now, to report mistakes with its line number
        if (!std::exchange(hasOwnVoices, true)) tune.voices.clear();
        tune.voices.push_back(voice);
    }

    // Reads the chords of a part. "verse:6" stands for the first 6 bars of another part, % for the bar before.
    Words chords(const Tune& tune, const Words& words) {
        Words all;
        for (std::size_t i = 2; i < words.size(); ++i) {
            if (words[i] == "|") continue;
            if (words[i] == "%") all.push_back(all.empty() ? noBarBefore() : all.back());
            else if (auto other = quoted(tune, words[i]); other.part)
                for (std::size_t b = 0; b < other.bars; ++b) all.push_back(other.part->chords.at(b));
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
            else if (word.ends_with("bars")) {                         // "4bars": bars of rest
                auto count = std::clamp<std::size_t>(std::size_t(lengthOf(word.substr(0, word.size() - 4))), 1, 100);
                all.back() = ".:" + std::to_string(tune.get("bar"));
                all.resize(all.size() + count - 1, all.back());
            } else if (auto sign = std::min(word.find_first_of("+-", 1), word.size()); motifs.contains(word.substr(0, sign))) {
                int steps = sign < word.size() ? int(numberOf(word.substr(sign))) : 0;
                for (auto& note : motifs[word.substr(0, sign)])
                    note == "|" ? void(all.emplace_back()) : void(all.back() += moved(note, steps) + " ");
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
    // Moves a note up the scale by a number of steps.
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
    bool hasOwnVoices = true;                          // false while the current sound has the voices of another one
};
