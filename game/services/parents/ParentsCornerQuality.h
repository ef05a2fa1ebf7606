// In the parents' corner: a button that measures the speed of the device. The result sets the quality of the graphics.
#pragma once
#include "game/Game.h"

class ParentsCornerQuality : public Component {            // belongs on the card's button
public:
    void OnClickMeasure() { start(Measure()); }

private:
    Routine Measure();
    DESCRIBED(ParentsCornerQuality);
};
