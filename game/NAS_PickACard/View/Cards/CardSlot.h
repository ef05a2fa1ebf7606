// The place of a card in the hand. While a card can't be chosen, it is shaded. If the hand would be too wide for the screen, the slots of
// the shaded cards also get narrower, and each of these cards lies partly under its neighbour. So the cards that can be chosen stay easy to
// read.
#pragma once
#include "game/Game.h"

class CardSlot : public Component {
public:
    bool isFolded = false;

private:
    void Enabled() override;
    void LateStep(float seconds) override;

    // Widths of the slot, in screen units: Open_ if the card can be chosen, otherwise at least Folded_
    float Folded_ = 78, Open_ = 220;
    Ref<Object> Shade_;
    float mWidth = 0;
    DESCRIBED(CardSlot);
};
