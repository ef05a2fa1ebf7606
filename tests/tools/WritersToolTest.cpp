#include "engine/core/RecordXml.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "engine/screen/ScrollList.h"
#include "engine/screen/TextField.h"
#include "engine/system/Files.h"
#include "game/MissionsEngine/Series.h"
#include "game/VelmoTheater/Assembly/SequenceCreator.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/content/ResourceContainer.h"
#include "game/VelmoTheater/Playback/TheaterSession.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/tools/mission_editor/Cast.h"
#include "game/tools/writers/CastAndThings.h"
#include "game/tools/writers/GivenStories.h"
#include "game/tools/writers/PanelPhotographer.h"
#include "game/tools/writers/QuenorWritersToolDataHandler.h"
#include "game/tools/writers/SceneItemKinds.h"
#include "game/tools/writers/QuenorWritersToolIssueWrangler.h"
#include "game/tools/writers/StoryElements.h"
#include "game/ui/VelmoUIManager.h"
#include "tests/TestGame.h"
#include "tests/Trouble.h"
#include "tests/WildHands.h"
#include <algorithm>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

namespace {

using ::testing::IsEmpty;

std::vector<std::string> linesOf(const std::string& text) {
    std::vector<std::string> lines;
    std::istringstream in(text);
    for (std::string line; std::getline(in, line);) lines.push_back(line);
    return lines;
}

// Works on copies of all stories, and of the files that are generated from them.
struct WritersTool : ::testing::Test {
    TestGame game;
    WritersTool() {
        for (auto folder : {"Stories", "Data/Stories", "VelmoTheater/HeroOverrides", "WritersTool/SeriesData", "WritersTool/IssueData"})
            for (auto& path : resourcesIn(folder, ".xml")) game.write(path + ".xml", textOf(path));
        game.load("WritersTool");
        game.wait("Stories");
    }
    static std::string textOf(const std::string& path) {
        std::string text;
        readResource(path, ".xml", text);
        return text;
    }
    static QuenorWritersToolDataHandler& story() { return *QuenorWritersToolDataHandler::Get(); }
    Ref<Object> cards() { return game.Player::find("Stories")->find("All/Content"); }
    // Opens a story from the list. New stories move the others down, so the list must scroll to the story's card first.
    void open(const std::string& title) {
        while (!cards()->findAbove<engine::ScrollList>()->bringIntoSight(*cards()->find(title), 1)) game.frames(1);
        game.tap(title);
        game.wait("Editor");
        game.run(0.7);                         // waits, because a second touch at the same place is ignored at first
    }
    void choose(const char* choice) {
        game.tap("Search");
        game.type(choice);
        game.run(0.3);
        game.tap(choice);
        game.run(0.3);
    }
    void choose(const char* button, const char* choice) {
        game.tap(button);
        game.run(0.3);
        choose(choice);
    }
    // Expects that the game plays the intro and outro of each act exactly as the tool shows them.
    static void expectItIsPlayed() {
        using enum WritersToolSceneType;
        constexpr WritersToolSceneType scenes[][2] = {{Issue1Intro, Issue1Outro}, {Issue2Intro, Issue2Outro}, {Issue3Intro, Issue3Outro}};
        auto& series = *story().CurrentSeries();
        auto hero = story().ActiveHeroId();
        auto shown = [&](WritersToolSceneType scene) {         // returns the comic as the current hero sees it
            auto seen = series;
            seen.Scenes[scene] = story().Scene(scene);
            return toXml(SequenceCreator::GetSequence(seen, scene));
        };
        for (int act = 0; act < story().ActCount(); ++act) {
            EXPECT_EQ(shown(scenes[act][0]), toXml(SequenceCreator::GetIntro(series, act, hero)));
            EXPECT_EQ(shown(scenes[act][1]), toXml(SequenceCreator::GetOutro(series, act, hero)));
        }
    }
    static std::string lineWith(const std::string& words) {
        for (auto& line : linesOf(textOf("Stories/TheVeryBigLeftShoe")))
            if (line.find(words) != std::string::npos) return line.substr(line.find('<'));
        return "";
    }
    // Changes a text in the intro of the second act, or of the first act if there is only one. Uses the second panel if there is one.
    static void say(const std::string& words) {
        using enum WritersToolSceneType;
        auto comic = story().ActCount() > 1 ? Issue2Intro : Issue1Intro;
        write(comic, story().Scene(comic).ScenePanels.size() > 1, words);
    }
    static void write(WritersToolSceneType comic, int panel, const std::string& words) {
        story().ChangePanel(comic, panel, [&](WritersToolScenePanel& changed) { changed.SpeechBubbles.at(0).BubbleText = words; });
    }
    // Runs the programs of the build that read stories. Returns the folder to which they write.
    static std::filesystem::path expectItCanBeBuilt(TestGame& game) {
        namespace fs = std::filesystem;
        auto resources = game.host.dataFolder / "resources", made = game.host.dataFolder / "made";
        fs::create_directories(resources);
        for (std::string path : {"Stories", "Figures", "WritersTool"}) {
            fs::copy(SOURCE_FOLDER "/resources/" + path, resources / path, fs::copy_options::recursive);
            auto changed = game.host.resourceFolders[0] / path;
            if (fs::exists(changed))
                fs::copy(changed, resources / path, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
        }
        for (auto& entry : fs::directory_iterator(SOURCE_FOLDER "/resources"))
            if (!fs::exists(resources / entry.path().filename()))
                fs::create_directory_symlink(fs::absolute(entry), resources / entry.path().filename());
        for (std::string table : {"SerialisedData/Actions/Verbs.xml", "Data/Adjective/Adjectives.xml"}) {
            fs::create_directories((made / table).parent_path());
            fs::copy(BUILD_FOLDER "/resources/" + table, made / table);
        }
        EXPECT_EQ(std::system(("\"" BUILD_FOLDER "/rooms\" \"" + resources.string() + "\" \"" + made.string() + "\"").c_str()), 0);
        return made;
    }
    static void change(const std::string& setting, const std::string& value) {
        story().Change([&](pugi::xml_node element) { setSetting(element, setting, value); });
    }
    static std::size_t panelCount(WritersToolSceneType comic) { return story().Scene(comic).ScenePanels.size(); }
    static void copyPanel(WritersToolSceneType comic, int panel) {             // adds the copy at the end
        story().ChangeComic(comic, [&](pugi::xml_node element) {
            addElement(element, panelsIn(element).at(std::size_t(panel)), lastElement(element));
        });
    }
    static void deletePanel(WritersToolSceneType comic, int panel) {
        story().ChangeComic(comic, [&](pugi::xml_node element) { removeElement(panelsIn(element).at(std::size_t(panel))); });
    }
};

TEST_F(WritersTool, ChangingATextChangesOnlyItsLineInTheFile) {
    auto stories = SeriesCollection::Library();
    std::set<std::string> files;
    std::size_t count = 0;
    for (auto& [id, series] : stories->Series) {
        if (series->IsFreeRoam) continue;
        ++count;
        std::map<std::string, std::string> before;
        for (auto& path : resourcesIn("Stories", ".xml")) before[path] = textOf(path);
        story().LoadSeries(id);
        say("\"Salt & pepper\" < 3");
        ASSERT_EQ(story().Problem(), "") << series->Title.str();
        int changed = 0;
        for (auto& [path, text] : before) {
            auto was = linesOf(text), is = linesOf(textOf(path));
            ASSERT_EQ(was.size(), is.size()) << path;
            for (std::size_t i = 0; i < was.size(); ++i) if (was[i] != is[i]) ++changed, files.insert(path);
        }
        EXPECT_EQ(changed, 1) << series->Title.str();

        auto written = toXml(*story().CurrentSeries());        // when the story is read again, it must be the same
        story().LoadSeries(id);
        EXPECT_EQ(toXml(*story().CurrentSeries()), written);
        say("Something else");
        story().Undo();
        EXPECT_EQ(toXml(*story().CurrentSeries()), written);
        story().LoadSeries(id);
        EXPECT_EQ(toXml(*story().CurrentSeries()), written);
    }
    EXPECT_EQ(files.size(), count);
    EXPECT_THAT(game.errors(), IsEmpty());
}

// Faces, camera, bubble styles, captions above and below, and a bubble's tail must be saved in the file and played in the theater.
TEST_F(WritersTool, LookOfAPanelIsSavedAndPlayed) {
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    story().ChangePanel(WritersToolSceneType::Issue1Intro, 1, [](WritersToolScenePanel& panel) {
        panel.SetKind("ComicPanel_Talk", "Near");
        panel.Props = {};
        panel.FacialExp[1] = {{CharacterBlendShape::Sad, 0.5f}};
        panel.SpeechBubbles = {{0, 0, "Once upon a Tuesday", QuenorSpeechBubbleType::CaptionThought},
            {1, 0, "Psst!", QuenorSpeechBubbleType::Whisper}, {0, 1, "Later.", QuenorSpeechBubbleType::Caption}};
        panel.SpeechBubbles[1].Tail = WritersToolBubbleTail::Between({0, -60}, {200, -190}, true);
    });
    ASSERT_EQ(story().Problem(), "");
    EXPECT_EQ(lineWith("Once upon a Tuesday"), R"(<panel who="HERO, Ally" camera="Near" faces=", Sad 0.5" right="Psst!" rightAs="Whisper" tells="Once upon a Tuesday" tellsAs="CaptionThought" under="Later.">)");
    EXPECT_EQ(lineWith("<tail"), R"(<tail of="right" from="0 -60" to="200 -190" isFlipped="true"/>)");
    auto told = textOf("Stories/TheVeryBigLeftShoe");
    story().LoadSeries(story().CurrentSeries()->UniqueID);
    auto comic = SequenceCreator::GetIntro(*story().CurrentSeries(), 0, "tovira");
    auto& panel = comic.ComicPanels.at(1);
    for (unsigned picture = 1; picture < 9; ++picture) {       // a panel's pictures differ in small details, but not in these settings
        auto stage = TheaterActiveComicPanel::Load(panel, nullptr, false, picture);
        stage->object().setActive(true);
        stage->RefreshPanelWritersTool();
        stage->GetDialogHandler().ShowAllDialogue();
        stage->SkipToEnd();
        game.run(0.1);
        EXPECT_EQ(stage->object().name, "ComicPanel_Talk~Near");
        auto friendly = stage->CharacterSlots().at(1)->object().findBelow<Puppet>();
        EXPECT_EQ(friendly->face, "Sad");
        EXPECT_EQ(friendly->faceStrength(), 0.5f);
        int tails = 0;
        for (auto& bubble : stage->object().findAllBelow<TheaterPanelSpeechBubble>()) {
            auto tip = bubble->FindTail().tip - bubble->transform().rectangle().centre();
            tails += (tip - Vector2{200, -190}).length() < 1;
        }
        EXPECT_EQ(tails, 1);
        stage->object().destroyNow();
    }
    say("Hm?");                                                // a change for Undo, which must restore the file
    story().Undo();
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), told);
    story().ChangePanel(WritersToolSceneType::Issue1Intro, 1, [](WritersToolScenePanel& changed) { changed.FacialExp = {}; });
    expectItIsPlayed();
    EXPECT_THAT(game.errors(), IsEmpty());
}

// Every panel that can be chosen can also be saved, and must be read as it was written.
TEST_F(WritersTool, RandomScenesAreSavedAndPlayedCorrectly) {
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    Chance chance(unsigned(settingOr("SEED", 1)));
    auto any = [&](auto... all) { return std::vector<std::string>{all...}.at(std::size_t(chance.between(0, sizeof...(all)))); };
    auto style = [&] { return QuenorSpeechBubbleType(chance.between(0, 18)); };
    for (int round = 0; round < settingOr("RUNS", 10); ++round) {
        story().ChangeComic(WritersToolSceneType::Issue1Intro, [&](pugi::xml_node comic) {
            auto old = panelsIn(comic);
            for (int i = 0; i < 8; ++i) {
                WritersToolScenePanel panel;
                int people = chance.between(0, 3);
                for (int slot = 0; slot < people; ++slot) {
                    panel.Characters.push_back(any("HERO", "Ally", "Tam", "Mastermind"));
                    if (chance.between(0, 2)) panel.FacialExp[slot] = {{CharacterBlendShape(chance.between(0, 10)), 1}};
                }
                auto kind = people ? any("Talk", "Give", "Trouble", "Hooray", "Ahead", "Push") : std::string("Star");
                panel.SetKind("ComicPanel_" + kind, people ? any("", "", "Near", "Far") : "");
                panel.Background = any("Street", "PondNight");
                QuenorWritersToolDataHandler::PutThings(panel, {any("", "Boot", "LEFT_SHOE"), any("", "", "Cake")});
                if (chance.between(0, 2)) panel.SpeechBubbles.push_back({0, 0, any("One", "<Two> & \"three\""), style()});
                if (people && chance.between(0, 2)) panel.SpeechBubbles.push_back({1, 0, "Four", style()});
                if (people && chance.between(0, 2)) panel.SpeechBubbles.push_back({0, 1, "Five", style()});
                writePanel(addElement(comic, "panel", lastElement(comic)), nullptr, panel);
            }
            for (auto& panel : old) removeElement(panel);
        });
        ASSERT_EQ(story().Problem(), "");
        expectItIsPlayed();
        ASSERT_FALSE(HasFailure()) << "round " << round << "\n" << textOf("Stories/TheVeryBigLeftShoe").substr(0, 4000);
    }
}

TEST_F(WritersTool, PanelsCanBeMovedCopiedAndDeleted) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    game.run(0.5);
    auto words = [&] {
        std::vector<std::string> all;
        for (auto& [number, panel] : story().Scene(WritersToolSceneType::Issue1Intro).ScenePanels)
            all.push_back(panel.SpeechBubbles.at(0).BubbleText);
        return all;
    };
    auto was = words();
    ASSERT_EQ(was.size(), 3u);
    auto text = textOf("Stories/TheVeryBigLeftShoe");
    struct { std::function<void()> how; std::vector<std::string> is; } steps[] = {
        {[&] { game.drag("Panel1", "Panel3"); }, {was[1], was[2], was[0]}},
        {[&] { game.tap("Left"); }, {was[1], was[0], was[2]}},
        {[&] { game.tap("Copy"); }, {was[1], was[0], was[2], was[0]}},
        {[&] { game.tap("Delete"); }, {was[1], was[0], was[2]}},
        {[&] { game.tap("Delete"); }, {was[1], was[0]}}};
    for (auto& step : steps) {
        step.how();
        game.run(0.2);
        EXPECT_EQ(words(), step.is);
        expectItIsPlayed();
    }
    while (story().CanUndo()) story().Undo();
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), text);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(WritersTool, UndoingAllStepsRestoresTheFilesExactly) {
    auto stories = SeriesCollection::Library();                // keeps the old library, because saving loads it again
    for (auto& [id, series] : stories->Series) {
        if (series->IsFreeRoam) continue;
        story().LoadSeries(id);
        std::map<std::string, std::string> before;
        for (auto folder : {"Stories", "VelmoTheater/HeroOverrides", "WritersTool/SeriesData", "WritersTool/IssueData"})
            for (auto& path : resourcesIn(folder, ".xml")) before[path] = textOf(path);
        using enum WritersToolSceneType;
        change("about", "About nothing.");
        say("Hm?");
        story().ChangePanel(Issue1Intro, 1, [](WritersToolScenePanel& panel) { panel.Characters = {"Tam", "HERO"}; });
        if (story().ActCount() == 3 && panelCount(Issue3Outro) > 1) deletePanel(Issue3Outro, 0);
        while (story().CanUndo()) story().Undo();
        for (auto& [path, text] : before) EXPECT_TRUE(textOf(path) == text) << path;
    }
}

TEST_F(WritersTool, InvalidChangeIsRejectedAndLaterOnesAreSaved) {
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    story().ChangeAct(0, [](pugi::xml_node act) { setSetting(act, "place", "Nowhere"); });
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr("there is no place 'Nowhere'"));
    say("Still here");
    EXPECT_EQ(story().Problem(), "");
    story().LoadSeries(story().CurrentSeries()->UniqueID);
    EXPECT_EQ(story().CurrentSeries()->Scenes.find(WritersToolSceneType::Issue2Intro)->ScenePanels.find(1)->SpeechBubbles[0].BubbleText,
        "Still here");
}

TEST_F(WritersTool, ActsWithoutEventsOrWithTooManyAreRejected) {
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    for (auto* setting : {"points", "eventsAtATime"}) {
        story().ChangeAct(0, [&](pugi::xml_node act) { setSetting(act, setting, "0"); });
        EXPECT_THAT(story().Problem(), ::testing::HasSubstr("it would never end")) << setting;
    }
    auto add = [](const char* event, const char* heroes) {     // the act already has one such event
        story().ChangeAct(0, [&](pugi::xml_node act) {
            auto room = addElement(act, "room", lastElement(act));
            setSetting(room, "event", event);
            setSetting(room, "heroes", heroes);
        });
    };
    add("A_211_A", "tovira");
    add("A_221_A", "kestro");
    EXPECT_EQ(story().Problem(), "");
    add("A_231_A", "");
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr("3 A_ events are too many: HighStreet has 2 spots for them"));
}

TEST_F(WritersTool, NothingIsWrittenInSequenceEditOnlyMode) {
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    auto before = textOf("Stories/TheVeryBigLeftShoe");
    story().SequenceEditOnly = true;
    say("Only for now");
    EXPECT_EQ(story().Scene(WritersToolSceneType::Issue2Intro).ScenePanels.find(1)->SpeechBubbles[0].BubbleText, "Only for now");
    story().RemoveAct(2);
    EXPECT_EQ(story().ActCount(), 2);
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), before);
    story().Undo();
    EXPECT_EQ(story().ActCount(), 3);
    EXPECT_TRUE(story().Leave());
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), before);
    auto stories = resourcesIn("Stories", ".xml");
    story().SaveCurrentSeriesAsNew();
    story().CreateNewSeries("A Try");
    EXPECT_EQ(resourcesIn("Stories", ".xml"), stories);
    story().DeleteCurrentSeries();
    EXPECT_EQ(resourcesIn("Stories", ".xml"), stories);
}

TEST_F(WritersTool, OldTitleIsKeptIfTheNewOneIsEmpty) {
    open("The Very Big Left Shoe");
    for (auto words : {" ", ""}) {
        game.tap("Title");
        game.press("Ctrl+A");
        game.press("Backspace");
        game.type(words);
        game.press("Return");
        game.frames(2);
        EXPECT_TRUE(game.sees("The Very Big Left Shoe"));
        EXPECT_FALSE(story().CanUndo());
    }
}

TEST_F(WritersTool, EditingContinuesAfterAFullDiskAndAfterChangesByHand) {
    auto id = SeriesCollection::Library()->Series.begin()->first;
    constexpr auto comic = WritersToolSceneType::Issue2Intro;
    story().LoadSeries(id);
    auto count = panelCount(comic);
    {                                          // the disk has space for the story, but not for all files that are generated from it
        FullDisk disk(60'000);
        copyPanel(comic, 0);
        story().ChangeAct(1, [](pugi::xml_node act) { setSetting(act, "about", "One panel more."); });
    }
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr("can't be written"));
    say("There is room again");
    EXPECT_EQ(story().Problem(), "");
    expectItIsPlayed();

    std::string file = "Stories/TheVeryBigLeftShoe", theirs = textOf(file), line = lineWith("There is room again");
    game.write(file + ".xml", theirs.insert(theirs.find(line), "<panel tells=\"By hand\" thing=\"Shoe\"/>\n      "));
    story().LoadSeries(id);
    EXPECT_EQ(panelCount(comic), count + 2);
    write(comic, 1, "And by mouse");
    EXPECT_EQ(story().Problem(), "");
    EXPECT_THAT(textOf(file), ::testing::HasSubstr("And by mouse"));
    expectItIsPlayed();
}

// The comic before an act's last event is optional. It appears with its first panel, and disappears with its last one.
TEST_F(WritersTool, OptionalComicBeforeTheLastEventCanBeAddedAndRemoved) {
    open("The Very Big Left Shoe");
    auto before = textOf("Stories/TheVeryBigLeftShoe");
    auto press = [&](const char* what) { game.Player::find("Finale")->find(what)->get<engine::Button>()->OnClick(); };
    press("Panels/New");
    game.frames(5);
    EXPECT_EQ(story().Problem(), "");
    EXPECT_THAT(textOf("Stories/TheVeryBigLeftShoe"),
        ::testing::HasSubstr("<finale>\n      <panel who=\"HERO, Ally\"/>\n    </finale>\n\n    <room name=\"NotTheThief\""));
    EXPECT_EQ(
        SequenceCreator::GetStoryEventIntro(*SeriesCollection::Library()->Series.begin()->second, 0, "tovira").ComicPanels.size(), 1u);
    press("Panels/Panel1/Tools/Delete");
    game.frames(5);
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), before);
    EXPECT_THAT(game.errors(), IsEmpty());
}

// Copies of another comic's panels can be added to a comic.
TEST_F(WritersTool, PanelsCanBeCopiedFromAnotherComic) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    auto before = textOf("Stories/TheVeryBigLeftShoe");
    auto count = panelCount(WritersToolSceneType::Issue1Outro);
    game.Player::find("Outro")->find("Heading/TakeComic")->get<engine::Button>()->OnClick();
    game.run(0.5);
    EXPECT_TRUE(game.sees("Select a sequence for the story"));
    auto all = resourcesIn("VelmoTheater/HeroOverrides", ".xml");
    EXPECT_EQ(game.scenes.find("Choices")->find("List/Content")->childCount(), all.size()) << "the list must contain all comics";
    game.picture("take-comic");
    game.tap("Search");
    game.type("snow in july 1 intro");
    game.run(0.5);
    game.tap("\"Snow in july 1 intro\"");
    game.run(0.5);
    auto theirs = ResourceContainer::LoadHeroOverride("SnowInJuly_1_Intro");
    auto& panels = story().Scene(WritersToolSceneType::Issue1Outro).ScenePanels;
    ASSERT_EQ(panels.size(), count + theirs->Panels.size());
    EXPECT_EQ(panels.find(int(count))->SpeechBubbles.at(0).BubbleText, theirs->Panels[0].Dialogue.at(0).Text);
    EXPECT_TRUE(game.Player::find("Outro")->find("Panels/Panel" + std::to_string(count + 1) + "/Chosen")->isActive());
    expectItIsPlayed();
    game.tap("Undo");
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), before);
    EXPECT_THAT(game.errors(), IsEmpty());
}

// When the story's object changes, covers and panels must show the new one.
TEST_F(WritersTool, NewStoryObjectReplacesTheOldOneEverywhere) {
    open("The Very Big Left Shoe");
    game.tap("AboutTab");
    game.tap("Thing");
    game.tap("Search");
    game.type("kettle");
    game.frames(2);
    game.tap("\"Kettle\"");
    auto text = textOf("Stories/TheVeryBigLeftShoe");
    EXPECT_THAT(text, ::testing::HasSubstr("object=\"Kettle\""));
    EXPECT_THAT(lineWith("An enormous left shoe"), ::testing::HasSubstr("thing=\"Kettle\""));
    EXPECT_EQ(story().Problem(), "");
    game.tap("Undo");
    EXPECT_THAT(textOf("Stories/TheVeryBigLeftShoe"), ::testing::HasSubstr("object=\"LEFT_SHOE\""));
}

// Reading and writing a file must change nothing in it, however its author has formatted it.
TEST(XmlText, FilesStayAsTheyAre) {
    std::size_t count = 0;
    for (std::string folder : {"Stories", "Rooms", "Figures", "WritersTool"})
        for (auto& file : std::filesystem::directory_iterator(SOURCE_FOLDER "/resources/" + folder)) {
            if (file.path().extension() != ".xml") continue;
            auto text = readFile(file.path());
            EXPECT_TRUE(toText(readXml(text)) == text) << file.path();
            ++count;
        }
    EXPECT_GT(count, 15u);
    const std::string text
        = "<!-- <a> -->\n<?xml version=\"1.0\"?>\n<a\n  b='\"c\"'\td=\"&gt; > &#10;\"\n>\n\n  <e  f=\"\" />x &amp; y\n</a>";
    EXPECT_EQ(toText(readXml(text)), text);
}

TEST(XmlText, ChangesKeepTheRestOfTheFile) {
    const std::string text = "<a>\n\n  <b c=\"1\"\n    d=\"2\"/> <!-- one -->\n\n  <e/>\n</a>\n";
    auto with = [&](auto change) {
        auto file = readXml(text);
        change(file.child("a"), file.child("a").child("b"));
        return toText(file);
    };
    auto replaced = [&](std::string what, std::string by) { auto now = text; return now.replace(now.find(what), what.size(), by); };
    EXPECT_EQ(with([](auto, auto b) { setSetting(b, "c", "\"B\" & <more>"); }), replaced("1", "&quot;B&quot; &amp; &lt;more>"));
    EXPECT_EQ(with([](auto, auto b) { setSetting(b, "d", ""); }), replaced("\n    d=\"2\"", ""));
    EXPECT_EQ(with([](auto, auto b) { setSetting(b, "x", "3", "c"); }), replaced("\"1\"", "\"1\" x=\"3\""));
    EXPECT_EQ(with([](auto a, auto b) { addElement(a, "x", b); }), replaced("/>", "/>\n\n  <x/>"));
    EXPECT_EQ(with([](auto a, auto) { addElement(a, "x", {}); }), replaced("<a>", "<a>\n\n  <x/>"));
    EXPECT_EQ(with([](auto, auto b) { addElement(b, "x", {}); }), replaced("/>", ">\n    <x/>\n  </b>"));
    EXPECT_EQ(with([](auto a, auto) { removeElement(a.child("e")); }), replaced("\n\n  <e/>", ""));
    EXPECT_EQ(with([](auto a, auto b) { removeElement(addElement(a, b, b)); }), text);
}

// A story has one to three acts. Acts can be removed, added, swapped, or copied from another story. Undo must restore the file exactly.
TEST_F(WritersTool, ActsCanBeAddedCopiedRemovedAndSwapped) {
    auto from = ResourceContainer::GetSeriesByName("The Bus That Could Not Stop");
    story().LoadSeries(ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID);
    const std::string file = "Stories/TheVeryBigLeftShoe";
    struct { std::function<void()> how; std::vector<std::string> titles; } steps[] = {
        {[] { story().RemoveAct(1); }, {"Size Three Hundred", "The Other Foot"}},
        {[&] { story().TakeAct(0, from, 2); }, {"Ding", "The Other Foot"}},
        {[] { story().RemoveAct(1); }, {"Ding"}},
        {[] { story().AddAct(); }, {"Ding", "The Middle"}}, {[] { story().SwapActs(1, 0); }, {"The Middle", "Ding"}}};
    std::vector<std::string> texts;
    for (auto& [how, titles] : steps) {
        texts.push_back(textOf(file));
        how();
        ASSERT_EQ(story().Problem(), "");
        std::vector<std::string> now;
        for (int act = 0; act < story().ActCount(); ++act) now.push_back(story().ActTitle(act));
        EXPECT_EQ(now, titles);
        auto played = ResourceContainer::GetISeries(story().CurrentSeries()->UniqueID);
        EXPECT_EQ(played->IssuesList().size(), titles.size());
        expectItIsPlayed();
        // A changed text must be saved, however many acts the story has.
        change("about", "Kept!");
        EXPECT_THAT(textOf(file), ::testing::HasSubstr("about=\"Kept!\""));
        story().Undo();
    }
    for (; !texts.empty(); texts.pop_back()) {
        story().Undo();
        EXPECT_EQ(textOf(file), texts.back());
        expectItIsPlayed();
    }
    EXPECT_EQ(story().ActCount(), 3);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(WritersTool, DisabledEventStaysDisabledWhenTheActMoves) {
    story().LoadSeries(ResourceContainer::GetSeriesByName("Snow in July")->UniqueID);
    auto idsIn = [](const std::string& place) {
        std::vector<std::string> ids;
        for (auto& event : QuenorWritersToolDataHandler::GetEventsForIssue(place)) ids.push_back(event->ID);
        return ids;
    };
    story().MoveAct(0, "HighStreet", "Day");
    auto here = idsIn("HighStreet"), there = idsIn("Pond");
    auto both = std::ranges::find_first_of(here, there);
    auto onlyThere = std::ranges::find_if(there, [&](auto& id) { return !std::ranges::count(here, id); });
    ASSERT_TRUE(both != here.end() && onlyThere != there.end());
    auto isOn = [&](const std::string& id) { auto* on = story().CurrentIssue().GeneralEvents.find(id); return on && *on; };
    if (isOn(*both)) story().ChangeAct(0, [&](pugi::xml_node act) { toggleInList(act, "events", *both); });
    story().MoveAct(0, "Pond", "Day");
    ASSERT_EQ(story().Problem(), "");
    EXPECT_FALSE(isOn(*both));
    EXPECT_TRUE(isOn(*onlyThere));
}

// Each hero can have their own friends and enemies, and their own comics.
TEST_F(WritersTool, HeroesCanHaveTheirOwnCastAndComics) {
    story().LoadSeries(ResourceContainer::GetSeriesByName("Snow in July")->UniqueID);
    auto text = textOf("Stories/SnowInJuly");
    story().SwitchHero("kestro");
    story().Change([&](pugi::xml_node element) {
        setCast(element, "kestro", "ally", "raskel");
        setSetting(element, "helper", "Brevok");
        for (auto* guest : {"lumira", "Henchmen"}) toggleInList(actIn(element, 0), "guests", guest);
        toggleOwnComic(element, comicsOf(*story().CurrentSeries()).front(), "kestro");
    });
    ASSERT_EQ(story().Problem(), "");
    write(WritersToolSceneType::Issue1Intro, 0, "Tra-la!");
    auto now = textOf("Stories/SnowInJuly");
    for (auto* told : {"  <cast hero=\"kestro\" ally=\"raskel\"/>\n", "helper=\"Brevok\"", "guests=\"dorrant, lumira\"",
             "<intro hero=\"kestro\">\n      <panel", "tells=\"Tra-la!\""})
        EXPECT_THAT(now, ::testing::HasSubstr(told));
    auto played = ResourceContainer::GetISeries(story().CurrentSeries()->UniqueID);
    EXPECT_EQ(played->Actors.find("kestro")->ally, "raskel");
    EXPECT_EQ(played->Actors.find("kestro")->henchmen, "Brevok");
    EXPECT_EQ(played->Actors.find("tovira")->ally, "ilvena");
    auto firstWords = [&](const char* hero) {
        return SequenceCreator::GetIntro(*played, 0, hero).ComicPanels[0].ComicPanelDialogCollection[0].Text.str();
    };
    EXPECT_EQ(firstWords("kestro"), "Tra-la!");
    EXPECT_NE(firstWords("tovira"), "Tra-la!");
    while (story().CanUndo()) story().Undo();
    EXPECT_EQ(textOf("Stories/SnowInJuly"), text);
    EXPECT_THAT(game.errors(), IsEmpty());
}

// Some comics have words for single heroes. These must stay when the writer takes a hero out of the story, or clears the words for all
// others.
TEST_F(WritersTool, WordsOfSingleHeroesAreKept) {
    constexpr auto comic = WritersToolSceneType::Issue1Intro;
    const std::string file = "Stories/TheVeryBigLeftShoe";
    auto ownWords = [&] {
        std::size_t count = 0;
        for (auto& line : linesOf(textOf(file))) count += line.find("<for hero=") != std::string::npos;
        return count;
    };
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    auto before = ownWords();
    int number = 0;
    auto ownLines = [&] { return story().Scene(comic).ScenePanels.find(number)->SpeechBubbles.at(0).overriderTexts; };
    while (ownLines().empty()) ++number;
    for (std::string words : {"", "New words"}) {
        write(comic, number, words);
        EXPECT_EQ(story().Problem(), "");
        EXPECT_EQ(ownWords(), before);
        expectItIsPlayed();
    }
    auto hero = std::string(nameOf(ownLines().at(0).heroID));
    for (std::string players : {hero == "tovira" ? "quarrix, sarnel" : "tovira, sarnel", ""}) {
        change("heroes", players);
        say("Still saved " + players);
        EXPECT_EQ(story().Problem(), "");
        EXPECT_EQ(ownWords(), before);
    }
    change("heroes", "kestro, quarrix");       // without the story's lead: the tool shows the story to a hero who can play it
    story().LoadSeries(story().CurrentSeries()->UniqueID);
    EXPECT_EQ(story().ActiveHeroId(), "kestro");
    story().Change([&](pugi::xml_node element) { toggleOwnComic(element, comicsOf(*story().CurrentSeries()).front(), "kestro"); });
    EXPECT_TRUE(ownScene(*story().CurrentSeries(), comic, "kestro"));
}

// If nobody says a line any more, the heroes' own words for it stay in the file, but aren't shown. They mustn't hide new words.
TEST_F(WritersTool, TypedWordsAreShownAlthoughTheHeroHadOwnWords) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    game.tap("Panel2");
    game.run(0.5);
    auto bubble = [] { return story().Scene(WritersToolSceneType::Issue1Intro).ScenePanels.find(1)->SpeechBubbles.at(0); };
    auto heroes = bubble().overriderTexts.size();
    write(WritersToolSceneType::Issue1Intro, 1, "");
    game.run(0.5);
    game.tap("Words00");
    game.type("Hm?");
    game.press("Return");
    game.run(0.5);
    EXPECT_EQ(bubble().BubbleText, "Hm?");
    EXPECT_EQ(bubble().overriderTexts.size(), heroes - 1);
    EXPECT_EQ(game.Player::find("Words00")->findBelow<engine::TextField>()->text(), "Hm?");
}

// Panels that show the act's place move with the act, also if a thing is missing there.
TEST_F(WritersTool, PanelsFollowTheActToAnotherPlace) {
    auto stories = SeriesCollection::Library();                // keeps the old library, because saving loads it again
    for (auto& [id, series] : stories->Series) {
        if (series->IsFreeRoam) continue;
        story().LoadSeries(id);
        story().ChangeAct(0, [](pugi::xml_node act) { setSetting(act, "without", "Houses/Bakery"); });
        story().MoveAct(0, "HighStreet", "Day");
        auto usual = [] { return story().Scene(WritersToolSceneType::Issue1Intro).ScenePanels; };
        auto before = usual();
        story().MoveAct(0, "Market", "Winter");
        ASSERT_EQ(story().Problem(), "");
        for (auto& [number, panel] : before) {
            if (panel.Background != "StreetWithoutBakery") continue;
            EXPECT_EQ(usual().find(number)->Background, "MarketWinter") << series->Title.str();
        }
    }
}

// A new story only needs a title.
TEST_F(WritersTool, NewStoryCanBePlayedAtOnce) {
    game.openWindow(1920, 1080);
    auto find = [](const std::string& title) { return ResourceContainer::GetSeriesByName(title); };
    game.tap("NewStory");                      // without a title, the tool asks for one
    game.type("A / B");
    game.press("Return");
    game.wait("AboutTab");
    ASSERT_EQ(story().Problem(), "");
    auto series = find("A / B");
    ASSERT_TRUE(series);
    EXPECT_EQ(series->Availability, Availability::ComingSoonAndHaveData);
    auto acts = series->IssuesList();
    ASSERT_EQ(acts.size(), 3u);
    for (auto& act : acts) {
        ASSERT_EQ(act->StoryEvents.size(), 1u);
        EXPECT_EQ(act->AlterEgoEvents.size(), series->Heroes.size());
        auto end = ResourceContainer::GetEvent(act->StoryEvents[0].str());
        ASSERT_TRUE(end);
        EXPECT_EQ(end->MissionEventType, MissionEventType::StoryBeat);
        EXPECT_TRUE(hasResource("Events/" + end->SceneName.str(), ".xml"));
        EXPECT_GE(QuenorWritersToolDataHandler::GetEventsForIssue(act->MapLocationID).size(), act->GeneralEvents.size());
    }
    story().CreateNewSeries("../ ... and then?");
    for (auto& path : resourcesIn("Stories", ".xml")) EXPECT_FALSE(path.starts_with("Stories/.")) << "this is a hidden file: " << path;
    story().CreateNewSeries("A / B");          // this title is already used, so the new one gets a number
    EXPECT_EQ(story().CurrentSeries()->Title, "A / B 2");
    change("title", "Snow in July");
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr("another story has its title"));
    EXPECT_EQ(story().CurrentSeries()->Title, "A / B 2");      // the title is reset, so that later changes can be saved

    story().DeleteCurrentSeries();
    EXPECT_FALSE(find("A / B 2"));
    EXPECT_TRUE(find("A / B"));
    VelmoUIManager::Get()->ShowScreen(EnumName("Stories"));
    game.run(0.3);
    game.tap("Restore");
    EXPECT_TRUE(find("A / B 2"));
    EXPECT_THAT(game.errors(), ::testing::SizeIs(1));          // the error about the title
}

TEST_F(WritersTool, CopyOfAStoryContainsAllItsScenesAndEvents) {
    auto stories = SeriesCollection::Library();
    for (auto& [id, series] : stories->Series) {
        if (series->IsFreeRoam) continue;
        story().LoadSeries(id);
        auto original = story().CurrentSeries();
        story().SaveCurrentSeriesAsNew();
        ASSERT_EQ(story().Problem(), "");
        auto& copy = *story().CurrentSeries();
        EXPECT_EQ(copy.Title, original->Title + " 2");
        for (auto& [type, scene] : original->Scenes) EXPECT_EQ(copy.Scenes.find(type)->ScenePanels.size(), scene.ScenePanels.size());
        ASSERT_EQ(copy.Issues.size(), original->Issues.size());
        for (std::size_t i = 0; i < copy.Issues.size(); ++i) {
            EXPECT_EQ(copy.Issues[i].StoryEvents, original->Issues[i].StoryEvents);
            EXPECT_EQ(copy.Issues[i].AlterEgoEvents.size(), original->Issues[i].AlterEgoEvents.size());
            EXPECT_EQ(copy.Issues[i].SubStoryEvents.size(), original->Issues[i].SubStoryEvents.size());
        }
    }
}

// ---- no change is lost

// While a story is open in the tool, its file is edited by hand or deleted, or the file of another story is damaged.
TEST_F(WritersTool, ChangesByHandAreShownAndNeverLost) {
    const std::string file = "Stories/TheVeryBigLeftShoe", other = "Stories/SnowInJuly";
    auto id = SeriesCollection::Library()->Series.begin()->first;
    auto byHand = [&](const std::string& what, const std::string& by) {
        auto text = textOf(file);
        game.write(file + ".xml", text.replace(text.find(what), what.size(), by));
    };
    story().LoadSeries(id);
    say("First");
    byHand("Size Three Hundred", "Size Three");
    say("Second");                             // shows the changed file in place of changing it
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr("make your change again"));
    EXPECT_EQ(story().ActTitle(0), "Size Three");
    EXPECT_FALSE(story().CanUndo());
    say("Second");
    EXPECT_EQ(story().Problem(), "");
    byHand("Size Three", "Size Four");
    story().Undo();
    EXPECT_THAT(textOf(file), ::testing::AllOf(::testing::HasSubstr("Size Four"), ::testing::HasSubstr("Second")));

    auto whole = textOf(other);
    game.write(other + ".xml", "<story number=\"5\"");
    say("Third");
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr(other));
    byHand("<panel who=\"HERO, Ally\"", "<panel tells=\"New\" thing=\"Shoe\"/>\n      <panel who=\"HERO, Ally\"");
    EXPECT_TRUE(story().LoadSeries(id)) << "other stories can still be opened";
    game.write(other + ".xml", whole);
    write(WritersToolSceneType::Issue1Intro, 1, "Third");
    EXPECT_EQ(story().Problem(), "");
    EXPECT_EQ(lineWith("Third"), "<panel tells=\"Third\" thing=\"Shoe\"/>") << "the change must reach the panel that the tool shows";

    auto valid = textOf(file);
    byHand("<story ", "<story");
    auto invalid = textOf(file);
    say("Fourth");
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr(file)) << "there is no new version that could be shown";
    EXPECT_FALSE(story().LoadSeries(id));
    EXPECT_EQ(textOf(file), invalid);
    game.write(file + ".xml", valid);
    say("Fourth");
    EXPECT_EQ(story().Problem(), "");

    {
        FullDisk disk;
        say("Mine");
    }
    byHand("Size Four", "Size Five");
    EXPECT_FALSE(story().Leave()) << "leaving the story would lose the writer's changes";
    say("Mine, too");
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr("leave without your changes"));
    EXPECT_THAT(textOf(file), ::testing::AllOf(::testing::HasSubstr("Size Five"), ::testing::Not(::testing::HasSubstr("Mine"))));
    story().ForgetChanges();
    EXPECT_TRUE(story().LoadSeries(id));
    EXPECT_EQ(story().ActTitle(0), "Size Five");

    story().CreateNewSeries("Gone");
    say("Before");
    removeResource("Stories/Gone", ".xml");
    change("about", "After");
    EXPECT_EQ(story().Problem(), "");
    EXPECT_THAT(textOf("Stories/Gone"), ::testing::AllOf(::testing::HasSubstr("Before"), ::testing::HasSubstr("After")));
}

// A change writes several files. If only some of them were written, the next change must complete them.
TEST_F(WritersTool, ChangesMadeWhileTheDiskIsFullAreSavedLater) {
    auto id = SeriesCollection::Library()->Series.begin()->first;
    constexpr auto comic = WritersToolSceneType::Issue1Intro;
    auto addPanel = [&](const std::string& words) {
        copyPanel(comic, 1);
        write(comic, int(panelCount(comic)) - 1, words);
        story().ChangeAct(0, [&](pugi::xml_node act) { setSetting(act, "about", words); });
    };
    story().LoadSeries(id);
    auto before = panelCount(comic);
    for (rlim_t bytes : {0, 1024, 24 * 1024, 100 * 1024}) {
        {
            FullDisk disk(bytes);
            addPanel("While it was full " + std::to_string(bytes));
        }
        addPanel("After it was full " + std::to_string(bytes));
        EXPECT_EQ(story().Problem(), "") << bytes;
    }
    auto written = toXml(*story().CurrentSeries());
    story().LoadSeries(id);
    EXPECT_EQ(panelCount(comic), before + 8);
    EXPECT_EQ(toXml(*story().CurrentSeries()), written);
    {
        FullDisk disk;
        say("Left while it was full");
        story().LoadSeries(ResourceContainer::GetSeriesByName("Snow in July")->UniqueID);
        EXPECT_EQ(story().CurrentSeries()->UniqueID, id) << "the story must stay open, because its changes can't be saved anywhere";
    }
    game.run(4);                               // the tool tries to save again
    EXPECT_EQ(story().Problem(), "");
    EXPECT_THAT(textOf("Stories/TheVeryBigLeftShoe"), ::testing::HasSubstr("Left while it was full"));
}

// The tool only asks before it closes a story if there are unsaved changes.
TEST_F(WritersTool, LeavingAStoryAsksOnlyAboutUnsavedChanges) {
    struct { const char* answer; bool isLeft, isKept; } answers[] = {
        {"Close", false, false}, {"QuitWithoutSaving", true, false}, {"SaveAndQuit", true, true}};
    for (auto& [answer, isLeft, isKept] : answers) {
        open("The Very Big Left Shoe");
        game.tap("Back");
        game.run(0.3);
        EXPECT_TRUE(game.Player::find("NewTitle")) << "there are no unsaved changes";
        open("The Very Big Left Shoe");
        {
            FullDisk disk;
            say("While it was full");
        }
        game.tap("Back");
        game.run(0.5);
        if (isKept) game.picture("exit-issue");
        game.tap(answer);
        game.run(0.3);
        EXPECT_EQ(bool(game.Player::find("NewTitle")), isLeft) << answer;
        EXPECT_EQ(!lineWith("While it was full").empty(), isKept) << answer;
        if (isLeft) continue;
        story().ForgetChanges();
        game.tap("Back");
        game.run(0.3);
    }
}

// An undo step that can't be saved at the moment must stay available.
TEST_F(WritersTool, RejectedUndoStepCanBeRepeated) {
    const std::string place = "VelmoTheater/Places/Tent";
    auto moveTo = [](const char* where) {
        story().ChangePanel(WritersToolSceneType::Issue1Intro, 0, [&](WritersToolScenePanel& panel) { panel.Background = where; });
    };
    game.write(place + ".xml", textOf("VelmoTheater/Places/Park"));
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    moveTo("Tent");
    ASSERT_EQ(story().Problem(), "");
    auto inTent = textOf("Stories/TheVeryBigLeftShoe");
    moveTo("Park");
    removeResource(place, ".xml");
    story().Undo();
    EXPECT_THAT(story().Problem(), ::testing::HasSubstr("Tent"));
    game.write(place + ".xml", textOf("VelmoTheater/Places/Park"));
    story().Undo();
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), inTent);
}

// Deleted stories can be restored, the last one first. They keep their ids, because saved games refer to them.
TEST_F(WritersTool, DeletedStoriesCanBeRestoredWithTheirIds) {
    std::vector<Guid> ids;
    for (auto* title : {"One", "Two"}) {
        story().CreateNewSeries(title);
        ids.push_back(story().CurrentSeries()->UniqueID);
    }
    for (auto& id : {ids[0], ids[1]}) {
        story().LoadSeries(id);
        story().DeleteCurrentSeries();
    }
    story().CreateNewSeries("Two");
    EXPECT_NE(story().CurrentSeries()->UniqueID, ids[0]);
    EXPECT_NE(story().CurrentSeries()->UniqueID, ids[1]);
    story().RestoreSeries();
    story().RestoreSeries();
    EXPECT_EQ(story().Problem(), "");
    EXPECT_EQ(ResourceContainer::GetISeries(ids[1])->Title, "Two 2");
    EXPECT_EQ(ResourceContainer::GetISeries(ids[0])->Title, "One");
    EXPECT_EQ(story().DeletedTitle(), "");
}

// One story is open. Another one was deleted, but the list still shows it.
TEST_F(WritersTool, CommandsOnADeletedStoryDoNotAffectTheOpenOne) {
    story().CreateNewSeries("Gone");
    story().LoadSeries(ResourceContainer::GetSeriesByName("Snow in July")->UniqueID);
    for (std::string what : {"Copy", "Delete", ""}) {
        VelmoUIManager::Get()->ShowScreen(EnumName("Stories"));
        game.run(0.3);
        auto text = textOf("Stories/Gone");
        auto list = cards();
        auto item = list->find("Gone");
        removeResource("Stories/Gone", ".xml");
        (what.empty() ? item : item->find("Tools/" + what))->get<engine::Button>()->OnClick();
        game.run(0.3);
        EXPECT_TRUE(hasResource("Stories/SnowInJuly", ".xml")) << what;
        EXPECT_FALSE(ResourceContainer::GetSeriesByName("Snow in July 2")) << what;
        EXPECT_FALSE(list->find("Gone")) << what << ": the list must not show a deleted story";
        game.write("Stories/Gone.xml", text);
    }
}

// Each choice on the page must be saved, and Undo must restore the file.
TEST_F(WritersTool, AboutPageSavesEachChoice) {
    game.openWindow(1920, 1080);
    open("Snow in July");
    game.tap("AboutTab");
    game.run(0.5);
    auto before = textOf("Stories/SnowInJuly");
    auto choose = [&](std::initializer_list<const char*> taps, const std::string& expected) {
        for (auto* tap : taps) game.tap(tap), game.run(0.3);
        EXPECT_EQ(story().Problem(), "");
        EXPECT_THAT(textOf("Stories/SnowInJuly"), ::testing::HasSubstr(expected));
    };
    choose({"Mastermind", "Vantor"}, "mastermind=\"vantor\" helper=\"Quillia\"");
    choose({"Draft"}, "isDraft=\"true\"");
    choose({"Players", "Quarrix", "Player"}, "heroes=\"tovira, belvane, ");
    EXPECT_FALSE(game.Player::find("Quarrix")) << "a hero who can't play the story must not be offered for a test";
    choose({"Cover", "Pose", "Wave"}, "pose=\"Wave\"");
    choose({"\"High Street, snow", "Market Square"}, "place=\"Market\" time=\"Day\"");
    game.tap("Events");
    game.run(0.3);
    auto only = story().CurrentIssue().GeneralEvents.begin()->first;
    story().ChangeAct(0, [&](pugi::xml_node act) { setSetting(act, "events", only); });
    game.run(0.3);
    game.tap("\"" + ResourceContainer::GetEvent(only)->EventExpositionText.str() + "\"");
    EXPECT_THAT(textOf("Stories/SnowInJuly"), ::testing::HasSubstr("events=\"" + only + "\"")) << "the only event can't be switched off";
    while (story().CanUndo()) game.tap("Undo");
    EXPECT_EQ(textOf("Stories/SnowInJuly"), before);
    EXPECT_THAT(game.errors(), IsEmpty());
}

// A typical session: opens a story's second act, changes a text, plays the comic, and undoes the change.
TEST_F(WritersTool, ChangedTextIsPlayedInTheComic) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    game.tap("Act2");
    game.run(0.5);
    game.tap("Panel2");
    game.run(0.5);
    auto words = [&] {
        return story()
            .CurrentSeries()
            ->Scenes.find(WritersToolSceneType::Issue2Intro)
            ->ScenePanels.find(1)
            ->SpeechBubbles[0]
            .BubbleText.str();
    };
    auto old = words();
    game.tap("Words00");
    for (std::size_t i = 0; i < old.size(); ++i) game.press("Backspace");
    game.type("Who wears it on Sundays?");
    game.press("Return");
    game.run(0.5);
    EXPECT_EQ(words(), "Who wears it on Sundays?");
    game.tap("SpeechBubble");
    EXPECT_FALSE(game.sees("What happens?"));
    game.tap("Panel2");
    game.tap("Panel2");
    EXPECT_TRUE(game.sees("What happens?")) << "a second touch of a panel must offer other actions";
    game.tap("PlayComic");
    game.wait("_ExitButton");
    game.run(1);
    game.tap(Vector2{900, 500});               // touches the first panel
    for (int i = 0; i < 20 && !game.sees("Who wears it on Sundays?"); ++i) { game.tap(Vector2{900, 500}); game.run(1); }
    EXPECT_TRUE(game.sees("Who wears it on Sundays?"));
    game.tap("_ExitButton");
    game.wait("Editor");
    game.tap("Undo");
    EXPECT_EQ(words(), old);
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(WritersTool, PanelBackgroundCanBeChangedWithTheArrows) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    constexpr auto comic = WritersToolSceneType::Issue1Intro;
    auto places = SceneItemKind::Of(SceneItemDropdownType::Background).OfferedOptions({}, 0);
    story().ChangePanel(comic, 0, [&](WritersToolScenePanel& panel) { panel.Background = places.back().UniqueID; });
    game.tap("Act1");
    game.run(0.5);
    game.tap("Background");
    for (auto [button, expected] : {std::pair{"NextPlace", places[0]}, {"NextPlace", places[1]}, {"PlaceBefore", places[0]},
             {"PlaceBefore", places.back()}}) {
        game.tap(button);
        game.run(0.1);
        EXPECT_EQ(story().Scene(comic).ScenePanels.find(0)->Background, expected.UniqueID);
    }
}

// Uses one control right after another: the text field still has the focus when something else is touched.
TEST_F(WritersTool, QuickChangesOfSeveralControlsAreAllSaved) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    game.tap("Panel2");
    game.run(0.5);
    auto panel = [&] { return story().CurrentSeries()->Scenes.find(WritersToolSceneType::Issue1Intro)->ScenePanels.find(1); };
    auto says = [&](std::size_t bubble) {
        return SequenceCreator::GetComicPanel(*panel()).ComicPanelDialogCollection.at(bubble).Text.str();
    };
    game.tap("Words00");
    game.type(" Eh");
    game.tap("Words10");                       // touches the text of the second speech bubble
    game.type(" Oh");
    game.drag("TailTip", "600,500");
    game.run(0.3);
    EXPECT_TRUE(panel()->SpeechBubbles[1].Tail.HasMoved);
    game.tap("Whispers");
    game.run(0.3);
    EXPECT_TRUE(says(0).ends_with(" Eh")) << says(0);
    EXPECT_TRUE(says(1).ends_with(" Oh")) << says(1);
    EXPECT_EQ(panel()->SpeechBubbles[1].BubbleType, QuenorSpeechBubbleType::Whisper);
    for (int i = 0; i < 2; ++i) game.tap("TailBase");
    game.run(0.3);
    EXPECT_TRUE(panel()->SpeechBubbles[1].Tail.IsFlipped());
    game.tap("TailTip");
    game.tap("TailTip");                       // two touches reset the tail, so that it finds its speaker by itself
    game.run(0.3);
    EXPECT_FALSE(panel()->SpeechBubbles[1].Tail.HasMoved);
    game.tap("Character1");
    game.tap("Sad");
    game.run(0.3);
    EXPECT_EQ(panel()->FacialExp.find(1)->front().CharacterBlendShape, CharacterBlendShape::Sad);
    game.tap("Character0");
    game.run(0.3);
    game.tap("<None>");                        // removes the first character; the other one must keep their face
    game.run(0.3);
    EXPECT_EQ(panel()->FacialExp.find(0)->front().CharacterBlendShape, CharacterBlendShape::Sad);
    EXPECT_TRUE(game.sees("Select Character")) << "the free place must offer a character";
    expectItIsPlayed();

    change("title", "Who? Me: both");
    game.run(0.3);
    auto folder = game.host.dataFolder / "SequenceExport";
    std::ofstream(folder) << "somebody's";     // a file has the folder's name, so the folder can't be created
    game.tap("Pictures");
    game.run(2);
    EXPECT_TRUE(game.sees("The pictures can't be saved"));
    std::filesystem::remove(folder);
    game.tap("Pictures");
    game.run(2);
    EXPECT_TRUE(game.sees("3 pictures are in"));
    for (auto* number : {"0", "1", "2"})
        EXPECT_TRUE(std::filesystem::exists(folder / "Before act 1" / ("Who- Me- both_" + std::string(number) + ".png")));
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(WritersTool, PageFollowsWhatTheWriterDoes) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    auto isInSight = [&](const std::string& panel) {
        auto object = game.scenes.find("Intro")->find("Panels/" + panel);
        auto at = screen().toScreen(*object, object->transform.worldPosition());
        return object->find("Chosen")->isActive() && at && at->x > 0 && at->x < 1920;
    };
    game.tap("Panel2");
    game.run(0.5);
    change("about", "A change, so that Undo is enabled.");
    game.run(0.3);
    auto shown = [&] { return game.Player::find("Words00")->findBelow<engine::TextField>()->text(); };
    auto old = shown();
    game.tap("Words00");
    game.type(" Eh");
    game.tap("Undo");                          // ends the text field, which saves the words, and then undoes this
    game.run(0.3);
    EXPECT_EQ(shown(), old);
    for (int i = 0; i < 5; ++i) {
        game.tap("Copy");
        game.run(1.5);                         // the list scrolls to the copy
    }
    game.picture("copied-panel");
    ASSERT_EQ(panelCount(WritersToolSceneType::Issue1Intro), 8u);
    EXPECT_TRUE(isInSight("Panel8"));
    game.scenes.find("Intro")->find("Heading/PlayComic")->get<engine::Button>()->OnClick();
    game.wait("_ExitButton");
    game.run(1);
    game.tap("_ExitButton");
    game.wait("Editor");
    game.run(1);
    EXPECT_TRUE(isInSight("Panel8")) << "after a preview, the same panel must be open";
    for (int i = 0; i < 2; ++i) {              // takes all people out of the panel
        game.tap("Character0");
        game.run(0.3);
        game.tap("<None>");
        game.run(0.3);
    }
    EXPECT_TRUE(game.sees("Select Character"));
    game.tap("Character0");
    game.run(0.3);
    game.tap("Hero");
    game.run(0.3);
    EXPECT_EQ(story().Scene(WritersToolSceneType::Issue1Intro).ScenePanels.find(7)->Characters, List<Text>{"HERO"});
    EXPECT_THAT(game.errors(), IsEmpty());
}

// The sample text of a new story must disappear when its writer types the first letter.
TEST_F(WritersTool, SampleTextDisappearsWhenTheWriterStartsToType) {
    game.openWindow(1920, 1080);
    game.tap("NewTitle");
    game.type("Mine");
    game.press("Return");
    game.wait("AboutTab");
    game.tap("Act1");
    game.run(0.5);
    auto says = [] {
        auto& comic = *story().CurrentSeries()->Scenes.find(WritersToolSceneType::Issue1Intro);
        return comic.ScenePanels.find(0)->SpeechBubbles.at(0).BubbleText.str();
    };
    auto words = says();
    ASSERT_EQ(words, "This is where it begins.");
    for (auto* written : {"A duck", " sits"}) {                // the second text must be added to the first
        game.tap("Words00");
        game.type(written);
        game.press("Return");
        game.run(0.5);
    }
    EXPECT_EQ(says(), "A duck sits");
}

// The list offers all panels, first those that fit. It only offers a few things, but a search must also find the rest.
TEST_F(WritersTool, ListsOfferAllPanelsAndTheRightThings) {
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    WritersToolScenePanel panel;
    panel.TheatrePanelID = "ComicPanel_Talk";
    panel.Characters = {"HERO", "Ally"};
    auto offers = [&](SceneItemDropdownType kind, const std::string& words, const std::string& id) {
        auto all = SceneItemKind::Of(kind).OfferedOptions(panel, 0, words);
        return std::ranges::find(all, id, &WritersToolOptionData::UniqueID) != all.end();
    };
    using enum SceneItemDropdownType;
    auto panels = SceneItemKind::Of(Panel).OfferedOptions(panel, 0);
    auto positionOf = [&](const char* id) { return std::ranges::find(panels, id, &WritersToolOptionData::UniqueID) - panels.begin(); };
    EXPECT_LT(positionOf("ComicPanel_Talk"), positionOf("ComicPanel_Push"));
    EXPECT_LT(positionOf("ComicPanel_Push"), positionOf("ComicPanel_Star")) << "this panel shows no people, so it comes later";
    EXPECT_LT(positionOf("ComicPanel_Star"), std::ssize(panels));
    EXPECT_FALSE(SceneItemKind::Of(Panel).OfferedOptions(WritersToolScenePanel(), 0).empty()) << "a comic without panels has a list, too";
    EXPECT_TRUE(offers(Panel, "hill", "ComicPanel_HillHug"));
    EXPECT_FALSE(offers(Prop, "", "FUSSY_CRATE_Down"));
    EXPECT_TRUE(offers(Prop, "crate down", "FUSSY_CRATE_Down"));

    QuenorWritersToolDataHandler::PutThings(panel, {"Cake"});
    panels = SceneItemKind::Of(Panel).OfferedOptions(panel, 0);
    EXPECT_LT(positionOf("ComicPanel_Push"), positionOf("ComicPanel_BigLadle")) << "this panel has no place for a third, so it comes later";
}

// While the story is saved, a second click can come in the same frame as the first. The list still shows characters then, although the new
// panel needs an action.
TEST_F(WritersTool, FastClickOnTheOldListDoesNotSpoilTheNewPanel) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    game.tap("Character");
    game.run(0.5);
    auto nobody = game.scenes.find("Choices")->find("List/Content/<None>");
    game.Player::find("Intro")->find("Panels/New")->get<engine::Button>()->OnClick();
    nobody->get<engine::Button>()->OnClick();
    game.run(0.5);
    EXPECT_EQ(story().Problem(), "");
    EXPECT_EQ(story().Scene(WritersToolSceneType::Issue1Intro).ScenePanels.find(3)->Characters.size(), 2u);
    EXPECT_THAT(game.errors(), IsEmpty());
}

// Whatever the writer chooses under "What happens?", nobody may be missing in the picture.
TEST_F(WritersTool, AllOfferedPanelsShowEverythingThatIsInThem) {
    story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);
    struct { List<Text> people; std::vector<std::string> things; } casts[] = {
        {{"HERO", "Tam"}, {}}, {{"HERO", "Tam"}, {"Cake"}}, {{"HERO"}, {"Cake", "Bell"}}, {{}, {"Cake", "Bell"}}};
    auto& kind = SceneItemKind::Of(SceneItemDropdownType::Panel);
    for (auto& [people, things] : casts) {
        WritersToolScenePanel panel;
        panel.TheatrePanelID = "ComicPanel_Talk";
        panel.Characters = people;
        QuenorWritersToolDataHandler::PutThings(panel, things);
        for (auto& option : kind.OfferedOptions(panel, 0)) {
            auto chosen = panel;
            kind.Choose(chosen, 0, option.UniqueID);
            QuenorWritersToolDataHandler::PutThings(chosen, things);
            auto stage = TheaterActiveComicPanel::Load(SequenceCreator::GetComicPanel(chosen), nullptr);
            std::size_t shown = 0;
            for (auto& slot : stage->CharacterSlots()) shown += slot->AssignedCharacter() && slot->object().isSwitchedOn();
            for (auto& slot : stage->PropsSlot()) shown += slot->HasProp() && slot->object().isSwitchedOn();
            EXPECT_EQ(shown, chosen.Characters.size() + things.size()) << option.UniqueID << " with " << people.size() << " people";
            stage->object().destroyNow();
        }
    }
    EXPECT_THAT(game.errors(), IsEmpty());
}

// A panel has room for three: people and things. Each of them, and each free place, has a button.
TEST_F(WritersTool, PanelsCanShowSeveralThings) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    game.tap("Panel2");
    game.run(0.3);
    choose("Thing0", "<None>");                // the story may show a thing here
    choose("Character1", "<None>");
    choose("Thing1", "Ant");                   // the first thing always gets the first place
    choose("Thing1", "Bell");
    EXPECT_THAT(textOf("Stories/TheVeryBigLeftShoe"), ::testing::HasSubstr("thing=\"Ant, Bell\""));
    EXPECT_FALSE(game.sees("Select Character")) << "there is no room for another character";
    game.picture("several-things");
    choose("Panel", "Push");
    game.run(1);
    game.picture("several-things-pushed");
    expectItIsPlayed();
    choose("Thing0", "<None>");
    choose("Character1", "Ally");
    EXPECT_THAT(textOf("Stories/TheVeryBigLeftShoe"), ::testing::HasSubstr("<panel who=\"HERO, Ally\" thing=\"Bell\" as=\"Push\""));
    expectItIsPlayed();
    auto panel = *story().Scene(WritersToolSceneType::Issue1Intro).ScenePanels.find(1);
    panel.SpeechBubbles = {{1, 0, "Hm?", QuenorSpeechBubbleType::Default}};
    auto stage = TheaterActiveComicPanel::Load(SequenceCreator::GetComicPanel(panel), nullptr);
    stage->object().setActive(true);
    stage->GetDialogHandler().ShowAllDialogue();
    EXPECT_EQ(stage->object().findBelow<TheaterPanelSpeechBubble>()->speaker->name, "Second") << "the ally must speak, not the bell";
    stage->object().destroyNow();
    EXPECT_THAT(game.errors(), IsEmpty());
}

// After Undo, the panel may have fewer characters and things than before, and the next choice must still replace the right one.
TEST_F(WritersTool, ChoicesAfterUndoReplaceTheHighlightedThing) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    auto undoTwice = [&] {
        for (int i = 0; i < 2; ++i) {
            game.tap("Undo");
            game.run(0.5);
        }
    };
    auto isInFile = [](const char* panel) { return textOf("Stories/TheVeryBigLeftShoe").find(panel) != std::string::npos; };
    game.tap("Panel2");
    game.run(0.3);
    choose("Thing0", "<None>");                // the story may show a thing here
    choose("Thing0", "Ant");
    choose("Character1", "<None>");
    choose("Thing1", "Bell");
    undoTwice();
    choose("Cake");
    EXPECT_TRUE(isInFile("who=\"HERO, Ally\" thing=\"Cake\""));
    undoTwice();
    choose("Character1", "<None>");
    choose("Thing0", "Ant");
    choose("Thing1", "Bell");
    undoTwice();
    choose("Cake");
    choose("Duck");
    EXPECT_TRUE(isInFile("who=\"HERO\" thing=\"Duck\""));
    EXPECT_THAT(game.errors(), IsEmpty());
}

TEST_F(WritersTool, PanelForAThingAloneRemovesThePeopleUntilUndo) {
    game.openWindow(1920, 1080);
    open("The Very Big Left Shoe");
    game.tap("Panel2");
    game.run(0.3);
    choose("Thing0", "Bell");
    auto before = textOf("Stories/TheVeryBigLeftShoe");
    choose("Panel", "A thing");
    EXPECT_THAT(textOf("Stories/TheVeryBigLeftShoe"), ::testing::HasSubstr("<panel thing=\"Bell\""));
    expectItIsPlayed();
    game.tap("Undo");
    game.run(0.5);
    EXPECT_EQ(textOf("Stories/TheVeryBigLeftShoe"), before);
    EXPECT_TRUE(game.Player::find("Character1"));
    EXPECT_THAT(game.errors(), IsEmpty());
}

// Words outside the picture would lie over the names of other things, and take their touches.
TEST(ThingInAList, ContainsItsWords) {
    TestScreen world;
    useResources(world);
    auto place = world.add("<object at='fill'><Canvas/><object name='Picture' size='140 100'><Image/></object></object>")->find("Picture");
    auto room = place->transform.rectangle();
    Rectangle most{room.min - Vector2{1, 1}, room.size + Vector2{2, 2}};
    int labels = 0;
    for (auto& path : resourcesIn("VelmoTheater/Props", ".xml")) {
        if (!loadTemplate(path)->findBelow<Label>(Find::All)) continue;
        drawThing(path.substr(path.rfind('/') + 1), place->get<Image>());
        world.frames(1);
        for (auto& label : place->findAllBelow<Label>()) {
            ++labels;
            for (auto& corner : label->transform().worldCorners())
                EXPECT_TRUE(most.contains(place->transform.toLocal(corner).xy())) << path << ": " << label->text;
        }
    }
    EXPECT_GT(labels, 0);
}

// When one of two characters is removed from a panel, their speech bubbles disappear. The other character may stand elsewhere then; their
// bubbles must move there, too.
TEST_F(WritersTool, RemovingACharacterRemovesTheirBubbles) {
    using Places = std::vector<std::pair<std::string, std::pair<int, int>>>;
    const WritersToolSpeechBubble left{0, 0, "left", QuenorSpeechBubbleType::Default},
        right{1, 0, "right", QuenorSpeechBubbleType::Default}, above{0, 0, "told", QuenorSpeechBubbleType::Caption},
        below{0, 1, "told", QuenorSpeechBubbleType::Caption}, radio{1, 0, "radio", QuenorSpeechBubbleType::Radio};
    struct {
        const char* kind;
        List<WritersToolSpeechBubble> said;
        int leaves;
        Places stay;
        List<Text> people{"HERO", "Ally"};
    } cases[] = {
        {"Talk", {left, right, below}, 1, {{"left", {0, 0}}, {"told", {0, 1}}}},
        {"Talk", {left, right, below}, 0, {{"right", {0, 0}}, {"told", {0, 1}}}},
        {"Talk", {above, right}, 0, {{"told", {0, 1}}, {"right", {0, 0}}}},
        {"Talk", {left, radio}, 1, {{"left", {0, 0}}, {"radio", {1, 0}}}},
        {"Hooray", {left, right}, 1, {{"left", {0, 0}}, {"right", {1, 0}}}},   // in this panel, both bubbles belong to the first character
        {"Talk", {left, right}, 0, {{"right", {1, 0}}}, {"HERO"}}};            // a thing says the words on the right
    for (auto& [kind, said, leaves, stay, people] : cases) {
        WritersToolScenePanel panel;
        panel.SetKind(std::string("ComicPanel_") + kind, "");
        panel.Characters = people;
        panel.SpeechBubbles = said;
        SceneItemKind::Of(SceneItemDropdownType::Character).Choose(panel, leaves, "");
        Places now;
        for (auto& bubble : panel.SpeechBubbles) now.emplace_back(bubble.BubbleText, std::pair(bubble.ColumnID, bubble.RowID));
        EXPECT_EQ(now, stay) << kind << " without " << leaves;
    }
}

TEST_F(WritersTool, ReturnInALargeTextBoxDoesNotEndTheText) {
    open("The Very Big Left Shoe");
    game.tap("AboutTab");
    game.run(0.3);
    for (auto* box : {"Form/Story/About", "Card1/About"}) {
        game.tap(box);
        game.press("Ctrl+A");
        game.type("A shoe.");
        game.press("Return");
        game.type("Whose is it?");
        game.tap("AboutTab");
        game.run(0.3);
    }
    auto about = [](pugi::xml_node element) { return settingIn(element, "about"); };
    auto file = readXml(textOf("Stories/TheVeryBigLeftShoe"));
    EXPECT_EQ(about(file.child("story")), "A shoe. Whose is it?");
    EXPECT_EQ(about(file.child("story").child("act")), "A shoe. Whose is it?");
}

TEST_F(WritersTool, WarnsOfWordsThatCannotBeShown) {
    open("The Very Big Left Shoe");
    for (auto& [words, isShown] : {std::pair{"A duck \xF0\x9F\xA6\x86!", false}, {"A café, and \"fifty\" ducks ...", true}}) {
        write(WritersToolSceneType::Issue1Intro, 0, words);
        game.run(0.3);
        EXPECT_EQ(game.sees("Can't be shown"), !isShown) << words;
    }
}

TEST_F(WritersTool, WarnsOfWordsThatAreUnsuitableForChildren) {
    open("The Very Big Left Shoe");
    auto write = [&](const char* words) {
        WritersTool::write(WritersToolSceneType::Issue1Intro, 0, words);
        game.run(0.3);
        return game.sees("Fit for children?");
    };
    EXPECT_TRUE(write("You JACKASS!"));
    EXPECT_FALSE(write("You donkey!"));
}

// A room that belongs to one story is created in the tool. Its first version must already be complete, so that the game can play it after
// the next start.
TEST_F(WritersTool, NewRoomsCanBeBuiltAtOnce) {
    namespace fs = std::filesystem;
    story().LoadSeries(ResourceContainer::GetSeriesByName("The Great Bubble Bath")->UniqueID);
    auto before = textOf("Stories/TheGreatBubbleBath");
    auto first = story().AddRoom(0), second = story().AddRoom(0);
    ASSERT_EQ(story().Problem(), "");
    story().CreateNewSeries("Outside");
    auto outside = story().AddRoom(0, QuenorWritersToolDataHandler::NewEvent::Street);
    ASSERT_EQ(story().Problem(), "");
    story().LoadSeries(ResourceContainer::GetSeriesByName("The Great Bubble Bath")->UniqueID);
    EXPECT_NE(first, second);
    auto lines = linesOf(textOf("Stories/TheGreatBubbleBath"));
    auto place = fileAndLineOf(second);
    EXPECT_THAT(lines.at(std::stoul(place.substr(place.rfind(':') + 1)) - 1), ::testing::HasSubstr("event=\"" + second + "\""));
    EXPECT_THAT(story().OwnEvents(0), ::testing::Contains(second));

    auto made = expectItCanBeBuilt(game);
    for (auto& event : {second, outside}) EXPECT_TRUE(fs::exists(made / "SerialisedData/EventData" / (event + ".xml"))) << event;
}

// At first, the story's last event is one that suits any story. The new event replaces it. The writer can go back to the old one without
// losing her own, also after a restart of the tool.
TEST_F(WritersTool, NewStoryEventReplacesTheSharedOneUntilTheWriterGoesBack) {
    game.openWindow(1920, 1080);
    story().CreateNewSeries("A Whole New End");
    const std::string file = "Stories/AWholeNewEnd", before = textOf(file);
    ASSERT_TRUE(story().HasSharedEnd(1));
    auto event = story().AddRoom(1, QuenorWritersToolDataHandler::NewEvent::End);
    EXPECT_EQ(story().Problem(), "");
    EXPECT_FALSE(story().HasSharedEnd(1)) << "the act has its own event now";
    EXPECT_EQ(story().CurrentSeries()->Issues.at(1).StoryEvents.at(0), event);
    EXPECT_THAT(textOf(file), ::testing::Not(::testing::HasSubstr("S_002_A")));
    story().SwitchAct(1);
    game.run(0.5);
    game.tap("PlayIt");                        // the act can't be played yet, because its last event isn't built
    EXPECT_TRUE(game.sees("start the tool again"));

    story().LoadSeries(story().CurrentSeries()->UniqueID);     // as after a restart: there are no undo steps
    game.tap("AboutTab");
    game.run(0.5);
    auto chooseEnd = [&](const std::string& choice) {
        for (auto* question : {"Card2/More/Moods", "Card2/More/Ending"}) game.tap(question), game.run(0.3);
        choose(choice.c_str());
    };
    auto shared = ResourceContainer::GetEvent("S_002_A")->EventExpositionText.str();
    auto end = [] { return story().CurrentSeries()->Issues.at(1).StoryEvents; };
    chooseEnd(event + ", not built yet");
    EXPECT_TRUE(game.sees(event + " is written in resources/Stories/AWholeNewEnd.xml:"));
    chooseEnd(shared);
    EXPECT_EQ(end(), List<Text>{"S_002_A"});
    EXPECT_THAT(textOf(file), ::testing::HasSubstr("event=\"" + event + "\" isOff=\"true\"")) << "her own event must stay in the file";
    chooseEnd(event + ", not built yet");
    EXPECT_EQ(end(), List<Text>{event});
    EXPECT_EQ(story().Problem(), "");
}

// ---- giving a story to somebody

// The story has a person of its own, a room, and rooms of the draft from which it was copied. The other copy of the game has a draft with the
// same number and a room with the same names.
TEST_F(WritersTool, StoryCanBeGivenToAnotherCopyOfTheGame) {
    auto prepare = [](TestGame& to) {          // new figures are written beside these files
        for (auto* path : {"VelmoTheater/Characters/tovira_Theatre_Rig"}) to.write(path + std::string(".xml"), textOf(path));
        to.write("Figures/tovira.figure", readFile(findResource("Figures/tovira", ".figure")));
        auto offered = TheaterComicPanel3DAssestCollection::DataPath();
        to.write(offered + ".xml", textOf(offered));
    };
    prepare(game);
    auto cast = textOf(Cast::File);
    Cast::Add("LadyCrumble", {{"name", "Lady Crumble"}, {"build", "tall"}, {"suit", "#3f9b6c"}}, "Thief");
    Cast::UpdateFigures(cast);
    ActorLibraryFile::AddActorToLibrary(QuenorWritersToolTag::Villains, Villain("LadyCrumble", "Lady Crumble"));
    ActorLibraryFile::ChangeActor("Mordrake", [](Actor& actor) { actor.AddRelatedActor(QuenorWritersToolTag::Villains, "LadyCrumble"); });
    story().CreateNewSeries("The Cake");
    auto room = story().AddRoom(0);
    change("villain", "LadyCrumble");
    change("object", "NEW_" + room.substr(2));
    story().SaveCurrentSeriesAsNew();
    ASSERT_EQ(story().Problem(), "");
    VelmoUIManager::Get()->ShowScreen(EnumName("Stories"));
    game.run(0.5);
    game.tap("The Cake 2/Tools/Give");
    auto file = game.host.resourceFolders[0].parent_path() / "for others/TheCake2.story";
    EXPECT_TRUE(game.sees(file.string()));
    auto given = readFile(file);

    TestGame other;
    for (auto folder : {"Stories", "Data/Stories", "VelmoTheater/HeroOverrides", "WritersTool/SeriesData", "WritersTool/IssueData"})
        for (auto& path : resourcesIn(folder, ".xml")) other.write(path + ".xml", textOf(path));
    prepare(other);
    other.load("WritersTool");
    other.wait("Stories");
    story().CreateNewSeries("Theirs");
    ASSERT_EQ(story().AddRoom(0), room) << "both must have the same id for this test";
    story().AddRoom(1);
    auto theirs = textOf("Stories/Theirs");
    other.write("Stories/TheCake2.story", given);
    VelmoUIManager::Get()->ShowScreen(EnumName("Stories"));
    other.run(0.5);
    EXPECT_TRUE(other.sees("\"The Cake 2\" is new"));
    EXPECT_FALSE(hasResource("Stories/TheCake2", givenStory));
    EXPECT_EQ(textOf("Stories/Theirs"), theirs);
    auto series = ResourceContainer::GetSeriesByName("The Cake 2");
    ASSERT_TRUE(series);
    EXPECT_EQ(series->SelectedVillain, "LadyCrumble");
    EXPECT_EQ(Cast::Get("LadyCrumble", "suit"), "#3f9b6c");
    EXPECT_THAT(QuenorWritersToolActorLibrary::GetActor("Mordrake")->GetRelatedActors(QuenorWritersToolTag::Villains),
        ::testing::Contains(Text("LadyCrumble")));
    EXPECT_THAT(other.errors(), IsEmpty());
    expectItCanBeBuilt(other);
}

// The message must say which story still needs the rooms.
TEST_F(WritersTool, OriginalOfACopyCannotBeDeletedBeforeIt) {
    story().CreateNewSeries("The Cake");
    auto id = story().CurrentSeries()->UniqueID;
    story().AddRoom(0);
    story().SaveCurrentSeriesAsNew();
    auto copy = story().CurrentSeries()->UniqueID;
    story().LoadSeries(id);
    story().DeleteCurrentSeries();
    EXPECT_EQ(story().Problem(),
        "\"The Cake 2\" uses rooms of this story. Delete that story first, or move the rooms into its file");
    for (auto& each : {copy, id}) {
        ASSERT_TRUE(story().LoadSeries(each));
        story().DeleteCurrentSeries();
        EXPECT_EQ(story().Problem(), "");
    }
}

// Otherwise, the tool would offer their comics, and send them to the spreadsheet.
TEST_F(WritersTool, ComicsOfDeletedAndRenamedStoriesDisappear) {
    auto comics = [] { return resourcesIn("VelmoTheater/HeroOverrides", ".xml"); };
    auto before = comics();
    story().CreateNewSeries("The Cake");
    EXPECT_GT(comics().size(), before.size());
    change("title", "The Pie");
    EXPECT_FALSE(hasResource("VelmoTheater/HeroOverrides/TheCake_1_Intro", ".xml"));
    EXPECT_TRUE(hasResource("VelmoTheater/HeroOverrides/ThePie_3_Intro", ".xml"));
    story().RemoveAct(2);
    EXPECT_FALSE(hasResource("VelmoTheater/HeroOverrides/ThePie_3_Intro", ".xml"));
    story().DeleteCurrentSeries();
    EXPECT_EQ(comics(), before);
    EXPECT_FALSE(hasResource("Data/Stories/ThePie", ".xml"));
}

// After any touches, the story must still be valid.
TEST_F(WritersTool, StoryStaysValidAfterWildTouches) {
    int seed = settingOr("SEED", 1), changes = 0;
    for (int round = 0; round < settingOr("RUNS", 3); ++round, ++seed) {
        story().LoadSeries(SeriesCollection::Library()->Series.begin()->first);            // the last round may have deleted the open story
        VelmoUIManager::Get()->ShowScreen(EnumName("Story"));
        game.run(0.5);
        auto before = textOf("Stories/TheVeryBigLeftShoe");
        WildHands hands(game, unsigned(seed), 30);
        hands.play(40);
        ASSERT_THAT(game.errors(), IsEmpty()) << "seed " << seed << ", last: " << testing::PrintToString(hands.last);
        for (int i = 0; i < 60 && !QuenorWritersToolDataHandler::Get(); ++i) {             // the touches may have started to play the story
            if (game.Player::find("BackToWriting")) game.tap("BackToWriting");
            game.run(0.5);
        }
        if (game.Player::find("_ExitButton")) game.tap("_ExitButton");
        game.run(1);
        changes += textOf("Stories/TheVeryBigLeftShoe") != before;
        input().focus(nullptr);
        EXPECT_EQ(story().Problem(), "") << "seed " << seed;
        expectItIsPlayed();
        VelmoUIManager::Get()->ShowScreen(EnumName("Stories"));
        game.run(0.5);
    }
    EXPECT_GE(changes, 1);
}

}
