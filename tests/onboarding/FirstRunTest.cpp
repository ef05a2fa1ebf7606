// The first start of the game leads through the run that explains itself, whoever plays it, and only once.
#include "game/Launch.h"
#include "game/onboarding/OnBoardingManagerPAC.h"
#include "tests/Child.h"
#include "tests/TestGame.h"

namespace {

struct FirstRun : testing::TestWithParam<int> {
    TestGame game;
    Child child{game, game, 3};
    FirstRun() { child.frameRate = GetParam(); }
};

TEST_P(FirstRun, LeadsAChildWhoTouchesWhatTheyLikeToTheMap) {
    game.load("01_Main");
    ASSERT_TRUE(child.playUntil("OnboardingPACEvent", 60));
    ASSERT_TRUE(child.playUntil("Player", 30));
    EXPECT_TRUE(child.playUntil("FrontEnd", 1200));
    for (auto flag : {OnBoardingEventUniqueId::CoreGamePlay, OnBoardingEventUniqueId::TraversalHeroControl})
        EXPECT_TRUE(IsOnboardingDone(flag));
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(FramesASecond, FirstRun, testing::Values(60, 5), [](auto& info) { return std::to_string(info.param); });

}
