#include "engine/screen/Ease.h"
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

float bounceOut(float t) {
    constexpr float k = 7.5625f;
    auto arc = [&](float middle, float floor) { return k * (t - middle / 2.75f) * (t - middle / 2.75f) + floor; };
    if (t < 1 / 2.75f) return arc(0, 0);
    if (t < 2 / 2.75f) return arc(1.5f, 0.75f);
    if (t < 2.5f / 2.75f) return arc(2.25f, 0.9375f);
    return arc(2.625f, 0.984375f);
}

float back(float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); }

}

float easeIn(float t, Curve curve) {
    switch (curve) {
    case Curve::Quadratic: return t * t;
    case Curve::Cubic: return t * t * t;
    case Curve::Quartic: return t * t * t * t;
    case Curve::Quintic: return t * t * t * t * t;
    case Curve::Sinusoidal: return 1 - std::cos(t * pi / 2);
    case Curve::Exponential: return t == 0 ? 0 : std::pow(1024.f, t - 1);
    case Curve::Circular: return 1 - std::sqrt(1 - t * t);
    case Curve::Elastic: return -std::pow(1024.f, t - 1) * std::sin((t - 1.1f) * 5 * pi);
    case Curve::Back: return back(t, 1.70158f);
    case Curve::Bounce: return 1 - bounceOut(1 - t);
    default: return t;
    }
}

float easeOut(float t, Curve curve) { return 1 - easeIn(1 - t, curve); }

float easeInOut(float t, Curve curve) {
    auto half = [&](float u) { return (curve == Curve::Back ? back(u, 2.5949094f) : easeIn(u, curve)) / 2; };
    return t < 0.5f ? half(2 * t) : 1 - half(2 - 2 * t);
}

float eased(Ease ease, float t) {
    static constexpr struct { float (*function)(float, Curve); Curve curve; } easings[] = {    // in the order of the enumeration Ease
        {easeIn, Curve::Linear},
        {easeIn, Curve::Quadratic}, {easeOut, Curve::Quadratic}, {easeInOut, Curve::Quadratic},
        {easeIn, Curve::Cubic}, {easeOut, Curve::Cubic}, {easeInOut, Curve::Cubic},
        {easeIn, Curve::Exponential}, {easeOut, Curve::Exponential}, {easeInOut, Curve::Exponential},
        {easeIn, Curve::Sinusoidal}, {easeOut, Curve::Sinusoidal}, {easeInOut, Curve::Sinusoidal},
        {easeIn, Curve::Back}, {easeOut, Curve::Back}, {easeInOut, Curve::Back},
        {easeIn, Curve::Elastic}, {easeOut, Curve::Elastic}, {easeIn, Curve::Bounce}, {easeOut, Curve::Bounce}};
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    auto& easing = easings[int(ease)];
    return easing.function(t, easing.curve);
}

}
