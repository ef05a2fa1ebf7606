// Easing curves for tweens and animations. Scene files use the same names.
#pragma once
#include "engine/core/Type.h"

namespace engine {

ENUM(Ease, Linear,
    InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InExpo, OutExpo, InOutExpo,
    InSine, OutSine, InOutSine, InBack, OutBack, InOutBack, InElastic, OutElastic, InBounce, OutBounce)

float eased(Ease, float part);         // returns 0 if `part` is 0, and 1 if it is 1; some curves overshoot in between

// The curves of Ease and a few more, for code that animates something itself. `part` must be from 0 to 1; the functions don't limit it.
ENUM(Curve, Linear, Quadratic, Cubic, Quartic, Quintic, Sinusoidal, Exponential, Circular, Elastic, Back, Bounce)
float easeIn(float part, Curve);       // the movement starts slowly
float easeOut(float part, Curve);      // the movement ends slowly
float easeInOut(float part, Curve);

}
