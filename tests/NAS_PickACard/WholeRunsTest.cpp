// A simulated child plays whole card runs in the real game, from the first step until the map is back. Some runs begin with random touches.
#include "game/Launch.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "tests/Child.h"
#include "tests/Deeds.h"
#include "tests/TestGame.h"

namespace {

struct Case { const char* run; int frameRate; double nonsense; };          // nonsense: seconds of random touches at the start
std::ostream& operator<<(std::ostream& out, const Case& c) { return out << c.run << " at " << c.frameRate << " frames a second"; }

struct WholeRuns : testing::TestWithParam<Case> {
    TestGame game;
    WholeRuns() {
        launch(game, {"PAC_Run", GetParam().run});
    }
};

TEST_P(WholeRuns, AlwaysEndOnTheMap) {
    Child child(game, game, 7);
    child.frameRate = GetParam().frameRate;
    child.choosesWell = std::string(GetParam().run).starts_with("Mastermind_"); // beginners' cards only beat masterminds if chosen well
    ASSERT_TRUE(child.playUntil("Player", 30));
    Deeds deeds(game);
    for (int i = 0; i < int(GetParam().nonsense * 2) && currentMode() == "PAC_Run"; ++i) child.touchAnything();
    EXPECT_TRUE(child.playUntil("FrontEnd", 3600));
    auto finished = Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get()->mCurrentFinishedRun;
    // Random touches can also end the run early, through the back button.
    if (GetParam().nonsense == 0) { EXPECT_TRUE(finished && finished->RunUniqueId == GetParam().run); }
    EXPECT_GE(deeds.events(), 1) << deeds;
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, WholeRuns,
    testing::Values(Case{"Run_IntroRun1", 60, 0}, Case{"Run_Rooftops", 60, 0}, Case{"VantorStory3", 60, 0}, Case{"Mastermind_Vantor", 5, 0},
        Case{"Run_IntroRun2", 60, 600}, Case{"Run_Evening", 5, 600}, Case{"Emergency_Lamps", 5, 600}),
    [](auto& info) { return std::string(info.param.run) + (info.param.nonsense > 0 ? "AfterNonsense" : ""); });
}
