// The small stage on a card, where the card's word is acted out. A row a card, in the card's own template:
//
//   <CardPicture scene="Cards/Meanings/Secret" pose="Sneak" face="Sly"/>
//
// Whoever plays sees their own hero there, unless the row names somebody else. Words that mean the same share their scene, so that
// the picture tells which ones make a chain before the word is read.
#pragma once
#include "game/Game.h"

namespace engine { class Drawing; class Image; class Puppet; }

class CardPicture : public Component {
public:
    std::shared_ptr<const Drawing> scene;
    std::string figure = "hero";               // of the cast; empty: nobody, and the thing stands there alone
    std::string pose = "Idle", face = "Happy";
    std::shared_ptr<const Drawing> thing;      // in front of the figure
    Vector2 thingShift;
    float height = 320;                        // of the figure; smaller ones show more of it
    Vector2 shift;                             // of the figure, to the right and up
    bool isMirrored = false;

    void Show();                               // again, after a setting changed
    void LookLike(const CardPicture&);         // takes its settings

private:
    void Created() override { Show(); }

    Ref<Image> Scene_, Held_, Alone_;
    Ref<Puppet> Actor_;
    DESCRIBED(CardPicture);
};
