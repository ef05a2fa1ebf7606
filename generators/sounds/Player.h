// Reads one voice of a tune and makes the notes that it plays in each part.
#pragma once
#include "generators/sounds/Playing.h"
#include "generators/sounds/Tune.h"
#include <random>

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
            repetition = tune.take + times[tune.order[i]]++;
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
    float level = 1, end = 0;                          // `end`: where the voice ends, in beats

private:
    void set(const std::string& key, const std::string& text) {
        if (key == "from") { from = pitchOf(text); return; }
        if (key == "step") { step = lengthOf(text); return; }
        float value = numberOf(text);
        const std::map<std::string, float*> settings{{"level", &level}, {"octave", &octave}, {"hold", &hold}, {"second", &second},
            {"side", &instrument.side}, {"decay", &instrument.decay}, {"attack", &instrument.attack}, {"slide", &instrument.slide},
            {"slidetime", &instrument.slideTime}};
        if (auto found = settings.find(key); found != settings.end()) *found->second = value;
        else fail("a voice has no " + key);
    }

    // Plays the voice's notes in the current part. If the voice has the name of a line instead of notes, plays the part's line with this
    // name. If only other parts have such a line, plays nothing.
    void playWords() {
        auto line = words.size() == 1 ? part->lines.find(words[0]) : part->lines.end();
        if (line == part->lines.end()) {
            bool isNamed = words.size() == 1
                && std::any_of(tune.parts.begin(), tune.parts.end(), [&](auto& p) { return p.second.lines.contains(words[0]); });
            if (!isNamed) for (auto& w : words) if (w != "|") playWord(w);
            return;
        }
        int bar = 0;
        for (auto& text : line->second) {
            for (auto& w : wordsOf(text)) playWord(w);
            if (std::abs(at - begin - tune.get("bar") * float(++bar)) > 0.02f) fail(words[0] + " has a bar of another length: " + text);
            at = begin + tune.get("bar") * float(bar);
        }
    }

    // Plays a pattern of the chord's notes in each bar. "|" separates patterns that are played one after the other, each in its own bar.
    // "/" begins the pattern for a part's last bar.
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
            for (std::size_t i = 0; at < next - 0.001f; ++i) playWord(pattern.at(i % pattern.size()));
            at = next;
        }
    }

    // Plays one word of the notation, such as "c4+e4:2!": notes that sound together, their length in steps, and ! for an accent. A "/"
    // separates what is played the first time, the second time and so on.
    void playWord(const std::string& text) {
        auto choices = wordsOf(text, '/');
        auto word = choices.at(std::size_t(repetition) % choices.size());
        bool isLoud = word.ends_with('!');
        if (isLoud) word.pop_back();
        float steps = 1;
        if (auto colon = word.find(':'); colon != word.npos) {
            steps = lengthOf(word.substr(colon + 1));
            word.resize(colon);
        }
        float beats = steps * step;
        if (tune.secondsAt(at + beats) > 1200) fail("it lasts longer than 20 minutes");
        if (word == "_")
            for (std::size_t i = notes.size() - std::min(lastNoteCount, notes.size()); i < notes.size(); ++i)
                notes[i].length += seconds(beats);
        else if (word != "." && word != "-") addNotes(word, beats, isLoud);
        at += beats;
    }
    float seconds(float beats) const { return tune.secondsAt(at + beats) - tune.secondsAt(at); }

    void addNotes(const std::string& word, float beats, bool isLoud) {
        auto chord = chordHere();
        if (followsChords && chord.notes.empty()) return;
        float done = length > 0 ? std::clamp((at - begin) / length, 0.f, 1.f) : 0,
              force = std::lerp(dynamic.begin, dynamic.end, done) * (isLoud ? 1.35f : 1);
        float late = 0;
        // Small differences in loudness and time make the music sound as if people played it.
        if (!levels.empty()) {
            float inBar = std::fmod(at - begin, tune.get("bar"));
            force *= 1 + 0.06f * std::sin(twoPi * done * 2 - twoPi / 4) + 0.06f * chance(random)
                + (inBar < 0.01f                      ? 0.06f
                        : std::fmod(inBar, 1) > 0.01f ? -0.08f
                                                      : 0);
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
        lastNoteCount = names.size();
        if (second > 0 && !chord.notes.empty()) {
            float below = highestBelow(notes.back().pitch - 2, chord);
            notes.push_back(notes.back());
            notes.back().pitch = below;
            notes.back().force *= second;
            ++lastNoteCount;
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
    // Returns the pitch of a chord's note. 1 is the bass note, which is the E of "C/E". After the last note comes the root, an octave
    // higher.
    int inChord(int number, const Chord& chord) const {
        if (std::abs(number) > 30) fail("a chord has no note " + std::to_string(number));
        if (number == 1) return chord.bass + 12 * int(octave);
        int size = int(chord.notes.size()), octaves = number > 0 ? (number - 1) / size : -((size - number) / size);
        return chord.notes[std::size_t(number - 1 - octaves * size)] + 12 * (int(octave) + octaves);
    }
    // Returns the pitch of a chord's note, counted upwards from the pitch `from`. So the notes stay close to each other when the chord
    // changes, like a pianist's hands.
    int above(int number, const Chord& chord) const {
        if (number < 1 || number > 30) fail("there is no note " + std::to_string(number) + " from there on");
        int pitch = from - 1;
        while (number > 0) {
            ++pitch;
            number -= std::any_of(chord.notes.begin(), chord.notes.end(), [&](int note) { return note % 12 == pitch % 12; });
        }
        return pitch;
    }
    // Returns the pitch of a note in the key: "1" to "7" of the scale, "5'" an octave higher, "5," an octave lower, "4#" and "7b" a
    // half-tone higher and lower.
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

    // `part` is played at the moment. `repetition`: how often it was played before, plus the number of the take. `begin`: the beat where it
    // begins. `at`: the current beat. `length`: the length of the part in beats.
    const Part* part = nullptr;
    int repetition = 0;
    Dynamic dynamic;
    float begin = 0, at = 0, length = 0;
    std::size_t lastNoteCount = 0;
    std::mt19937 random;
};
