// The characters' voices: short tunes instead of words, with a note for each syllable. Each character has an instrument and a pitch. So
// children who can't read hear who is speaking, whether a sentence is a question or a shout, and when it ends.
//
// A Voice follows a label whose text appears letter by letter, and moves the speaker's mouth. The same word nearly always has the same
// tune, because the tune depends on the word's vowels. All notes of a character belong to one scale.
#pragma once
#include "game/Game.h"
#include <vector>

namespace engine { class Label; class Sound; }

// The voice of a character: a row of resources/Sounds/Voices.xml.
struct VoiceSettings {
    std::string of;                            // id of the character
    std::string sound = "Marimba";             // instrument; "Sounds/Voice" + sound is the clip of one syllable
    int note = 0;                              // pitch of the character's middle note, in semitones above the pitch of the clip
    float range = 1;                           // factor for the distance between the tune's high and low notes
    DESCRIBED(VoiceSettings);
};
struct VoiceTable {
    List<VoiceSettings> voices;                // the first row is for all characters who don't have their own row
    DESCRIBED(VoiceTable);
};

struct Syllable {
    int at = 0;                                // position of the syllable's vowel in the text
    int note = 0;                              // pitch in semitones above the character's middle note
    float loudness = 1;
    bool isRound = false;                      // true for the vowels o and u, which are spoken with a round mouth
};
std::vector<Syllable> TuneOf(const std::string& text, float range);

class Voice : public Component {
public:
    void SetSpeaker(const std::string& speakerId, Ref<Object> portrait);       // portrait: the figure whose mouth moves, or null
    void Say(const std::string& text);         // speaks this text; for a Voice without a label

private:
    void LateStep(float seconds) override;
    void SingUntil(int character);
    void Sing(const Syllable&);
    void SetFace(const std::string& face);

    Ref<Label> Text_;
    List<Ref<Sound>> Notes_;                   // sound sources; used in turn, so that a note can fade while the next one starts
    VoiceSettings mVoice;
    std::vector<Syllable> mTune;
    std::string mText, mSilentFace;            // mSilentFace: the speaker's facial expression while silent
    Ref<Object> mPortrait;
    std::size_t mNextSyllable = 0, mNextNote = 0;
    float mSpokenLetters = 0;                  // number of letters spoken so far; only used if there is no label
    float mMouthOpenFor = 0;                   // seconds until the mouth closes
    DESCRIBED(Voice);
};
