// Colours the Image behind a word. Each kind of word has its own colour, which also depends on the player's type of colour blindness.
//
//   <Image drawing="UI/Words/Noun"/><WordKindColour Kind="Noun"/>
#pragma once
#include "game/nas/Words.h"

namespace Tarnwick::NAS {

ENUM(WordKind, Verb, Noun, Adverb, Adjective)

class WordKindColour : public Component {
public:
    void SetKind(SynonymType);
    void SetKindAndDrawing(SynonymType);       // also changes the shape of the tile: verbs and adverbs have different drawings

private:
    void Enabled() override;
    WordKind Kind{};
    float Whiteness = 0;                       // 0: full colour; 1: white
    DESCRIBED(WordKindColour);
};

}
