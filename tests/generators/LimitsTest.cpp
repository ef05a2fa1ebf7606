// Tests that the generators report what the game couldn't show: characters, verbs, things and backgrounds for which there is no place.
#include "tests/TestFolder.h"
#include "tests/generators/Program.h"
#include <fstream>
#include <gmock/gmock.h>
#include <sstream>

namespace {

namespace fs = std::filesystem;

const std::string room = R"(<Rooms>
<room name="Rabbit" place="Park" goal="x" event="G_900" type="Rescue" spawns="Park" host="Noor" trouble="x" asks="x" answer="x"
  thanks="x" comforts="x">
  <thing id="RABBIT"><state id="Default"/><state id="Merry" by="Amuse" tells="x"/></thing>
  <thing id="BALLOON" also="Pat"/>
  <meanwhile><panel who="HERO, Ally" left="x"/></meanwhile>
</room>
</Rooms>)";
const std::string street = R"(<Rooms>
<street name="Catch" event="G_901" type="Rescue" goal="x" host="Noor" calls="x" trouble="x" asks="x" answer="x" thanks="x" comforts="x">
  <thing id="Noor" is="sad" at="0 0"><state id="Default"/><state id="Glad" by="Throw >" wins="true" tells="x"/></thing>
  <thing id="BALL" is="wobbly" looks="Basketball" at="2.6 0" also="Throw"/>
</street>
</Rooms>)";
const std::string run = R"(<Encounters>
<run id="Laces" place="Street">
  <intro><panel who="HERO, pim" place="Park" left="x"/></intro>
</run>
</Encounters>)";
const std::string encounter = R"(<Encounters>
<encounter id="CakeForPim" goal="x" meets="Cake, +pim" by="pim" says="x">
  <Use best="Play"/>
  <panel id="Play" hero="x"/>
</encounter>
<thing id="Cake" name="x" says="x" health="8" resolve="8" attack="creamy, flat" examine="odd, sweet" talk="shy, silent"/>
<panel id="pim_Chat" hero="x"/><panel id="pim_Idea" hero="x"/><panel id="pim_Oops" hero="x"/>
<person id="pim" name="x" says="x" attack="shy, busy" examine="wise, odd" talk="kind, busy" calls="happy"/>
</Encounters>)";

struct WrittenLimits : testing::Test, GeneratorFolder {
    WrittenLimits() : GeneratorFolder({"Rooms", "Stories", "Encounters"}) {
        fs::create_directory(generated / "VelmoTheater");
        fs::create_directory_symlink(
            fs::absolute(BUILD_FOLDER "/resources/VelmoTheater/ComicPanels"), generated / "VelmoTheater/ComicPanels");
    }

    // Writes `text` to a file, with `instead` in place of `written`, and returns the messages of the generator.
    std::string messagesFor(
        const std::string& generator, std::string text, const std::string& written = "", const std::string& instead = "") {
        text.replace(text.find(written), written.size(), instead);
        std::ofstream(resources / (generator == "encounters" ? "Encounters/One.xml" : "Rooms/One.xml")) << text;
        return runGenerator(generator);
    }
    // Replaces a text in a resource of the game. This changes a copy, which the generators then read.
    void change(const std::string& folder, const std::string& file, const std::string& written, const std::string& instead) {
        fs::remove_all(resources / folder);
        fs::copy(SOURCE_FOLDER "/resources/" + folder, resources / folder, fs::copy_options::recursive);
        std::ostringstream in;
        in << std::ifstream(resources / folder / file).rdbuf();
        auto text = in.str();
        text.replace(text.find(written), written.size(), instead);
        std::ofstream(resources / folder / file) << text;
    }
};

TEST_F(WrittenLimits, ComicPanelsShowAtMostThreeCharactersAndThings) {
    EXPECT_EQ(messagesFor("stories", room), "");
    EXPECT_THAT(messagesFor("stories", room, "HERO, Ally", "HERO, Ally, Mastermind"),
        testing::HasSubstr("One.xml:6: 'who' has 3 characters, and there is room for 2"));
    EXPECT_EQ(messagesFor("stories", room, "HERO, Ally\"", "HERO\" thing=\"Cake, Bowl\""), "");
    EXPECT_THAT(messagesFor("stories", room, "HERO, Ally\"", "HERO, Ally\" thing=\"Cake, Bowl\""),
        testing::HasSubstr("One.xml:6: 'thing' has 2 things, and there is room for 1"));
    EXPECT_EQ(messagesFor("encounters", run), "");
    EXPECT_THAT(messagesFor("encounters", run, "HERO, pim", "HERO, pim, ada"),
        testing::HasSubstr("One.xml:3: panel: 'who' has 3 characters, and there is room for 2"));
}

// The writers' tool only knows two speech bubbles and a caption.
TEST_F(WrittenLimits, PanelsHaveThreePlacesForWords) {
    change("VelmoTheater", "Layouts/Deed.xml", "SetId=\"1\"", "SetId=\"2\"");
    EXPECT_THAT(runGenerator("theatre"), testing::ContainsRegex("Deed.xml:[0-9]+: DialogLocation: a panel has three places for words"));
}

// The game ignores unknown poses, faces and drawings, and a sentence whose verb has no panel would show an empty street.
TEST_F(WrittenLimits, PanelsNameKnownPosesFacesAndDrawingsAndEveryVerbHasOne) {
    const std::string push = "Deeds/Push/Thing.xml";
    const std::tuple<const char*, const char*, const char*> mistakes[] = {
        {"\"Shove\"", "\"Shuve\"", "Push/Thing.xml:6: Acting: there is no pose 'Shuve'. Is it Shove"},
        {"\"Shocked\"", "\"Shoked\"", "Push/Thing.xml:7: Acting: there is no face 'Shoked'. Is it Shocked?"},
        {"Bits/SkidMarks", "Bits/SkitMarks", "Push/Thing.xml:9: Image: there is no drawing VelmoTheater/Bits/SkitMarks.svg"},
    };
    for (auto& [written, mistyped, message] : mistakes) {
        change("VelmoTheater", push, written, mistyped);
        EXPECT_THAT(runGenerator("theatre"), testing::HasSubstr(message));
    }
    fs::remove(resources / "VelmoTheater" / push);
    EXPECT_THAT(runGenerator("theatre"), testing::ContainsRegex("Words.xml:[0-9]+: verb: Push needs .*VelmoTheater/Deeds/Push/Thing.xml"));
}

TEST(WrittenDrawings, MisspeltElementsAreReported) {
    TestFolder test;
    auto drawing = (test.folder / "Moon.svg").string(), made = (test.folder / "Moon.drawing").string();
    auto messagesFor = [&](const std::string& element) {
        std::ofstream(drawing) << "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>\n" << element << "</svg>";
        return outputOf("\"" BUILD_FOLDER "/bake\" \"" + drawing + "\" \"" + made + "\"");
    };
    EXPECT_EQ(messagesFor("<path d='M0 0h9v9'/>"), "");
    EXPECT_EQ(messagesFor("<switch><foreignObject requiredExtensions='other'/><path d='M0 0h9v9'/></switch>"), "");
    EXPECT_THAT(messagesFor("<paht d='M0 0h9v9'/>"), testing::StartsWith(drawing + ":2: paht: there is no drawable SVG element 'paht'"));
}

// Devices would silently leave out such news.
TEST(NewsLimits, TooManyOrTooLargePicturesAreReported) {
    TestFolder test;
    fs::create_directory(test.folder / "pictures");
    std::ostringstream picture;
    picture << std::ifstream(SOURCE_FOLDER "/resources/News/pictures/Bus.png", std::ios::binary).rdbuf();
    std::string pieces;
    auto messagesWith = [&](const std::string& name, const std::string& bytes) {
        std::ofstream(test.folder / "pictures" / (name + ".png"), std::ios::binary) << bytes;
        pieces += "<piece id='" + name + "' kind='World' title='x' picture='" + name + "'/>\n";
        std::ofstream(test.folder / "News.xml") << "<news edition='1'>" << pieces << "</news>";
        return outputOf("\"" BUILD_FOLDER "/news\" \"" + test.folder.string() + "\" \"" + (test.folder / "made").string() + "\"");
    };
    for (int i = 1; i <= 40; ++i) EXPECT_EQ(messagesWith("Bus" + std::to_string(i), picture.str()), "");
    EXPECT_THAT(messagesWith("Bus41", picture.str()), testing::HasSubstr("41 pictures, and devices keep only 40"));
    pieces.clear();
    auto wide = picture.str();
    wide[18] = '\x06';                         // the picture's width, which is now at least 1536 pixels
    EXPECT_THAT(messagesWith("Wide", wide), testing::HasSubstr("up to 1440 pixels"));
    pieces.clear();
    EXPECT_THAT(messagesWith("Heavy", picture.str() + std::string(2 << 20, ' ')), testing::HasSubstr("more than 2 MB"));
}

TEST_F(WrittenLimits, ThingsOfferAtMostSixVerbs) {
    EXPECT_EQ(messagesFor("rooms", room, "Pat", "Pat, Hug, Grab, Pull, Lift, Push"), "");
    EXPECT_THAT(messagesFor("rooms", room, "Pat", "Pat, Hug, Grab, Pull, Lift, Push, Calm"),
        testing::HasSubstr("One.xml:2: Rabbit: BALLOON has 7 verbs, and there is room for 6: Pat, Hug, Grab, Pull, Lift, Push, Calm"));
    EXPECT_THAT(messagesFor("rooms", street, "also=\"Throw", "also=\"Throw, Pat, Hug, Grab, Pull, Lift, Push"),
        testing::HasSubstr("One.xml:2: Catch: BALL has 7 verbs, and there is room for 6"));
    // In the street, the verbs for a thing depend on its state. The limit is only for verbs that are offered at the same time.
    EXPECT_EQ(messagesFor("rooms", street, "<state id=\"Glad\"", R"(<state id="Calm" by="Pat; Hug; Ask; Calm"/>
        <state id="Awake" from="Calm" by="Grab; Pull; Lift; Push"/><state id="Glad")"), "");
}

// Each event has a zone in the street. The event's things must stand there, because the street has things of its own elsewhere.
TEST_F(WrittenLimits, ThingsInTheStreetStandInTheZoneOfTheirEvent) {
    EXPECT_EQ(messagesFor("rooms", street), "");
    for (auto* place : {"3.2 0", "-3.2 0", "0 2.8"})
        EXPECT_THAT(messagesFor("rooms", street, "2.6 0", place),
            testing::HasSubstr("One.xml:2: Catch: BALL stands too far from the middle of the event"));
}

TEST_F(WrittenLimits, ComicsOfRunsHaveKnownBackgrounds) {
    for (auto& [written, line] : {std::pair{"Street", "2: Laces"}, {"Park", "3: panel"}})
        EXPECT_THAT(messagesFor("encounters", run, written, "Strett"),
            testing::HasSubstr("One.xml:" + std::string(line) + ": there is no place for comics 'Strett'. Is it Street?"));
}

TEST_F(WrittenLimits, SentencesOfEncountersCostAtMostTwoHearts) {
    EXPECT_EQ(messagesFor("encounters", encounter, "\"Play\"", "\"Play -2\""), "");
    EXPECT_THAT(messagesFor("encounters", encounter, "\"Play\"", "\"Play -7\""),
        testing::HasSubstr("One.xml:3: Use: '-7' should be -1 or -2"));
}

// Otherwise the street would be empty where the target should stand, or the target couldn't answer.
TEST_F(WrittenLimits, TargetsOfEncountersHaveAPictureAndAnswers) {
    const std::tuple<const char*, const char*, const char*> mistakes[] = {
        {"Cake, +pim", "Cakke, +pim", "One.xml:2: CakeForPim: there is no target 'Cakke'. Is it Cake?"},
        {"<thing id=\"Cake\"", "<thing id=\"Cakke\"", "One.xml:6: x: there is no drawing Things/Cakke.svg. Is it Cake?"},
        {"<person id=\"pim\"", "<person id=\"pimm\"", "One.xml:8: x: there is no person in Figures/Cast.xml with the id 'pimm'"},
        {"pim_Idea", "pim_Hint", "One.xml:8: x: there is no panel pim_Idea"},
    };
    for (auto& [written, mistyped, message] : mistakes)
        EXPECT_THAT(messagesFor("encounters", encounter, written, mistyped), testing::HasSubstr(message));
}

TEST_F(WrittenLimits, ListsForTheStreetContainKnownAdverbs) {
    change("Data", "AdjectiveDeck/Decks.xml", "Gently, Kindly", "Gentlly, Kindly");
    EXPECT_THAT(runGenerator("words"), testing::HasSubstr("Decks.xml:4: AdjectiveDeck: there is no core adverb 'Gentlly'. Is it Gently?"));
    change("Data", "NASHeroData/Heroes.xml", "Quickly", "Qickly");
    EXPECT_THAT(runGenerator("words"), testing::HasSubstr("Heroes.xml:4: NASHeroData: there is no core adverb 'Qickly'. Is it Quickly?"));
}

}
