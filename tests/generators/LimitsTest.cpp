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
const std::string encounter = R"(<Encounters place="Street">
<encounter id="CakeForPim" goal="x" meets="Cake, +pim" by="pim" says="x">
  <Use best="Play"/>
  <panel id="Play" hero="x"/>
</encounter>
<thing id="Cake" name="x" says="x" health="8" resolve="8" attack="creamy, flat" examine="odd, golden" talk="shy, speechless"/>
<panel id="pim_Chat" hero="x"/><panel id="pim_Idea" hero="x"/><panel id="pim_Oops" hero="x"/>
<person id="pim" name="x" says="x" attack="shy, busy" examine="wise, odd" talk="kind, busy" calls="cheerful"/>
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
    void change(const std::string& file, const std::string& written, const std::string& instead) {
        auto folder = file.substr(0, file.find('/'));
        fs::remove_all(resources / folder);
        fs::copy(SOURCE_FOLDER "/resources/" + folder, resources / folder, fs::copy_options::recursive);
        std::ostringstream in;
        in << std::ifstream(resources / file).rdbuf();
        auto text = in.str();
        ASSERT_NE(text.find(written), text.npos) << written;
        text.replace(text.find(written), written.size(), instead);
        std::ofstream(resources / file) << text;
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
    change("VelmoTheater/Layouts/Deed.xml", "SetId=\"1\"", "SetId=\"2\"");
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
        change("VelmoTheater/" + push, written, mistyped);
        EXPECT_THAT(runGenerator("theatre"), testing::HasSubstr(message));
    }
    fs::remove(resources / "VelmoTheater" / push);
    EXPECT_THAT(runGenerator("theatre"), testing::ContainsRegex("Words.xml:[0-9]+: verb: Push needs .*VelmoTheater/Deeds/Push/Thing.xml"));
}

TEST(WrittenDrawings, MistakesAreReportedWithTheirLine) {
    TestFolder test;
    auto drawing = (test.folder / "Moon.svg").string(), made = (test.folder / "Moon.drawing").string();
    auto messagesFor = [&](const std::string& element) {
        std::ofstream(drawing) << "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>\n" << element << "</svg>";
        return outputOf("\"" BUILD_FOLDER "/bake\" \"" + drawing + "\" \"" + made + "\"");
    };
    // Drawing programs add elements, attributes and properties of their own.
    for (auto* fine : {"<path d='M0 0h9v9'/>", "<switch><foreignObject requiredExtensions='other'/><path d='M0 0h9v9'/></switch>",
             "<path d='M0 0h9v9' xmlns:i='i' i:label='Moon' data-name='Moon' aria-label='Moon' fill='Red' stroke='rgb(9, 9, 9)'/>",
             "<path d='M0 0h9v9' style='-i-stroke:none; solid-color:#000000; text-decoration-line:none; fill:red !important'/>",
             "<path d='M0 0h9v9' style='fill:#ff0000; fill:color(display-p3 1 0 0)'/>",
             "<style>/* fil: red; */ @media print { .a { fill: url(#b) } }</style><pattern id='b'/><path class='a' stroke='url(#b)'/>"})
        EXPECT_EQ(messagesFor(fine), "") << fine;
    for (auto& [mistake, message] : std::initializer_list<std::pair<const char*, const char*>>{
             {"<paht d='M0 0h9v9'/>", "paht: there is no drawable SVG element 'paht'"},
             {"<rect fil='red'/>", "rect: drawings have no setting 'fil'. Is it fill?"},
             {"<rect colour='red'/>", "rect: drawings have no setting 'colour'. Is it fill or stroke?"},
             {"<rect style='fill: red; stroke-widht: 3'/>", "rect: its style has an unknown property 'stroke-widht'. Is it stroke"},
             {"<rect style='fil: red'/>", "rect: its style has an unknown property 'fil'. Is it fill?"},
             {"<style>.a{fil:red}</style>", "style: its style has an unknown property 'fil'. Is it fill?"},
             {"<rect fill='url(#sky)'/>", "rect: 'fill' is 'url(#sky)', but nothing in this drawing has the id 'sky'"},
             {"<rect style='fill: sun'/>", "rect: 'fill' is 'sun', which is no colour. Write a code such as #ffd24a"},
             {"<rect stroke='#12345'/>", "rect: 'stroke' is '#12345', which is no colour"}})
        EXPECT_THAT(messagesFor(mistake), testing::StartsWith(drawing + ":2: " + message));
}

TEST(WrittenSounds, MistakesAreReportedWithTheirLine) {
    TestFolder test;
    auto notes = (test.folder / "Notes.txt").string();
    auto messagesFor = [&](const std::string& text) {
        std::ofstream(notes) << text;
        return outputOf("\"" BUILD_FOLDER "/sounds\" \"" SOURCE_FOLDER "/resources/Music/Motifs.txt\" \"" + notes + "\" \""
            + (test.folder / "made").string() + "\"");
    };
    // Windows editors write a byte order mark, tabs and other line ends.
    EXPECT_EQ(messagesFor("\xEF\xBB\xBF" "Plop takes=1\r\n\twood g5\r\n"), "");
    EXPECT_TRUE(fs::exists(test.folder / "made/Plop.flac"));
    for (auto& [text, message] : std::initializer_list<std::pair<const char*, const char*>>{
             {"Plop\n  wood g5\nPlop\n  wood c5\n", ":3: there is a sound Plop already, in line 1. Give this one another name"},
             {"Plop\nwood g5\n", ":2: a sound has no setting 'g5'. If these are notes, begin the line with two spaces"},
             {"Plop loud=1\n  wood g5\n", ":1: a sound has no setting 'loud'. docs/sounds.md lists all settings"},
             {"Plop loudness=40\n  wood g5\n", ":1: 'loudness' can be up to 1"}})
        EXPECT_THAT(messagesFor(text), testing::StartsWith(notes + message));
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

// Players would only notice these mistakes in the middle of an encounter.
TEST_F(WrittenLimits, MistakesInEncountersAreReportedWithTheirRemedy) {
    ASSERT_EQ(messagesFor("encounters", encounter), "");
    for (auto& [written, instead, message] : std::initializer_list<std::tuple<std::string, std::string, std::string>>{
             {"best=\"Play\"", "helps=\"Play\"", "2: CakeForPim: no sentence solves the problem"},
             {"goal=\"x\"", "", "2: CakeForPim: <encounter> needs 'goal'"},
             {"meets=\"Cake, +pim\"", "meets=\"Cake, pim\"", "2: CakeForPim: in 'meets', a + belongs in front of people who ask for help"},
             {"meets=\"Cake, +pim\"", "meets=\"Cake as squeakky, +pim\"", "2: CakeForPim: there is no adjective 'squeakky'"},
             {"<Use", "<Examine/><Use", "2: CakeForPim: there is no panel Cake_Idea. Add it to Encounters/Anybody.xml"},
             {"<Use ", "<Use at=\"Cake\" helps=\"Play\"/><Use ", "2: CakeForPim: there are two <Use> for Cake"},
             {"\"Play\"", "\"Plai\"", "3: Use: there is no panel 'Plai'. Is it Play?"},
             {"\"Play\"", "\"Play +wild_on_tipto\"", "3: Use: there is no card 'wild_on_tipto'. Is it wild_on_tiptoe?"},
             {"id=\"Play\" hero=\"x\"", "id=\"Play\"", "4: Play: a panel has one to three texts, and this one has 0"},
             {"id=\"Play\" hero=\"x\"", "id=\"Play\" end=\"x\" hero=\"x\"", "4: Play: the caption, 'end', comes after"},
             {"id=\"Play\" hero=\"x\"", "id=\"Play\" hero=\"" + std::string(61, 'x') + "\"", "4: Play: 'hero' has 61 letters"},
             {"id=\"Play\"", "id=\"Thought\"", "4: Thought: there is no picture for a <panel> with the id 'Thought'. There are: Ask,"},
             {"place=\"Street\"", "place=\"Pont\"", "1: Encounters: there is no place for encounters 'Pont'. Is it Pond?"},
             {"says=\"x\"", "says=\"J\xF6rg\"", "2: players can't read 'J?rg', because this file isn't saved as UTF-8"}})
        EXPECT_THAT(messagesFor("encounters", encounter, written, instead), testing::HasSubstr("One.xml:" + message)) << instead;
}

// The game would choose another street, or leave out the encounter, the things beside it, or the pose on a card.
TEST_F(WrittenLimits, RunsAndCardsNameOnlyWhatExists) {
    for (auto* folder : {"XML", "VelmoTheater/HeroOverrides"}) {
        fs::remove_all(generated / folder);
        fs::create_directory_symlink(fs::absolute(BUILD_FOLDER "/resources/" + std::string(folder)), generated / folder);
    }
    EXPECT_EQ(runGenerator("checks"), "");
    change("XML/NAS_PAC/NASPickACardRunCollection.xml", "24_MarketRun", "24_MarkedRun");
    change("NASPickACard/Events.xml", "\"LeftShoes\"", "\"LeftShoe\"");
    change("scenes/22_HighStreetRun.xml", "ComicPlace=\"", "ComicPlace=\"Strete, ");
    change("Prefabs/UI/PickACard/CardDecks/WildMultiplierCard/wild_on_tiptoe.xml", "Sneak", "Sneek");
    auto messages = runGenerator("checks");
    for (auto* message : {"wild_on_tiptoe.xml:1: CardPicture: there is no pose 'Sneek'. Is it Sneak?",
             "Collection.xml:19: TilesetTemplateId: there is no scene '24_MarkedRun'. Is it 24_MarketRun?",
             "LeftShoe: there is no encounter 'LeftShoe'. Is it LeftShoes?", "there is no place for comics 'Strete'. Is it Street?"})
        EXPECT_THAT(messages, testing::HasSubstr(message));
}

// No generator reads this file. The game would start without it.
TEST_F(WrittenLimits, FilesOfTheGameAreValidXml) {
    change("SerialisedData/Dialogue/DefaultDialogue/Lines.xml", "ActionID=\"Grab\"", "ActionID=\"Grab");
    EXPECT_THAT(runGenerator("checks"), testing::ContainsRegex("Lines.xml:[0-9]+: .*Is a quotation mark missing"));
}

TEST_F(WrittenLimits, MistakesInWordsAreReportedWithTheirRemedy) {
    for (auto& [written, instead, message] : std::initializer_list<std::tuple<const char*, const char*, const char*>>{
             {"word=\"bold*ly\"", "", ": adverb: it needs a 'word'"},
             {"grab, catch", "grab, grab, catch", ": verb: 'grab' is there twice"},
             {"grab, catch", "grab; catch", ": verb: 'grab; catch' isn't written like a word"},
             {"grab, catch", "grab catch", ": verb: 'grab catch' has a space. Is there a comma missing?"},
             {"<adjective word", "<adverb word", ": adverb: <adverb> belongs in a <meaning>"},
             {"<adjective word", "<adjectiv word", ": adjectiv: there is no element called 'adjectiv'. Is it adjective"}}) {
        change("Words.xml", written, instead);
        EXPECT_THAT(runGenerator("words"), testing::ContainsRegex("Words.xml:[0-9]+" + std::string(message))) << instead;
    }
    change("Words.xml", "", "");
    change("SerialisedData/Dialogue/DefaultDialogue/Lines.xml", "ActionID=\"Grab\"", "ActionID=\"Grap\"");
    EXPECT_THAT(runGenerator("words"), testing::HasSubstr("'grab' has no lines. Add a row with ActionID=\"Grab\""));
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
    change("Data/AdjectiveDeck/Decks.xml", "Gently, Kindly", "Gentlly, Kindly");
    EXPECT_THAT(runGenerator("words"), testing::HasSubstr("Decks.xml:4: AdjectiveDeck: there is no core adverb 'Gentlly'. Is it Gently?"));
    change("Data/NASHeroData/Heroes.xml", "Quickly", "Qickly");
    EXPECT_THAT(runGenerator("words"), testing::HasSubstr("Heroes.xml:4: NASHeroData: there is no core adverb 'Qickly'. Is it Quickly?"));
}

}
