#include "game/kernel/CatmullRomSpline.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

struct Spline : ::testing::Test {
    TestWorld world;
    Ref<CatmullRomSpline> rail = world
                                     .add(R"(<object name="Rail"><CatmullRomSpline ControlPointsList="a, b, c, d"/>
      <object name="a" position="0 0"/><object name="b" position="0 100"/><object name="c" position="100 100"/><object name="d" position="100 0"/>
    </object>)")
                                     ->get<CatmullRomSpline>();
};

TEST_F(Spline, PassesThroughItsPointsAndIsClosed) {
    EXPECT_EQ(rail->GetClosestPointTo({0, 100}), Vector3(0, 100));
    EXPECT_EQ(rail->GetClosestControlPoint({-20, 50}), 0);
    EXPECT_EQ(rail->GetClosestControlPoint({50, -20}), 3);             // the curve leads from the last point, 3, back to the first
    auto below = rail->GetClosestPointTo({50, -50});
    EXPECT_NEAR(below.x, 50, 0.01);
    EXPECT_NEAR(below.y, -12.5, 0.01);
    auto direction = rail->GetRailDirectionAt({50, -50});
    EXPECT_NEAR(direction.x, -1, 0.01);
    EXPECT_NEAR(direction.length(), 1, 1e-5);
}

TEST_F(Spline, CoarseResolutionSkipsTheEndOfEachSegment) {
    rail->Resolution_ = 0.3f;
    auto near = rail->GetClosestPointTo({-13, 95});                    // only compares the points at 0, 0.3, 0.6 and 0.9 of each segment
    auto sample = CatmullRomSpline::GetCatmullRomPosition(0.9f, {{{100, 0}, {0, 0}, {0, 100}, {100, 100}}});
    EXPECT_NEAR((near - sample).length(), 0, 0.001);
}

}
