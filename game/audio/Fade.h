// Changes a value gradually: the first step comes immediately, then one more step at the end of each frame.
#pragma once
#include "game/Game.h"

struct FadePlan {
    std::function<void(float)> set;
    float from = 0, to = 1;
    float seconds = 1;
    bool easesOut = false;                     // true: most of the change happens in the first half of the fade; false: a linear fade
    // Only for `easesOut`: returns the current value; null: the value of the previous step is used
    std::function<float()> read{};
    Action whenDone{};                         // called after the last step, at the next end of a frame
};

Routine Fade(FadePlan plan);
