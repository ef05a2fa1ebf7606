// Tests the drawing quality, which can be measured on each device and is then saved.
#include "engine/core/Describe.h"
#include "game/services/quality/VelmoQualityWorkBench.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

TEST(Quality, DrawingQualityDependsOnTheAverageFrameRate) {
    struct Case { float average; VelmoQualityLevel level; };
    for (auto& c : {Case{30, VelmoQualityLevel::High}, {29.9f, VelmoQualityLevel::Medium}, {15, VelmoQualityLevel::Medium},
             {14.9f, VelmoQualityLevel::Low}})
        EXPECT_EQ(VelmoQualityWorkBench::EvaluateQualityLevel(c.average, 30), c.level) << c.average;
}

TEST(Quality, BenchmarkOfTheMakersOnlyShowsItsResult) {
    TestGame game("Benchmark");
    EXPECT_EQ(gpu::quality(), gpu::Quality::High);
    for (int i = 0; i < 100; ++i) game.step(0.2f);
    EXPECT_TRUE(game.sees("Average Frame Rate: 5.0"));
    EXPECT_TRUE(game.sees("Low quality"));
    game.add("<object><VelmoQualityManager/></object>");
    EXPECT_TRUE(VelmoQualityManager::Get()->NeedInitialBenchmark());
}

struct Measuring : Component {
    void Started() override { start(VelmoQualityManager::Get()->BenchmarkQuality()); }
    DESCRIBED(Measuring);
};
DESCRIBE(Measuring)

TEST(Quality, MeasuredLevelIsSavedAndUsedAtTheNextStart) {
    TestGame game;
    game.add("<object><VelmoSceneManager enabled='false'/><VelmoQualityManager/></object>");
    game.add("<object><Measuring/></object>");
    EXPECT_TRUE(VelmoQualityManager::Get()->NeedInitialBenchmark());
    for (int i = 0; i < 200 && VelmoQualityManager::Get()->NeedInitialBenchmark(); ++i) game.step(0.1f);
    game.run(1);
    EXPECT_EQ(gpu::quality(), gpu::Quality::Low);
    EXPECT_FALSE(game.scenes.isLoaded("Benchmark"));
    gpu::setQuality(gpu::Quality::High);
    VelmoQualityManager::Get()->object().destroyNow();
    game.add("<object><VelmoQualityManager/></object>");
    EXPECT_EQ(gpu::quality(), gpu::Quality::Low);
    EXPECT_FALSE(VelmoQualityManager::Get()->NeedInitialBenchmark());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

}
