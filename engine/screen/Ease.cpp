#include "engine/screen/Ease.h"
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Each curve starts slowly. Its other half is the same one backwards.
float quad(float t) { return t * t; }
float cubic(float t) { return t * t * t; }
float expo(float t) { return t <= 0 ? 0 : std::pow(2.f, 10 * (t - 1)); }
float sine(float t) { return 1 - std::cos(t * pi / 2); }
float back(float t) { return t * t * (2.70158f * t - 1.70158f); }
float elastic(float t) { return t <= 0 || t >= 1 ? t : -std::pow(2.f, 10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * pi / 3); }
float bounce(float t) {
    t = 1 - t;
    for (float a = 0, b = 1;; a += b, b /= 2)
        if (t >= (7 - 4 * a) / 11) return 1 - (b * b - std::pow((11 - 6 * a - 11 * t) / 4, 2.f));
}

using Curve = float (*)(float);
float out(Curve in, float t) { return 1 - in(1 - t); }
float inOut(Curve in, float t) { return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2; }

}

float eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    switch (ease) {
    case Ease::Linear: return t;
    case Ease::InQuad: return quad(t);
    case Ease::OutQuad: return out(quad, t);
    case Ease::InOutQuad: return inOut(quad, t);
    case Ease::InCubic: return cubic(t);
    case Ease::OutCubic: return out(cubic, t);
    case Ease::InOutCubic: return inOut(cubic, t);
    case Ease::InExpo: return expo(t);
    case Ease::OutExpo: return out(expo, t);
    case Ease::InOutExpo: return inOut(expo, t);
    case Ease::InSine: return sine(t);
    case Ease::OutSine: return out(sine, t);
    case Ease::InOutSine: return inOut(sine, t);
    case Ease::InBack: return back(t);
    case Ease::OutBack: return out(back, t);
    case Ease::InOutBack: return inOut(back, t);
    case Ease::InElastic: return elastic(t);
    case Ease::OutElastic: return out(elastic, t);
    case Ease::InBounce: return bounce(t);
    case Ease::OutBounce: return out(bounce, t);
    }
    return t;
}

}
