// Curves that tweens follow, by the name that scene files give them.
#pragma once
#include "engine/core/Type.h"

namespace engine {

ENUM(Ease, Linear,
    InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InExpo, OutExpo, InOutExpo,
    InSine, OutSine, InOutSine, InBack, OutBack, InOutBack, InElastic, OutElastic, InBounce, OutBounce)

float eased(Ease, float part);         // 0 at 0 and 1 at 1; some curves swing beyond

// The same by shape, for code that moves something itself. The part is taken as it is.
ENUM(Curve, Linear, Quadratic, Cubic, Quartic, Quintic, Sinusoidal, Exponential, Circular, Elastic, Back, Bounce)
float easeIn(float part, Curve);       // starts slowly
float easeOut(float part, Curve);      // ends slowly
float easeInOut(float part, Curve);

}
