// On the Image of a word's tile: the colour of its kind, as this player tells colours apart.
//
//   <Image drawing="UI/Words/Noun"/><WordColour Kind="Noun"/>
#pragma once
#include "game/Game.h"

namespace Tarnwick::NAS {

ENUM(KindOfWord, Verb, Noun, Adverb, Adjective)

class WordColour : public Component {
    void Enabled() override;
    KindOfWord Kind{};
    float Paler = 0;                           // 1 is white
    DESCRIBED(WordColour);
};

}
