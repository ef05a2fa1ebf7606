// How people talk here: a little tune instead of words, with a note for each syllable. Everybody has an instrument and a pitch, so a
// child who can't read hears who speaks, whether they ask or shout, and when they are done.
//
// A Voice follows a label while it is typed, and moves the speaker's mouth. The same word always has the same tune, because its vowels
// make it. All notes are of one scale, which goes with the game's music.
#pragma once
#include "game/Game.h"
#include <vector>

namespace engine { class Label; class Sound; }

// A row of resources/Sounds/Voices.xml.
struct VoiceSettings {
    std::string of;                            // their id in the cast
    std::string sound = "Marimba";             // Sounds/Voice + this is one syllable
    int note = 0;                              // their middle, in half-tones from that sound
    float range = 1;                           // how far their tunes go up and down
    DESCRIBED(VoiceSettings);
};
struct VoiceTable {
    List<VoiceSettings> voices;                // the first one is everybody's who has none
    DESCRIBED(VoiceTable);
};

struct Syllable {
    int at = 0;                                // the character where its vowel stands
    int note = 0;                              // half-tones from the speaker's middle
    float loudness = 1;
    bool isRound = false;                      // o and u: the mouth is, too
};
std::vector<Syllable> TuneOf(const std::string& text, float range);

class Voice : public Component {
public:
    void Take(const std::string& speakerId, Ref<Object> portrait);             // whose face it moves; may be none
    void Say(const std::string& text);         // at once, without a label to follow

private:
    void LateStep(float seconds) override;
    void SingUpTo(int character);
    void Sing(const Syllable&);
    void Mouth(const std::string& face);

    Ref<Label> Text_;
    List<Ref<Sound>> Notes_;                   // in turn, so that one may ring while the next one starts
    VoiceSettings mVoice;
    std::vector<Syllable> mTune;
    std::string mText, mFace;                  // the face that they have while silent
    Ref<Object> mPortrait;
    std::size_t mNext = 0, mTurn = 0;
    float mSaid = 0;                           // characters of what it says without a label
    float mOpen = 0;                           // seconds until the mouth closes
    DESCRIBED(Voice);
};
