#include "engine/screen/DeveloperView.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/TextField.h"
#include "engine/screen/Window.h"
#include "engine/system/Files.h"
#include "game/Launch.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "engine/core/RecordXml.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/tools/debug/CheatConsoleManager.h"
#include "game/tools/debug/DebugUtils.h"
#include "game/tools/debug/DeveloperCommandsManager.h"
#include "game/tools/debug/LogCategories.h"
#include "game/tools/demo/Examples.h"
#include "game/tools/pages/Tip.h"
#include "game/tools/panel_editor/PanelFiles.h"
#include "tests/TestGame.h"
#include "tests/WaitUntil.h"
#include <gmock/gmock.h>
#include <regex>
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

TEST_F(DeveloperTools, ConsoleRunsTypedCommands) {
    game.run(0.1f);
    EXPECT_FALSE(game.Player::find("Input"));
    game.press("`");
    game.run(0.1f);
    enter(" FPS ON ");
    EXPECT_THAT(lines(), ElementsAre("$  fps on ", "    Toggled on"));
    EXPECT_THAT(replyTo("fps  on"), ElementsAre("    [] is not a command. Please type [on] or [off]."));
    EXPECT_THAT(replyTo("help"),
        ElementsAre("    help     exit     clr     ver", "    fps     imdev     spn     lvl", "    schedule     sound     music     news",
            "    new     command     panel     angle", "    bubble     "));
    EXPECT_THAT(replyTo("help me"), ElementsAre("    RozoVazUdaz : no help topics match 'me'"));
    EXPECT_THAT(replyTo("jump"), ElementsAre("    <color=#ff0000ff>RozoVazUdaz command not found</color>"));
    EXPECT_THAT(replyTo("imdev"), ElementsAre("    Congrats you a are dev"));
    EXPECT_TRUE(DeveloperCommandsManager::Get()->GetFlag("imdev"));
    EXPECT_THAT(replyTo("command"), ElementsAre(testing::AnyOf("    Good words, everybody!", "    Has anybody seen my other shoe?")));
    EXPECT_THAT(replyTo("new NASPickACardStoryCollection Story_Tram"), ElementsAre(testing::HasSubstr("Story_Tram is written to")));
    using Stories = Tarnwick::NASPickACard::Model::NASPickACardStoryCollection;
    auto written = Serialization::ReadFileFromXML<Stories>("New_NASPickACardStoryCollection.xml").StoryCollection;
    ASSERT_TRUE(written.contains("Story_Tram"));
    EXPECT_EQ((*written.find("Story_Tram"))->GeneralRunsID.size(), 1u);
    game.add("<object><NewsUserSaveDataController/><ReadersNewsDataController/></object>");
    EXPECT_EQ(replyTo("news").at(0), "    Asking for Samples/News/velmo_news/VelmoNews_5.xml");
    waitUntil([&] { game.run(0.01f); return lines().size() >= 3; });
    EXPECT_THAT(lines().back(), testing::MatchesRegex(" *Edition [0-9]+ has ([0-9]+) pieces, [1-9][0-9]* with all their pictures."));
    for (int i = 0; i < 20; ++i) enter("ver");
    EXPECT_NEAR(game.scenes.find("List")->get<ScrollList>()->position().y, 0, 0.01) << "the list must scroll to the last line";
    game.picture("console");
    enter("");
    EXPECT_THAT(replyTo("fps on"), ElementsAre("    Toggled on")) << "an empty line must not end the input";
    enter("exit");
    game.run(1.2f);
    EXPECT_FALSE(game.Player::find("Input"));
}

// Changes a comic panel on the stage: shows it from another angle, with the background that was drawn for that angle, and adds a place for
// a speech bubble.
TEST_F(DeveloperTools, PanelOnTheStageCanBeChangedFromTheConsole) {
    for (std::string place : {"Park_Pond_Shore_02_Low", "Park_Pond_Shore_01_High", "Park_Pond_Shore_High"})
        game.write("VelmoTheater/Places/" + place + ".xml", "<template from='VelmoTheater/Places/Pond' name='" + place + "'/>");
    game.press("`");
    EXPECT_THAT(replyTo("angle low"), ElementsAre("    No comic panel is being shown."));
    game.load("10_VelmoTheatre");
    auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>();
    auto& data = strip->ComicPanels.emplace_back();
    data.TypeOfPanel = "ComicPanel_Talk";
    data.Characters = {"tovira_Theatre_Rig", "Thief_Theatre_Rig"};
    data.Background = "Park_Pond_Shore_02_Low";
    TheaterManager::Get()->LoadTheater(strip, false);
    game.run(2.5f);
    auto panel = TheaterManager::Get()->ActivePanel();
    EXPECT_THAT(replyTo("angle high"), ElementsAre("    ComicPanel_Talk~High, Park_Pond_Shore_01_High"));
    EXPECT_EQ(panel->BackgroundMaterial(), "Park_Pond_Shore_01_High");
    EXPECT_GT(panel->object().find("Stage/Backdrop")->transform.scale().x, 1.4f);
    EXPECT_THAT(replyTo("angle mid"), ElementsAre("    ComicPanel_Talk~Mid, Park_Pond_Shore_01_High"));
    EXPECT_EQ(panel->object().find("Stage/Backdrop")->transform.scale().x, 1);

    EXPECT_THAT(replyTo("bubble 5"), ElementsAre("    There is no such column."));
    EXPECT_THAT(replyTo("bubble 0").at(0), HasSubstr("SpeechBubble_0_2 covers the last one."));
    auto place = panel->object().find("Stage/Bubbles/SpeechBubble_0_2");
    ASSERT_TRUE(place);
    EXPECT_EQ(place->findBelow<Label>()->text, "0,2");
    place->transform.setPosition(Vector2{-300, 20});
    game.picture("panel-editors");
    replyTo("bubble");
    EXPECT_EQ(Window::clipboard(), "<object position=\"-300 20\" size=\"760 180\"><DialogLocation SetId=\"0\" UniqueDialogId=\"2\" "
                                "speaker=\"Hero\" alignment=\"0 0\"/></object>\n");

    game.write("PanelXML", "in the way, as a full disk is");
    EXPECT_THAT(replyTo("panel").at(0), HasSubstr("The design can't be saved: "));
}

// The command "panel" writes the design of the visible panel. What makers change in this file is shown, also in deeds, and whatever
// alternative poses the panel has.
TEST(PanelDesigns, ChangedPosesAndFacesAreShown) {
    for (std::string id : {"ComicPanel_Talk", "ComicPanel_Push_2+0", "ComicPanel_Push"}) {
        std::string design;
        auto shown = [&] {
            TestGame game("10_VelmoTheatre");
            if (!design.empty()) game.write("PanelXML/" + id + "_DesignerData.xml", design);
            auto strip = std::make_shared<Tarnwick::MissionSystem::ComicPanelSequence>();
            strip->ComicPanels.emplace_back().TypeOfPanel = id;
            strip->ComicPanels[0].Characters = {"tovira_Theatre_Rig", "Thief_Theatre_Rig"};
            TheaterManager::Get()->LoadTheater(strip, false);
            game.run(2.5f);
            auto panel = TheaterManager::Get()->ActivePanel();
            design = toXml(PanelFiles::DesignOf(*panel));
            std::vector<std::string> all;
            for (auto& figure : panel->object().findAllBelow<Puppet>()) all.push_back(figure->pose + " " + figure->face);
            return all;
        };
        shown();
        design = std::regex_replace(design, std::regex("(<AnimationClipName>)[^<]*"), "$1Cheer_2");
        design = std::regex_replace(design, std::regex("(<CharacterBlendShape>)[^<]*"), "$1Angry");
        EXPECT_THAT(shown(), ElementsAre("Cheer2 Angry", "Cheer2 Angry")) << id;
    }
}

// The view shows the current values. They can't be edited, because changes would have no effect.
TEST_F(DeveloperTools, DeveloperViewShowsTheCurrentSaveData) {
    game.load("05_GlobalManagers");
    auto& profile = UserSaveDataManager::Get()->ActiveProfile();
    auto& seen = game.scenes.find("Save")->get<EditorSaveData>()->data.Slot[0];
    game.part<DeveloperPanels>().areShown = true;
    for (int coins : {3, 5}) {
        profile.CollectedTokens = coins;
        game.run(0.1f);
        EXPECT_EQ(seen.CollectedTokens, coins);
    }
}

TEST_F(DeveloperTools, ZonesAreDrawnAsBoxes) {
    game.add("<object position='0 0 5'><Camera/></object>");
    game.add("<object position='0 0 12'><Collider kind='Zone' size='2 2 2'/></object>");
    game.add("<object position='0 0 12'><Collider size='2 2 2'/></object>");
    for (auto* edge : {"Color='#ff0000'", "DisableGizmos='true'"})
        game.add("<object position='0 0 12'><Collider kind='Zone' size='2 2 2'/><NASEventEdge " + std::string(edge) + "/></object>");
    game.run(0.1f);
    int lines = 0, ofEncounters = 0;
    game.part<DeveloperPanels>().lines.at(0).draw([&](Vector2, Vector2, Colour colour) {
        ++(colour == Colour{1, 0, 0} ? ofEncounters : lines);
    });
    EXPECT_EQ(lines, 12);
    EXPECT_EQ(ofEncounters, 12);

    game.add(R"(<object><Canvas/><object><TheaterComicPropSlot/></object>
      <object position="100 0"><TheaterComicPropSlot PropFootprint="FP_Medium" PropHeight="Small"/></object></object>)");
    game.run(0.1f);
    float widest = 0;
    game.part<DeveloperPanels>().lines.at(0).draw([&](Vector2 from, Vector2 to, Colour) { widest = std::max(widest, to.x - from.x); });
    EXPECT_NEAR(widest, 660, 1) << "the place of a medium thing is as wide as two small ones";

    game.add(R"(<object position='0 0 12'><CatmullRomSpline ControlPointsList='A, B, C'/>
      <object name='A'/><object name='B' position='2 0 0'/><object name='C' position='1 2 0'/></object>)");
    game.add("<object position='0 0 12'><MapObject Type='EventMarker'/></object>");
    int curve = 0, markers = 0, controlPoints = 0;
    game.run(0.1f);
    game.part<DeveloperPanels>().lines.at(0).draw([&](Vector2 from, Vector2 to, Colour colour) {
        curve += colour == Colour{0, 0.6f, 0.35f} && (to - from).length() < 40;
        markers += colour == Colour{1, 0, 1};
        controlPoints += colour == Colour{0, 0, 0};
    });
    EXPECT_GE(curve, 50);
    EXPECT_EQ(markers, 12);
    EXPECT_EQ(controlPoints, 3 * 12);
}

TEST_F(DeveloperTools, TesterButtonsAreDisabledWhereTheyCannotWork) {
    game.run(0.1f);
    game.press("F3");
    game.run(0.1f);
    auto speed = game.scenes.find("Speed")->findBelow<Label>();
    for (auto* text : {"Speed x 3", "Speed x 5", "Speed x 1"}) {
        game.tap("Speed");
        EXPECT_EQ(speed->text, text);
    }
    for (int maxFrameRate : {30, 60}) {
        game.tap("FixFPS");
        EXPECT_EQ(game.part<FrameRate>().maxPerSecond, maxFrameRate);
    }
    EXPECT_FALSE(game.scenes.find("WinEvent")->get<Button>()->isInteractable) << "there is no event to win";
    game.tap("Stats");
    game.run(1.2f);
    EXPECT_TRUE(game.Player::find("Performance"));
    game.picture("cheats");
    game.tap("Stats");
    EXPECT_FALSE(game.Player::find("Performance"));
    game.tap("Close");
    EXPECT_FALSE(game.Player::find("Speed"));
    game.load("WritersTool");
    game.wait("NewTitle");
    game.press("F3");
    game.run(0.1f);
    EXPECT_FALSE(game.scenes.find("FreeRoam")->get<Button>()->isInteractable) << "the writer's tool has a mode, but no player";
}

TEST_F(DeveloperTools, BenchmarkReplacesTheGameAndLeadsBackToIt) {
    launch(game);
    game.run(0.4);
    game.press("F3");
    game.run(0.1);
    EXPECT_FALSE(game.scenes.find("SkipOnBoarding")->get<Button>()->isInteractable)
        << "the logo and the film would continue over the new mode";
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

TEST(DebugFilters, DecideWhichMessagesAreWritten) {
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
    log.Log(MessageFilter::Stelk, 42);
    log.LogMessage(MessageFilter::Tools, "unheard");
    log.Update();
    auto text = readFile(DebugUtils::LogFileName());
    EXPECT_THAT(text, HasSubstr(" : [STELK]  - heard x 2 {}\n"));
    EXPECT_THAT(text, HasSubstr(" : [Parse Error]: [STELK]  - {1} of {\n"));
    EXPECT_THAT(text, HasSubstr(" : [STELK]  - 42\n"));
    EXPECT_EQ(text.find("unheard"), text.npos);
    struct { std::function<void()> how; const char* told; } pauses[] = {
        {[] { DebugUtils::LogMessageAndPause("Look at {0}", "this"); }, "Look at this"},
        {[] { DebugUtils::AssertMessage("{0} is upside down", "It"); }, "It is upside down"}};
    for (auto& [how, told] : pauses) {
        game.host.clock.timeScale = 1;
        how();
        EXPECT_THAT(game.log, ::testing::Contains(HasSubstr(told)));
        EXPECT_EQ(game.host.clock.timeScale, 0);
    }
}

// Usually, the category of a log line depends on the folder of the code that writes it.
TEST(LogFile, ContainsOnlyTheChosenCategories) {
    TestGame game;
    DebugConfig config;
    for (auto filter : {MessageFilter::Scene, MessageFilter::System, MessageFilter::Tools}) config.NamedFilters.push_back({filter, true});
    DebugUtils::SaveDebugConfig(config);
    game.load("DeveloperTools");
    game.frames(2);
    logInfo("Said by a test");
    guarded("Said by a test", [] { throw std::runtime_error("on purpose"); });             // has the category of the caller, too
    DebugUtils::Get().LogMessage(MessageFilter::Tools, "Said once");
    game.load("NoSuchScene");
    game.frames(1);
    auto text = readFile(DebugUtils::LogFileName());
    EXPECT_THAT(text, ::testing::HasSubstr("[SCENE]  - "));
    EXPECT_THAT(text, ::testing::HasSubstr("NoSuchScene"));
    EXPECT_THAT(text, ::testing::Not(::testing::HasSubstr("Said by a test")));
    EXPECT_THAT(text, ::testing::HasSubstr("[TOOLS]  - Said once"));
    EXPECT_EQ(text.find("Said once"), text.rfind("Said once"));
}

// The compiler gives some source files complete paths, and others paths relative to the build folder.
TEST(LogFile, CategoryIsFoundWhereverTheProjectIs) {
    for (auto& [file, category] : {std::pair("../../game/ui/UITweens.h", MessageFilter::UI),
             {"/home/me/game/game/main.cpp", MessageFilter::Game}, {"/home/me/game/engine/core/World.cpp", MessageFilter::System}})
        EXPECT_EQ(LogCategories::CategoryOf(file), category) << file;
}

TEST_F(DeveloperTools, TooltipIsShownWhileTheMouseRestsOnAnIcon) {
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
