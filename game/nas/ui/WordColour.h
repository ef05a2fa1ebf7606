// On the Image of a word's tile: the colour of its kind, as this player tells colours apart.
//
//   <Image drawing="UI/Words/Noun"/><WordColour Kind="Noun"/>
#pragma once
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

ENUM(KindOfWord, Verb, Noun, Adverb, Adjective)

class WordColour : public Component {
public:
    void SetKind(SynonymType);
    void Show(SynonymType);                    // in the shape of such a word, too

private:
    void Enabled() override;
    KindOfWord Kind{};
    float Paler = 0;                           // 1 is white
    DESCRIBED(WordColour);
};

}
