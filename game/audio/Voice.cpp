#include "game/audio/Voice.h"
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "engine/resources/Records.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/sound/Sound.h"
#include <algorithm>
#include <cctype>
#include <cmath>

DESCRIBE(VoiceSettings, MEMBER(of), MEMBER(sound), MEMBER(note), MEMBER(range))
DESCRIBE(VoiceTable, MEMBER(voices))
DESCRIBE(Voice, MEMBER(Text_), MEMBER(Notes_))

namespace {

bool IsOneOf(std::string_view all, char c) { return all.find(c) != all.npos; }
bool IsVowel(char c) { return IsOneOf("aeiouyAEIOUY", c); }
bool IsLetter(char c) { return std::isalpha(static_cast<unsigned char>(c)) || c == '\''; }

// True for the last e of "grabbed", "brave", "bravely" and "shoes", but not of "seated", "little" and "buses".
bool IsSilentE(std::string_view word, std::size_t at) {
    if (at == 0 || lowerCase(word[at]) != 'e') return false;
    char before = lowerCase(word[at - 1]);
    auto ending = word.substr(at + 1);
    if (ending.empty()) return before != 'l' || at < 2 || IsVowel(word[at - 2]);
    if (ending == "s") return !IsOneOf("sxzhcg", before);
    if (ending == "d") return before != 't' && before != 'd';
    return ending == "ly";
}

// Returns a step of the scale: u and o are low, e and i are high. The scale has only five notes, so that they sound good in any order.
int Step(char vowel) {
    switch (lowerCase(vowel)) {
    case 'u': return -2;
    case 'o': return -1;
    case 'e': return 1;
    case 'i': case 'y': return 2;
    default: return 0;
    }
}
int HalfTones(int step) {
    constexpr int scale[] = {0, 2, 4, 7, 9};
    int octave = step >= 0 ? step / 5 : -((4 - step) / 5);
    return scale[step - octave * 5] + 12 * octave;
}

}

std::vector<Syllable> TuneOf(const std::string& text, float range) {
    std::vector<Syllable> tune;
    std::size_t phrase = 0;                                    // index of the first syllable of the current sentence
    auto add = [&](std::size_t at, int step, bool isLoud) {
        tune.push_back({int(at), int(std::lround(float(step) * range)) + (isLoud ? 1 : 0), isLoud ? 1.3f : 1.f, Step(text[at]) < 0});
    };
    for (std::size_t i = 0; i < text.size();) {
        if (!IsLetter(text[i])) {
            // The last note of a sentence is high for a question, less high for a shout, and otherwise the middle note.
            if (IsOneOf(".!?", text[i]) && tune.size() > phrase) {
                auto& last = tune.back();
                last.note = text[i] == '?' ? 3 : text[i] == '!' ? 2 : 0;
                if (text[i] == '!') last.loudness = 1.3f;
                phrase = tune.size();
            }
            ++i;
            continue;
        }
        std::size_t end = i;
        while (end < text.size() && IsLetter(text[end])) ++end;
        bool isLoud = end - i > 1
            && std::none_of(text.begin() + long(i), text.begin() + long(end), [](unsigned char c) { return std::islower(c); });
        std::size_t before = tune.size();
        auto word = std::string_view(text).substr(i, end - i);
        for (std::size_t c = i; c < end; ++c) {
            if (IsVowel(text[c]) && !(tune.size() > before && IsSilentE(word, c - i))) add(c, Step(text[c]), isLoud);
            while (c + 1 < end && IsVowel(text[c]) && IsVowel(text[c + 1])) ++c;
        }
        if (tune.size() == before) add(i, 0, isLoud);          // a word without vowels, such as "hm" or "psst", gets one note
        i = end;
    }
    int bytes = 0, characters = 0;
    for (auto& syllable : tune) {
        for (; bytes < syllable.at; ++bytes) characters += !isInsideCharacter(text[std::size_t(bytes)]);
        syllable.at = characters;
        syllable.note = HalfTones(syllable.note);
    }
    return tune;
}

void Voice::SetSpeaker(const std::string& speakerId, Ref<Object> portrait) {
    auto table = sharedRecord<VoiceTable>("Sounds/Voices");
    if (!table || table->voices.empty()) return;
    auto found = std::find_if(table->voices.begin(), table->voices.end(), [&](auto& v) { return v.of == speakerId; });
    mVoice = found == table->voices.end() ? table->voices.front() : *found;
    auto clip = Clip::load("Sounds/Voice" + mVoice.sound);
    for (auto& note : Notes_) note->clip = clip;
    mPortrait = portrait;
    mSilentFace.clear();
    mText.clear();
    mTune.clear();
}

void Voice::Say(const std::string& text) {
    mTune = TuneOf(text, mVoice.range);
    mNextSyllable = 0;
    mSpokenLetters = 0;
}

void Voice::LateStep(float seconds) {
    if (mMouthOpenFor > 0 && (mMouthOpenFor -= seconds) <= 0) SetFace(mSilentFace);
    constexpr float charactersASecond = 16;
    if (!Text_) return SingUntil(int(mSpokenLetters += seconds * charactersASecond));
    if (auto text = Text_->plainText(); text != mText) {
        mText = text;
        mTune = TuneOf(text, mVoice.range);
        mNextSyllable = 0;
    }
    SingUntil(Text_->shownCharacters < 0 ? int(mText.size()) : Text_->shownCharacters);
}

void Voice::SingUntil(int shown) {
    std::size_t reached = mNextSyllable;
    while (reached < mTune.size() && mTune[reached].at < shown) ++reached;
    if (reached == mNextSyllable) return;
    mNextSyllable = reached;
    Sing(mTune[reached - 1]);                                  // if several syllables appear together, plays only the last one
}

void Voice::Sing(const Syllable& syllable) {
    if (!Notes_.empty()) {
        auto& note = Notes_[mNextNote++ % Notes_.size()];
        note->pitch = std::exp2(float(mVoice.note + syllable.note) / 12);
        note->volume = std::min(0.7f * syllable.loudness, 1.f);
        note->play();
    }
    SetFace(syllable.isRound ? "SayingOh" : "Talking");
    mMouthOpenFor = 0.09f;
}

void Voice::SetFace(const std::string& face) {
    auto puppet = mPortrait ? mPortrait->findBelow<Puppet>() : nullptr;
    if (!puppet) return;
    if (mSilentFace.empty()) mSilentFace = puppet->face;
    puppet->setFace(face);
}
