// In the parents' corner: a game that stutters measures its device, and is drawn by the result from then on.
#pragma once
#include "game/Game.h"

class ParentsCornerQuality : public Component {            // on its button
public:
    void OnClickMeasure() { start(Measure()); }

private:
    Routine Measure();
    DESCRIBED(ParentsCornerQuality);
};
