#include "engine/screen/DeveloperView.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Label.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/TextField.h"
#include "engine/system/Files.h"
#include "game/Launch.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "game/tools/DebugUtils.h"
#include "game/tools/console/CheatConsoleManager.h"
#include "game/tools/console/DeveloperCommandsManager.h"
#include "game/tools/pages/Tip.h"
#include "tests/TestGame.h"
#include <gmock/gmock.h>
#include <thread>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct DeveloperTools : ::testing::Test {
    TestGame game{"DeveloperTools"};
    std::vector<std::string> lines() {
        std::vector<std::string> all;
        for (auto& row : game.scenes.find("Lines")->children())
            if (auto label = row->findBelow<Label>(Find::All)) all.push_back(label->text);
        return all;
    }
    void enter(const std::string& line) {
        game.type(line);
        game.press("Return");
        game.run(0.1f);
    }
    std::vector<std::string> replyTo(const std::string& line) {
        enter("clr");
        enter(line);
        auto all = lines();
        all.erase(all.begin());
        return all;
    }
};

TEST_F(DeveloperTools, TheConsoleRunsWhatIsTyped) {
    game.run(0.1f);
    EXPECT_FALSE(game.Player::find("Input"));
    game.press("`");
    game.run(0.1f);
    enter(" FPS ON ");
    EXPECT_THAT(lines(), ElementsAre("$  fps on ", "    Toggled on"));
    EXPECT_THAT(replyTo("fps  on"), ElementsAre("    [] is not a command. Please type [on] or [off]."));
    EXPECT_THAT(replyTo("help"),
        ElementsAre("    help     exit     clr     ver", "    fps     imdev     spn     lvl", "    schedule     sound     music     news",
            "    new     command     "));
    EXPECT_THAT(replyTo("help me"), ElementsAre("    RozoVazUdaz : no help topics match 'me'"));
    EXPECT_THAT(replyTo("jump"), ElementsAre("    <color=#ff0000ff>RozoVazUdaz command not found</color>"));
    EXPECT_THAT(replyTo("imdev"), ElementsAre("    Congrats you a are dev"));
    EXPECT_TRUE(DeveloperCommandsManager::Get()->GetFlag("imdev"));
    EXPECT_THAT(replyTo("command"), ElementsAre(testing::AnyOf("    Good words, everybody!", "    Has anybody seen my other shoe?")));
    EXPECT_THAT(replyTo("new NASTargetCards Target_Tram"), ElementsAre(testing::HasSubstr("Target_Tram stands in")));
    auto written =
        Serialization::ReadFileFromXML<Tarnwick::NASPickACard::Model::TargetCardCollection>("New_NASTargetCards.xml").CardCollection;
    ASSERT_TRUE(written.contains("Target_Tram"));
    EXPECT_EQ((*written.find("Target_Tram"))->ActionAjectives.size(), 6u);
    game.add("<object><NewsUserSaveDataController/><ReadersNewsDataController/></object>");
    EXPECT_EQ(replyTo("news").at(0), "    Asking for Samples/News/velmo_news/VelmoNews_5.xml");
    for (int i = 0; i < 200 && lines().size() < 3; ++i) game.run(0.01f), std::this_thread::sleep_for(std::chrono::milliseconds(2));
    EXPECT_THAT(lines().back(), HasSubstr("Edition "));
    for (int i = 0; i < 20; ++i) enter("ver");
    EXPECT_NEAR(game.scenes.find("List")->get<ScrollList>()->position().y, 0, 0.01) << "the last line is seen";
    game.picture("console");
    enter("");
    EXPECT_THAT(replyTo("fps on"), ElementsAre("    Toggled on")) << "typing goes on after an empty line";
    enter("exit");
    game.run(1.2f);
    EXPECT_FALSE(game.Player::find("Input"));
}

TEST_F(DeveloperTools, ZonesAreDrawnAsBoxes) {
    game.add("<object position='0 0 5'><Camera/></object>");
    game.add("<object position='0 0 12'><Collider kind='Zone' size='2 2 2'/></object>");
    game.add("<object position='0 0 12'><Collider size='2 2 2'/></object>");
    game.run(0.1f);
    int lines = 0;
    game.part<DeveloperPanels>().lines.at(0).draw([&](Vector2, Vector2) { ++lines; });
    EXPECT_EQ(lines, 12);
}

TEST_F(DeveloperTools, ButtonsForTestersWorkWhereTheyCan) {
    game.run(0.1f);
    game.press("F3");
    game.run(0.1f);
    auto speed = game.scenes.find("Speed")->findBelow<Label>();
    for (auto* text : {"Speed x 3", "Speed x 5", "Speed x 1"}) {
        game.tap("Speed");
        EXPECT_EQ(speed->text, text);
    }
    for (int most : {30, 60}) {
        game.tap("FixFPS");
        EXPECT_EQ(game.part<FrameRate>().most, most);
    }
    EXPECT_FALSE(game.scenes.find("WinEvent")->get<Button>()->isInteractable) << "no event is played";
    game.tap("Stats");
    game.run(1.2f);
    EXPECT_TRUE(game.Player::find("Performance"));
    game.picture("cheats");
    game.tap("Stats");
    EXPECT_FALSE(game.Player::find("Performance"));
    game.tap("Close");
    EXPECT_FALSE(game.Player::find("Speed"));
}

TEST_F(DeveloperTools, TheBenchmarkTakesThePlaceOfTheGameAndLeadsBack) {
    launch(game);
    game.run(0.4);
    game.press("F3");
    game.run(0.1);
    EXPECT_FALSE(game.scenes.find("SkipOnBoarding")->get<Button>()->isInteractable) << "logo and film would go on over it";
    game.tap("StartBenchmark");
    game.run(1);
    std::vector<std::string> names;
    for (auto* scene : game.scenes.loaded()) names.push_back(scene->name);
    EXPECT_THAT(names, ElementsAre("DeveloperTools", "Benchmark"));
    game.press("F3");
    game.run(0.1);
    game.tap("\"Back to the game\"");
    game.run(1);
    EXPECT_TRUE(game.scenes.isLoaded("01_Main"));
    EXPECT_FALSE(game.scenes.isLoaded("Benchmark"));
}

TEST(DebugFilters, FollowTheirRules) {
    auto filter = [](std::vector<std::pair<MessageFilter, bool>> entries) {
        DebugConfig config;
        for (auto& [f, enabled] : entries) config.NamedFilters.push_back({f, enabled});
        return config.GetFilter();
    };
    EXPECT_EQ(filter({{MessageFilter::Tools, false}}), 0);
    EXPECT_EQ(filter({{MessageFilter::None, true}, {MessageFilter::All, true}}), 1);
    EXPECT_EQ(filter({{MessageFilter::None, true}, {MessageFilter::Tools, true}}), 0);
    EXPECT_EQ(filter({{MessageFilter::Tools, true}, {MessageFilter::Scene, true}}), 5120);
    EXPECT_TRUE(DebugUtils::AssertMessage(false, "{0}", 1));

    TestGame game;
    game.write("VelmoConfiguration.xml",
        "<DebugConfig><NamedFilters><NamedFilter><Filter>Stelk</Filter><Enabled>true</Enabled></NamedFilter></NamedFilters></DebugConfig>");
    auto& log = DebugUtils::Get();
    log.Initialise();
    log.LogMessage(MessageFilter::Stelk, "heard {1} {0} {{}}", 2, "x");
    log.LogMessage(MessageFilter::Stelk, "{1} of {", 1);
    log.LogMessage(MessageFilter::Tools, "unheard");
    log.Update();
    auto text = readFile(DebugUtils::LogFileName());
    EXPECT_THAT(text, HasSubstr(" : [STELK]  - heard x 2 {}\n"));
    EXPECT_THAT(text, HasSubstr(" : [Parse Error]: [STELK]  - {1} of {\n"));
    EXPECT_EQ(text.find("unheard"), text.npos);
    DebugUtils::LogMessageAndPause("Look at {0}", "this");
    EXPECT_THAT(game.log, ::testing::Contains(HasSubstr("Look at this")));
    EXPECT_EQ(game.host.clock.timeScale, 0);
}

// A line belongs to the folder whose code has written it.
TEST(LogFile, HasWhatIsChosen) {
    TestGame game;
    DebugConfig config;
    config.NamedFilters.push_back({MessageFilter::Scene, true});
    DebugUtils::SaveDebugConfig(config);
    game.load("DeveloperTools");
    game.frames(2);
    logInfo("Said by a test");
    game.load("NoSuchScene");
    std::string text;
    for (int tries = 0; tries < 200 && text.find("NoSuchScene") == text.npos; ++tries) {
        game.frames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        text = readFile(DebugUtils::LogFileName());
    }
    EXPECT_THAT(text, ::testing::HasSubstr("[SCENE]  - "));
    EXPECT_THAT(text, ::testing::HasSubstr("NoSuchScene"));
    EXPECT_THAT(text, ::testing::Not(::testing::HasSubstr("Said by a test")));
}

TEST_F(DeveloperTools, AnIconTellsItsNameToAMouseThatRests) {
    game.run(0.1f);
    auto open = game.scenes.find("Open");
    auto tip = open->get<Tip>();
    auto move = [&](Vector2 by) {
        input().take({.kind = InputEvent::Move, .position = screen().toScreen(*open, open->transform.worldPosition()).value() + by});
        game.run(0.7f);
    };
    move({});
    EXPECT_TRUE(tip->IsShown());
    game.picture("tip");
    move({200, -200});
    EXPECT_FALSE(tip->IsShown());
}

}
