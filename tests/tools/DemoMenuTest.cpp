#include "engine/screen/Button.h"
#include "game/tools/DebugUtils.h"
#include "game/tools/demos/Demos.h"
#include "game/tools/demos/StoryDebuggerUI.h"
#include "tests/TestGame.h"
#include "tests/WildHands.h"
#include <gmock/gmock.h>

namespace {

std::vector<std::string> scenesOf(World& world) {
    std::vector<std::string> names;
    for (auto* scene : world.scenes.loaded()) names.push_back(scene->name);
    return names;
}

TEST(DemoMenu, TakesAwayWhatAPageHasBroughtAndNothingElse) {
    TestGame game("DeveloperTools", "DemoMenu");
    auto before = scenesOf(game);
    game.tap("Enter");
    for (auto* page : {"TableEditorPage", "ThrowPage", "MapGenerationExamplePage"}) {
        game.run(0.2);
        game.tap(page);
        game.run(2);
        EXPECT_GT(scenesOf(game).size(), before.size()) << page;
        game.tap("Back");
        game.run(0.5);
        EXPECT_EQ(scenesOf(game), before) << page;
    }
    game.tap("Back");
    game.run(0.2);
    EXPECT_TRUE(game.Player::find("Splash"));
    EXPECT_EQ(scenesOf(game), before) << "the menu's own scene stays";
}

TEST(DemoMenu, TheLogKeepsWhatIsChosen) {
    TestGame game("LogFilters");
    game.run(0.2);
    game.picture("log-filters");
    game.tap("\"Scene\"");
    game.tap("\"Tools\"");
    EXPECT_EQ(DebugUtils::LoadDebugConfig().GetFilter(), int(MessageFilter::Scene) + int(MessageFilter::Tools));
    EXPECT_TRUE(DebugUtils::Get().MessageFilterIsActive(MessageFilter::Tools));
    game.tap("\"Tools\"");
    EXPECT_FALSE(DebugUtils::Get().MessageFilterIsActive(MessageFilter::Tools));
}

// The game itself comes up beside the page, and what the mission controller says is seen there.
TEST(StoryDebugger, ReadsOutAStoryAndPlaysWhatIsChosen) {
    TestGame game("StoryDebugger");
    game.wait("Choice", 90);
    EXPECT_TRUE(game.sees("act 1, with"));
    auto panel = game.scenes.find("Sheet")->get<StoryDebuggerUI>();
    EXPECT_NE(panel->StoryLog().find("<b>"), std::string::npos);
    game.tap("Export");
    EXPECT_EQ(panel->StoryLog().find("<b>"), std::string::npos) << "a text for people";
    int texts = 0;
    for (auto& file : std::filesystem::directory_iterator(game.host.dataFolder)) texts += file.path().filename().string().starts_with("Story_");
    EXPECT_EQ(texts, 1);
    game.tap("Choice");
    game.run(8);
    EXPECT_TRUE(game.sees("Plays "));
}

// Whoever taps everything, in any order, finds nothing that breaks.
TEST(DeveloperToolsByChance, BearWildHands) {
    int uses = 0;
    for (unsigned seed : {1, 2}) {
        TestGame game("StoryDebugger", "DeveloperTools");
        game.wait("Choice", 90);
        Counter used(Control::OnAnyUse);
        WildHands hands(game, seed, 20);
        hands.stay = true;
        for (int i = 0; i < 8; ++i) {
            if (!game.Player::find("Speed")) game.press("F3");
            hands.play(5);
        }
        EXPECT_THAT(game.errors(), ::testing::IsEmpty()) << "seed " << seed << ", last: " << ::testing::PrintToString(hands.last);
        uses += used;
    }
    EXPECT_GT(uses, 20);
}

TEST(DemoScenes, WhoIsChasedWaitsAtEachPoint) {
    TestGame game("RunAway");
    auto thief = game.scenes.find("Thief"), player = game.scenes.find("Player");
    auto x = [&] { return thief->transform.worldPosition().x; };
    game.run(4);
    EXPECT_NEAR(x(), 2.5, 1.1);
    game.run(4);
    EXPECT_NEAR(x(), 2.5, 1.1) << "nobody comes";
    player->transform.setWorldPosition({0, 0, 0});
    game.run(4);
    EXPECT_NEAR(x(), 11, 1.1);
}

TEST(DemoScenes, AThrowComesDownAtItsTarget) {
    Vector3 from{-2, 1, 0}, to{6, 2.5f, 3};
    auto speed = ParabolicCurve::calcBallisticVelocityVector(from, to, 45);
    float time = (to.x - from.x) / speed.x;
    EXPECT_NEAR(from.z + speed.z * time, to.z, 0.01);
    EXPECT_GT(time, 0);
    auto flat = ParabolicCurve::calcBallisticVelocityVector({}, {10, 0, 0}, 30);
    EXPECT_NEAR(flat.length(), std::sqrt(10 * 9.81 / std::sin(3.14159265 / 3)), 0.01);
}

}
