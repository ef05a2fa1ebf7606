// Values that fade: one step at once, then one at the end of each frame.
#pragma once
#include "game/Game.h"

struct FadePlan {
    std::function<void(float)> set;
    float from = 0, to = 1;
    float seconds = 1;
    bool approaches = false;                   // closes in on its target, faster than a straight fade
    std::function<float()> read{};             // where an approaching fade stands; none: where its last step left it
    Action whenDone{};                         // a frame after the last step
};

Routine Fade(FadePlan plan);
