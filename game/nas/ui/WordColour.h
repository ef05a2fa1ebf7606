// Colours the Image behind a word. Each kind of word has its own colour, which also depends on the player's type of colour blindness.
//
//   <Image drawing="UI/Words/Noun"/><WordColour Kind="Noun"/>
#pragma once
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

ENUM(KindOfWord, Verb, Noun, Adverb, Adjective)

class WordColour : public Component {
public:
    void SetKind(SynonymType);
    void Show(SynonymType);                    // also shows the drawing for this kind of word

private:
    void Enabled() override;
    KindOfWord Kind{};
    float Paler = 0;                           // 0: full colour; 1: white
    DESCRIBED(WordColour);
};

}
