#include "engine/screen/Ease.h"
#include <cmath>
#include <gtest/gtest.h>

namespace engine {

TEST(Ease, EasingCurvesReturnKnownValues) {
    struct { float value, expected;
    } cases[] = {
        {easeOut(0.5f, Curve::Bounce), 0.765625f},
        {easeIn(0.5f, Curve::Quadratic), 0.25f},
        {easeInOut(0.25f, Curve::Cubic), 0.0625f},
        {easeIn(0, Curve::Elastic), -0.000977f},
        {easeOut(0.7f, Curve::Linear), 0.7f},
        {easeIn(0.7f, Curve(11)), 0.7f},
        {easeInOut(0.25f, Curve::Back), 0.25f * (3.5949094f * 0.5f - 2.5949094f) / 2},
        {easeOut(1, Curve::Circular), 1},
        {eased(Ease::OutBounce, 0.5f), 0.765625f},
        {eased(Ease::InOutSine, 0.5f), 0.5f},
        {eased(Ease::InElastic, 0), 0},
        {eased(Ease::OutBack, 2), 1},
    };
    for (auto& c : cases) EXPECT_NEAR(c.value, c.expected, 1e-5) << &c - cases;
}

}
