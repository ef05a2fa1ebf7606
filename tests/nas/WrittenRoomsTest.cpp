// Tests the checks of room and story files, which run when the game is built: generators/RoomChecks.h and generators/Storybook.h.
#include "tests/generators/Program.h"
#include "tests/nas/PlayedEvent.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <pugixml.hpp>
#include <string>

namespace {

namespace fs = std::filesystem;

const std::string rabbit = R"(<Rooms>
<room name="Rabbit" place="Park" goal="Cheer up the rabbit!" event="G_900" type="Rescue" spawns="Park" host="Noor" trouble="Sniff."
  asks="It has lost its balloon." answer="Leave it to me." thanks="Look at those ears!" comforts="It likes you.">
  <thing id="RABBIT" face="Sad">
    <state id="Default"/>
    <state id="Merry" by="Amuse; Give BALLOON >" tells="It hops round the pond." face="Happy"/>
    <state id="Up" by="Tie BALLOON >" tells="Up it goes." wish="Let the rabbit fly!"/>
  </thing>
  <thing id="BALLOON" scale="0.7"/>
  <again wish="Up" asks="It looks at the clouds." thanks="It waves!"/>
</room>
</Rooms>)";

const std::string street = R"(
<street name="Catch" event="G_901" type="Rescue" goal="x" host="Noor" calls="Hey!" trouble="x" asks="x" answer="x" thanks="x" comforts="x">
  <thing id="Noor" is="sad" at="0 0"><state id="Default"/><state id="Glad" by="Throw >" wins="true" tells="Caught!"/></thing>
  <thing id="BALL" is="wobbly" looks="Basketball" at="1 0" also="Throw"/>
</street>
</Rooms>)";
std::string streetWith(const std::string& written, const std::string& instead) {
    auto changed = street;
    return changed.replace(changed.find(written), written.size(), instead);
}

struct WrittenRooms : testing::Test, GeneratorFolder {
    WrittenRooms() : GeneratorFolder({"Rooms", "Stories"}) {}

    // Writes a file with these rooms, builds it, and returns the messages of the tool.
    std::string build(const std::string& rooms) {
        std::ofstream(resources / "Rooms/One.xml") << rooms;
        return runGenerator("rooms");
    }
};

TEST_F(WrittenRooms, EachMistakeIsReportedWithItsReason) {
    ASSERT_EQ(build(rabbit), "");
    struct Mistake { std::string written, instead, said; };
    for (auto& [written, instead, said] : std::initializer_list<Mistake>{
        {"Give BALLOON", "Give BALLON", "One.xml:2: Rabbit: 'Give BALLON >' can't be said: no thing of the room has the id BALLON"},
        {"by=\"Amuse; Give BALLOON >\"", "", "nobody can win: no sentence leads to Merry"},
        {"thanks=\"Look at those ears!\"", "", "there is no 'thanks' in this <room>"},
        {"place=\"Park\"", "place=\"Parc\"", "there is no place 'Parc'. Is it Park?"},
        {"Amuse;", "Amuze;", "Is it Amuse?"},
        {"<thing id=\"BALLOON\"", "<thing id=\"BALOON\"", "Is it Balloon?"},
        {"<thing id=\"BALLOON\"", "<thing id=\"RABBIT\"", "One.xml:2: Rabbit: two things in it have the id RABBIT"},
        {"</Rooms>", streetWith("also=\"Throw\"", ""), "One.xml:13: Catch: 'Throw >' can't be said: nothing there has Throw in its 'also'"},
        {"</Rooms>", streetWith("host=\"Noor\"", "host=\"BALL\""), "its host is a thing"},
        {"</Rooms>", streetWith("host=\"Noor\"", "host=\"Nor\""), "'host' names Nor, but no thing of this event has that id. Is it Noor?"},
        {"</Rooms>", streetWith("goal=\"x\"", ""), "there is no 'goal' in this <street>"},
        {"</Rooms>", streetWith("also=\"Throw\"", "also=\"Throw\" isHidden=\"true\""), "One.xml:15: BALL: it is hidden, and never appears"},
        {"</Rooms>", streetWith("also=\"Throw\"", "also=\"Throw\" sound=\"PondAmbiance\""), "'PondAmbiance'. Is it PondAmbience?"},
        {"</Rooms>", streetWith("wins=", "effect=\"Smoke\" sound=\"Punsh\" wins="), "record in Data/ called 'Punsh'. Is it Punch?"},
        {"</Rooms>", streetWith("wins=", "effect=\"Smok\" wins="), "there is no effect 'Smok'. Is it Smoke?"},
        {"</Rooms>", streetWith("</thing>", "<state id=\"Fun\" by=\"Hug\" wins=\"yes\"/></thing>"), "'wins' is 'yes', and can be true"},
        {"</Rooms>", streetWith("by=\"Throw >\"", "by=\"Throw BALL\""), "'Throw BALL' needs a > after the thing"},
        {"</Rooms>", streetWith("calls=\"Hey!\"", "calls=\"Hey! | " + std::string(26, 'x') + "\""), "'calls' has 26 letters"},
        {"id=\"Merry\"", "id=\"Merry\" wins=\"true\"", "<state> has no setting 'wins'"},
        {"scale=\"0.7\"", "colour=\"rde\"", "there is no colour 'rde'"},
        {"</Rooms>", streetWith("wins=", "sound=\"Punch\" wins="), "Glad has a 'sound', but no 'effect'"},
        {"</Rooms>", streetWith("</street>", "<quest when=\"Noor !Default\" tells=\"x\"/></street>"), "can't show Noor !Default"},
        {"spawns=\"Park\"", "spawns=\"Moon\"", "'Moon' is none of"},
        {"host=\"Noor\"", "host=\"Nobody\"", "its host is Nobody"},
        {"host=\"Noor\"", "host=\"BALLOON\"", "its host is BALLOON"},
        {"id=\"Default\"", "id=\"Sad\"", "The first state is called Default"},
        {"scale=\"0.7\"", "scale=\"small\"", "'small' should be a number"},
        {"scale=\"0.7\"", "scale=\"0.7x\"", "'0.7x' should be a number"},
        {"scale=\"0.7\"", "at=\"180 150\"", "BALLOON is out of sight. Its 'at' has the metres"},
        {"by=\"Tie BALLOON >\"", "by=\"Tie BALLOON >\" from=\"Mery\"", "there is no state 'Mery'. Is it Merry?"},
        {"by=\"Tie BALLOON >\"", "by=\"Tie BALLOON >\" nearly=\"Mery\"", "there is no state 'Mery'. Is it Merry?"},
        {"scale=\"0.7\"", "isContainer=\"yes\"", "can be true or false"},
        {"</Rooms>", rabbit.substr(7), "the name Rabbit is taken, by Rabbit in One.xml; the event G_900 is taken, by Rabbit"}}) {
        auto room = rabbit;
        room.replace(room.find(written), written.size(), instead);
        EXPECT_THAT(build(room), testing::HasSubstr(said)) << instead;
    }
}

// A trace is a change that a verb leaves on things, such as a bite. A mistake in it is reported once, not for each room with such things.
TEST_F(WrittenRooms, MistakeInATraceElementIsReportedOnceAndNotForEachRoom) {
    for (auto& [trace, said] : std::initializer_list<std::pair<std::string, std::string>>{
             {R"(name="Tied" by="Eat"><with what="Riboon" at="0 1"/>)", "One.xml:1: Tied: there is no drawing Things/Riboon.svg"},
             {R"(name="Tied">)", "One.xml:1: Tied: a trace needs a 'name', and the verbs 'by' which it comes"},
             {R"(name="Mended" by="Eat">)", "there is a trace Mended already"}}) {
        auto told = build("<traces><trace " + trace + "</trace></traces>");
        EXPECT_THAT(told, testing::HasSubstr(said));
        EXPECT_EQ(std::ranges::count(told, '\n'), 1) << told;
    }
}

// Patting the balloon changes the rabbit, and the snail does what the rabbit does.
TEST_F(WrittenRooms, MainThingCanGetItsSixteenthStateThroughAnotherThing) {
    std::string states;
    for (int i = 4; i < 16; ++i) states += "<state id=\"State" + std::to_string(i) + "\"/>";
    auto roomWith = [](const std::string& more) {
        auto room = rabbit;
        return room.insert(room.find("  </thing>"), more + R"(<state id="Last" by="Pat BALLOON" tells="Squeak!"/></thing>
            <thing id="SNAIL"><state id="Default"/><state id="Last"/>)");
    };
    ASSERT_EQ(build(roomWith(states)), "");
    TestGame game;
    game.host.resourceFolders.insert(game.host.resourceFolders.begin(), generated);
    game.load("05_GlobalManagers");
    Tarnwick::NAS::NASObjectDataHandler::LoadEvents();
    Tarnwick::NAS::PlayedEvent played(game, Tarnwick::NAS::NASObjectDataHandler::GetEventByID("G_900"));
    ASSERT_TRUE(played.say("BALLOON", "Pat", ""));
    played.go();
    for (auto thing : {"RABBIT", "SNAIL"}) EXPECT_EQ(played.stateOf(thing), "Last");
    states += "<state id=\"State16\"/>";
    EXPECT_THAT(build(roomWith(states)), testing::HasSubstr("the star has 17 states, and there is room for 16"));
}

// A thing that was given to somebody is hidden, because it would otherwise also lie beside them. Several sentences can lead to the same
// state of that person. If only some of these sentences give the thing to them, it stays visible.
TEST_F(WrittenRooms, ThingThatWasGivenToSomebodyIsHidden) {
    for (auto& [by, taken] : std::initializer_list<std::pair<std::string, std::string>>{
             {"Put BALLOON &gt;; Give BALLOON &gt;", "BALLOON"}, {"Amuse; Give BALLOON &gt;", ""}, {"Show BALLOON &gt;", ""}}) {
        auto room = rabbit;
        std::string written = "Amuse; Give BALLOON >";
        room.replace(room.find(written), written.size(), by);
        ASSERT_EQ(build(room), "");
        pugi::xml_document merry;
        ASSERT_TRUE(merry.load_file((generated / "VelmoTheater/Props/RABBIT_Merry.xml").c_str()));
        EXPECT_EQ(merry.select_node("//RoomReaction/@hides").attribute().value(), taken) << by;
    }
}

// What the caption says about the main thing can differ from the room, and from visit to visit. So can the picture. Beside it stands the
// host, or what else the caption names.
TEST_F(WrittenRooms, FirstPanelShowsWhatTheRoomSaysForThisVisit) {
    auto room = rabbit;
    room.replace(room.find("thanks=\"It waves!\"/>"), 20, "thanks=\"It waves!\" shows=\"Merry\"><with what=\"Hat\" at=\"0 300\"/></again>");
    room.insert(room.find("  <again"), "<thing id=\"Noor\"/><first beside=\"BALLOON\"/>");
    ASSERT_EQ(build(room), "");
    for (auto& [visit, things] : {std::pair{"1", "RABBIT_First, BALLOON_Rabbit"}, std::pair{"2", "RABBIT_Again2, Noor_Rabbit"}}) {
        pugi::xml_document comic;
        ASSERT_TRUE(comic.load_file((generated / ("VelmoTheater/Sequences/Rabbit_" + std::string(visit) + "_Intro.xml")).c_str()));
        EXPECT_EQ(comic.select_node("//Panel/@Props").attribute().value(), std::string(things));
    }
    pugi::xml_document picture;
    ASSERT_TRUE(picture.load_file((generated / "VelmoTheater/Props/RABBIT_Again2.xml").c_str()));
    EXPECT_TRUE(picture.select_node("//Image[@drawing='Things/Hat']"));
    EXPECT_TRUE(picture.select_node("//Image[@drawing='VelmoTheater/Props/Faces/Happy']"));
}

TEST_F(WrittenRooms, IntroComicShowsTheClothesThatTheHostWearsInTheRoom) {
    auto room = rabbit;
    room.insert(room.find("<thing id=\"BALLOON"), R"(<thing id="Noor"><with what="Hat" on="Head" at="0 150"/></thing>)");
    ASSERT_EQ(build(room), "");
    pugi::xml_document comic;
    ASSERT_TRUE(comic.load_file((generated / "VelmoTheater/Sequences/Rabbit_1_Intro.xml").c_str()));
    EXPECT_EQ(comic.select_node("//Panel[2]/@Characters").attribute().value(), std::string("Noor_Rabbit, HERO"));
    EXPECT_TRUE(fs::exists(generated / "VelmoTheater/Characters/Noor_Rabbit_Theatre_Rig.xml"));
}

TEST_F(WrittenRooms, WordsForThingsThatAreInNoRoomAreReported) {
    build(rabbit);
    EXPECT_THAT(runGenerator("words"), testing::HasSubstr("no room has a thing that is called 'plug'"));
}

// One build can report several mistakes. A mistake in a part of a scene has a message of its own, with its line.
TEST_F(WrittenRooms, SeveralMistakesAreReportedInOneBuild) {
    auto room = rabbit;
    for (auto& [written, instead] : std::initializer_list<std::pair<std::string, std::string>>{
             {"<state id=\"Default\"/>", "<state id=\"Default\"><Fidget evry=\"2\"/></state>"}, {"face=\"Happy\"", "face=\"Hapy\""},
             {"Up it goes.", std::string(76, 'p')}})
        room.replace(room.find(written), written.size(), instead);
    auto said = build(room);
    EXPECT_THAT(said, testing::HasSubstr("One.xml:5: Fidget: a Fidget has no evry. It has: delay, every"));
    EXPECT_THAT(said, testing::HasSubstr("One.xml:6: Merry: there is no face"));
    EXPECT_THAT(said, testing::HasSubstr("One.xml:7: Up: 'tells' has 76 letters, and there is room for 75"));
    room = rabbit;
    room.erase(room.find("  </thing>"), 11);
    EXPECT_THAT(build(room), testing::HasSubstr("One.xml:4: <thing> has no end"));
    room = rabbit;
    room.replace(room.find("Sniff."), 6, "\"Sniff.\"");
    EXPECT_THAT(build(room), testing::HasSubstr("One.xml:2: Error parsing element attribute. Is a quotation mark missing"));
}

TEST_F(WrittenRooms, DeletedRoomLosesItsGeneratedFiles) {
    build(rabbit);
    EXPECT_TRUE(fs::exists(generated / "SerialisedData/EventData/G_900_2.xml"));
    build("<Rooms/>");
    EXPECT_FALSE(fs::exists(generated / "SerialisedData/EventData/G_900_2.xml"));
    EXPECT_FALSE(fs::exists(generated / "Events/Rabbit.xml"));
    EXPECT_TRUE(fs::exists(generated / "SerialisedData/Actions/Verbs.xml")) << "files that another generator made must stay";
}

// The game's own stories and rooms, and the files that the build made for them.
struct WrittenStories : WrittenRooms {
    WrittenStories() {
        for (auto* folder : {"Stories", "Rooms"}) {
            fs::remove_all(resources / folder);
            fs::copy(SOURCE_FOLDER "/resources/" + std::string(folder), resources / folder);
        }
        fs::create_directories(generated / "VelmoTheater/HeroOverrides");
        for (auto& entry : fs::directory_iterator(BUILD_FOLDER "/resources/VelmoTheater")) {
            auto link = generated / "VelmoTheater" / entry.path().filename();
            if (!fs::exists(link)) fs::create_symlink(fs::absolute(entry), link);
        }
    }
};

// Checks settings that contain a name, for example of a character, place or thing.
TEST_F(WrittenStories, MistypedNamesAreReported) {
    ASSERT_EQ(runGenerator("stories"), "");
    for (std::string setting : {"story/@lead", "story/@mastermind", "story/@object", "cast/@ally", "cover/@scene", "cover/@thing",
             "cover/@pose", "cover/@face", "act/@place", "act/@time", "act/@events", "act/@moods", "act/@guests", "act/@without",
             "panel/@who", "panel/@as", "panel/@thing", "panel/@place", "panel/@camera", "for/@hero", "room/@then", "room/@after",
             "room/@asksAs", "street/@place"}) {
        bool isFound = false;
        for (auto& file : fs::directory_iterator(resources / "Stories")) {
            pugi::xml_document story;
            ASSERT_TRUE(story.load_file(file.path().c_str()));
            auto found = story.select_node(("//" + setting).c_str()).attribute();
            if (!found || isFound) continue;
            isFound = true;
            auto backup = folder.folder / "backup";
            fs::copy_file(file, backup, fs::copy_options::overwrite_existing);
            found.set_value("Mistyped");
            story.save_file(file.path().c_str());
            EXPECT_THAT(runGenerator("stories"), testing::HasSubstr("Mistyped")) << setting;
            fs::copy_file(backup, file, fs::copy_options::overwrite_existing);
        }
        EXPECT_TRUE(isFound) << setting;
    }
}

// The moods of an act are things that passers-by think of, such as shoes.
TEST_F(WrittenStories, MoodIsTwiceAsFrequentIfItIsListedTwice) {
    auto file = resources / "Stories/SnowInJuly.xml";
    pugi::xml_document story, acts;
    ASSERT_TRUE(story.load_file(file.c_str()));
    story.child("story").child("act").attribute("moods") = "Shoes, Toilet, Shoes";
    story.save_file(file.c_str());
    ASSERT_EQ(runGenerator("stories"), "");
    ASSERT_TRUE(acts.load_file((generated / "WritersTool/IssueData/IssueLibrary.xml").c_str()));
    auto thoughts = acts.select_node("//PedestrianMoodData[item/key/Mood='Shoes' and item/key/Mood='Toilet']").node();
    EXPECT_EQ(thoughts.select_nodes("item").size(), 2u);
    EXPECT_EQ(thoughts.select_node("item[key/Mood='Shoes']/value/int").node().text().as_int(), 2);
}

// Each place has spots where events can appear. An event for which there is no suitable spot would never appear, and if this happens to all
// events of an act, players can't finish the act.
TEST_F(WrittenStories, EventWithoutASpotInItsPlaceIsReported) {
    auto file = resources / "Stories/SnowInJuly.xml";
    pugi::xml_document story;
    ASSERT_TRUE(story.load_file(file.c_str()));
    auto act = story.child("story").child("act");
    act.attribute("place") = "Pond";
    act.attribute("events") = "G_012, G_007";
    story.save_file(file.c_str());
    EXPECT_THAT(runGenerator("stories"), testing::HasSubstr("G_007 can't appear in Pond: its 'spawns' is Rooftops"));
}

// An act offers all its events. Its settings decide when, and how many at a time.
TEST_F(WrittenStories, ActOffersAllItsEvents) {
    auto file = resources / "Stories/SnowInJuly.xml";
    pugi::xml_document story, acts;
    ASSERT_TRUE(story.load_file(file.c_str()));
    auto act = story.child("story").child("act");
    auto events = [&](const char* kind) {
        return act.find_child([=](pugi::xml_node child) { return std::string_view(child.attribute("event").value()).starts_with(kind); });
    };
    auto add = [&](pugi::xml_node like, const char* event) {
        auto added = act.insert_child_after("room", like);
        added.append_attribute("event") = event;
        return added;
    };
    while (auto finale = act.child("finale")) act.remove_child(finale);
    add(events("A_"), "A_321_A").append_attribute("heroes") = "kestro";
    add(events("S_"), "S_001_A").append_attribute("then") = "S_002_A";
    act.append_attribute("points") = "9";
    act.append_attribute("alterEgoPoints") = "5";
    act.append_attribute("eventsAtATime") = "2";
    story.save_file(file.c_str());
    ASSERT_EQ(runGenerator("stories"), "");
    ASSERT_TRUE(acts.load_file((generated / "WritersTool/IssueData/IssueLibrary.xml").c_str()));
    auto issue = acts.select_node("//SeriesIssue[SeriesTitle='Snow in July' and IssueNumber=0]").node();
    EXPECT_EQ(issue.select_nodes("AlterEgoEvents/IssueAlterEgoEvent[HeroID='kestro']").size(), 2u);
    EXPECT_EQ(issue.select_nodes("AlterEgoEvents/IssueAlterEgoEvent[HeroID='tovira']").size(), 1u);
    EXPECT_EQ(issue.select_nodes("StoryEvents/string").size(), 2u);
    EXPECT_EQ(issue.child("StoryTriggerThreshhold").text().get(), std::string("SpawnStoryEvent"));
    EXPECT_EQ(issue.child("StoryPoints").text().as_int(), 9);
    EXPECT_EQ(issue.child("AlterEgoEventStoryPoint").text().as_int(), 5);
    EXPECT_EQ(issue.child("NumGeneralEvents").text().as_int(), 2);

    act.attribute("points") = "0";
    act.next_sibling("act").append_attribute("eventsAtATime") = "99";
    story.save_file(file.c_str());
    auto said = runGenerator("stories");
    EXPECT_THAT(said, testing::HasSubstr("'points' is 0, so it would never end"));
    EXPECT_THAT(said, testing::HasSubstr("events at a time are too many"));
}

// The comics of a deleted story are deleted, too. Otherwise the writers' tool would still offer them.
TEST_F(WrittenStories, DeletedStoryLosesItsGeneratedFiles) {
    ASSERT_EQ(runGenerator("stories"), "");
    auto comic = generated / "VelmoTheater/HeroOverrides/SnowInJuly_1_Intro.xml",
         other = generated / "VelmoTheater/HeroOverrides/Other.xml";
    EXPECT_TRUE(fs::exists(comic));
    std::ofstream(other) << "<TheaterPanelSequence/>";
    fs::remove(resources / "Stories/SnowInJuly.xml");
    ASSERT_EQ(runGenerator("stories"), "");
    EXPECT_FALSE(fs::exists(comic));
    EXPECT_TRUE(fs::exists(other)) << "files that another generator made must stay";
}

// A mistyped element must be reported. Otherwise its content would be missing in the game, and nobody would know why.
TEST_F(WrittenStories, MistypedElementIsReported) {
    auto file = resources / "Stories/SnowInJuly.xml";
    pugi::xml_document story;
    ASSERT_TRUE(story.load_file(file.c_str()));
    auto act = story.child("story").child("act");
    act.append_copy(act.child("outro")).set_name("finnale");
    act.child("intro").child("panel").append_attribute("faces") = "Sad second";
    story.save_file(file.c_str());
    auto said = runGenerator("stories");
    EXPECT_THAT(said, testing::HasSubstr("there is no element <finnale>. Is it finale?"));
    EXPECT_THAT(said, testing::HasSubstr("'second' should be a number"));
}

}
