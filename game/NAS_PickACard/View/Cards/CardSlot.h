// A card's room in the hand. A card that can't be chosen now folds under its neighbour and lies in the shade, so that those that can
// have room to be read, and all of them fit.
#pragma once
#include "game/Game.h"

class CardSlot : public Component {
public:
    bool isFolded = false;

private:
    void Enabled() override;
    void LateStep(float seconds) override;

    float Folded_ = 78, Open_ = 220;           // units
    Ref<Object> Shade_;
    float mWidth = 0;
    DESCRIBED(CardSlot);
};
