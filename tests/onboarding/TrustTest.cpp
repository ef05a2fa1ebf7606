// Tests that children who can't read can play on from the first start of the game, by following the pointing hand.
#include "game/Launch.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "tests/TrustingHand.h"

namespace {

struct Ways {
    const char* name;
    double reads;                              // time for reading: seconds before each touch
    int touches;                               // number of touches in a row at the same place
    OnBoardingEventUniqueId goal;
};

struct Trust : testing::TestWithParam<Ways> {};

// Each of the simulated children below has a goal. The "quick" child has to get furthest: through three runs and past a mastermind, into
// the tower.
TEST_P(Trust, FollowingThePointingHandLeadsFromTheFirstStartToTheGoal) {
    TestGame game;
    auto& [name, reads, touches, goal] = GetParam();
    TrustingHand child(game, reads, touches);
    game.load("01_Main");
    for (int i = 0; i < 2500 && !IsOnboardingDone(goal); ++i) child.act();
    EXPECT_TRUE(IsOnboardingDone(goal)) << currentMode() << testing::PrintToString(game.texts());
    if (HasFailure()) game.picture(std::string("trust-") + name);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Children, Trust, testing::Values(Ways{"quick", 0.7, 1, OnBoardingEventUniqueId::HalcyreTower2},
    Ways{"slow", 6, 1, OnBoardingEventUniqueId::FirstGeneralRun}, Ways{"twice", 1, 2, OnBoardingEventUniqueId::FirstGeneralRun}),
    [](auto& info) { return std::string(info.param.name); });

}
