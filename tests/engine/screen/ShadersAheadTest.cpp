#include "engine/screen/ShadersAhead.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(ShadersAhead, CompilesAllShadersWhileTheScreenIsDrawn) {
    TestScreen world(320, 180);
    auto before = screen().picture();
    gpu::ShadersAhead::begin();
    for (int i = 0; i < 20; ++i) {
        world.step(1.f / 60);
        EXPECT_EQ(screen().picture().bytes, before.bytes);
    }
    EXPECT_TRUE(gpu::ShadersAhead::finish()) << "the log contains the reason";
}

TEST(ShadersAhead, ClosingTheWindowStopsTheCompilation) {
    for (int i = 0; i < 2; ++i) {
        TestScreen world(320, 180);
        gpu::ShadersAhead::begin();
    }
    EXPECT_FALSE(gpu::ShadersAhead::finish());
}
