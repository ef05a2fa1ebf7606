#include "engine/screen/Image.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/NAS_PickACard/GamePlay/VARORARunManager.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"

namespace {

struct Playground : ::testing::Test {
    TestGame game{"05_GlobalManagers", "01_GeneralRun"};
    Playground() {
        game.add(R"(<object name="Try"><VARORAPlaygroundLoader HeroId="tovira" TestOnBoarding="false" RunType="General"
            VARORARunId="Run_Evening"/><VARORATraversalLoader SceneToLoad="Nowhere"/></object>)");
        game.run(3);
    }
};

TEST_F(Playground, StartsTheChosenRunAndReportsAMissingStreet) {
    auto runs = Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get();
    ASSERT_TRUE(runs->ActiveRun);
    EXPECT_EQ(runs->ActiveRun->RunUniqueId, "Run_Evening");
    EXPECT_FALSE(runs->ActiveHeroDeckId.empty());
    EXPECT_TRUE(VelmoUIManager::Get()->ActiveOverlayView());
    EXPECT_THAT(game.errors(), ::testing::Contains(::testing::HasSubstr("The scene Nowhere doesn't exist")));
}

TEST_F(Playground, GrowButtonOnTheDeveloperPageRaisesTheLevelOfAnAdverb) {
    game.press("F2");
    game.run(0.2f);
    game.tap("Turn");
    game.tap("Grow");
    game.run(0.1f);
    auto runs = Tarnwick::NASPickACard::GamePlay::VARORARunManager::Get();
    auto saves = Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager::Get();
    int highest = 0;                           // level of the upgraded adverb; all others still have the starting level
    for (auto& [word, level] : saves->ActiveData.GetHeroDeck(runs->ActiveHeroDeckId)->AdverbLevels) highest = std::max(highest, level);
    EXPECT_GT(highest, 0);
    EXPECT_EQ(game.scenes.find("GrownStars")->findAllBelow<Image>().size(), std::size_t(highest) + 1);
    game.picture("makers-page");
}

}
