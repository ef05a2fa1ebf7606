#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"

namespace {

TEST(Playground, BringsAHeroAndARunIntoAnyStreet) {
    TestGame game("05_GlobalManagers", "01_GeneralRun");
    game.add(R"(<object name="Try"><VARORAPlaygroundLoader HeroId="tovira" TestOnBoarding="false" RunType="General" VARORARunId="Run_Evening"/>
        <VARORATraversalLoader SceneToLoad="Nowhere"/></object>)");
    game.run(3);
    auto runs = Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get();
    ASSERT_TRUE(runs->ActiveRun);
    EXPECT_EQ(runs->ActiveRun->RunUniqueId, "Run_Evening");
    EXPECT_FALSE(runs->ActiveHeroDeckId.empty());
    EXPECT_TRUE(VelmoUIManager::Get()->ActiveOverlayView());
    EXPECT_THAT(game.errors(), ::testing::Contains(::testing::HasSubstr("The scene Nowhere doesn't exist")));
}

}
