#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/RecordXml.h"
#include "engine/core/Vector.h"
#include <gmock/gmock.h>
#include <limits>

namespace engine {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

ENUM(Mood, Calm, Wild)
struct Animal { Text Name; virtual ~Animal() = default; DESCRIBED(Animal); };
struct Bird : Animal { float Span = 0; List<Own<Animal>> Young = NONE; Map<int, bool> Flights = NONE; DESCRIBED(Bird); };
DESCRIBE(Animal, MEMBER(Name), DERIVED(Bird))
DESCRIBE(Bird, BASE(Animal), MEMBER(Span), MEMBER(Young), MEMBER(Flights))

struct Zoo {
    Text Title, Motto;
    bool IsOpen = true;
    std::int64_t Visitors = 0;
    double Price = 0;
    ::engine::Mood Mood{};
    Vector3 Gate;
    List<Text> Days;
    List<int> Counts = NONE;
    List<List<int>> Tables;
    Own<Animal> Star;
    Map<Text, Map<int, Text>> Signs;
    Map<engine::Mood, Own<Animal>> Pets;
    DESCRIBED(Zoo);
};
DESCRIBE(Zoo, MEMBER(Title), MEMBER(Motto), MEMBER(IsOpen), MEMBER(Visitors), MEMBER(Price), MEMBER(Mood), MEMBER(Gate), MEMBER(Days),
    MEMBER(Counts), MEMBER(Tables), MEMBER(Star), MEMBER(Signs), MEMBER(Pets))

const std::string XSI = " xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\"", XSD = " xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\"";

Zoo zoo() {
    Zoo z;
    z.Title = "Cats & <dogs>";
    z.Motto = "";
    z.Visitors = 5000000000;
    z.Price = 0.1;
    z.Mood = Mood::Wild;
    z.Gate = {1, -0.25f, 0};
    z.Days = {"Monday", Text()};
    z.Tables = {{1, 2}, {}};
    auto owl = own<Bird>();
    owl->Name = "Owl";
    owl->Span = 1.5f;
    owl->Flights[3] = true;
    z.Star = std::move(owl);
    z.Signs["in"][0] = "Welcome";
    z.Pets[Mood::Calm] = own<Bird>();
    return z;
}

// The format of saved records must never change, because players keep their save files when they update the game.
TEST(RecordXml, XmlFormatOfRecordsStaysTheSameByteForByte) {
    auto text = toXml(zoo());
    EXPECT_EQ(text,
        "<Zoo>\n"
        "  <Title>Cats &amp; &lt;dogs&gt;</Title>\n"
        "  <Motto />\n"
        "  <IsOpen>true</IsOpen>\n"
        "  <Visitors>5000000000</Visitors>\n"
        "  <Price>0.1</Price>\n"
        "  <Mood>Wild</Mood>\n"
        "  <Gate>\n    <x>1</x>\n    <y>-0.25</y>\n    <z>0</z>\n  </Gate>\n"
        "  <Days>\n    <string>Monday</string>\n    <string" + XSI + " xsi:nil=\"true\" />\n  </Days>\n"
        "  <Tables>\n    <ArrayOfInt>\n      <int>1</int>\n      <int>2</int>\n    </ArrayOfInt>\n    <ArrayOfInt />\n  </Tables>\n"
        "  <Star" + XSI + " xsi:type=\"Bird\">\n"
        "    <Name>Owl</Name>\n"
        "    <Span>1.5</Span>\n"
        "    <Flights>\n      <item>\n"
        "        <key>\n          <int" + XSD + ">3</int>\n        </key>\n"
        "        <value>\n          <boolean" + XSD + ">true</boolean>\n        </value>\n"
        "      </item>\n    </Flights>\n"
        "  </Star>\n"
        "  <Signs>\n    <item>\n"
        "      <key>\n        <string" + XSI + XSD + ">in</string>\n      </key>\n"
        "      <value>\n        <dictionary" + XSI + XSD + ">\n          <item>\n"
        "            <key>\n              <int>0</int>\n            </key>\n"
        "            <value>\n              <string>Welcome</string>\n            </value>\n"
        "          </item>\n        </dictionary>\n      </value>\n"
        "    </item>\n  </Signs>\n"
        "  <Pets>\n    <item>\n"
        "      <key>\n        <Mood" + XSI + XSD + ">Calm</Mood>\n      </key>\n"
        "      <value>\n        <Animal" + XSI + XSD + " xsi:type=\"Bird\">\n          <Span>0</Span>\n        </Animal>\n      </value>\n"
        "    </item>\n  </Pets>\n"
        "</Zoo>");
    EXPECT_EQ(toXml(fromXml<Zoo>(text)), text);
    EXPECT_EQ(toXml(Map<Text, int>()), "<dictionary />");
    EXPECT_EQ(toXml(List<List<Text>>()), "<ArrayOfArrayOfString />");
}

TEST(RecordXml, MapIsEmptyAfterStdMoveAndCanBeFilledAgain) {
    Map<Text, int> old{{"a", 1}, {"b", 2}}, now = std::move(old);
    EXPECT_TRUE(old.empty());
    EXPECT_EQ(old.find("a"), nullptr);
    old["c"] = 3;
    EXPECT_EQ(old.size(), 1u);
    EXPECT_EQ(now.size(), 2u);
}

// Other programs may use other namespace prefixes, declare them at other places, and end lines with \r\n.
TEST(RecordXml, ReadsFilesThatOtherProgramsWrote) {
    auto z = fromXml<Zoo>(
        "\xEF\xBB\xBF<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n<!-- a header -->\r\n"
        "<Zoo xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\">\r\n"
        "  <Days><string>Mon<!-- or -->day</string><other>no day</other><string><![CDATA[<b>]]></string></Days>\r\n"
        "  <Star d2p1:type=\"Bird\" xmlns:d2p1=\"http://www.w3.org/2001/XMLSchema-instance\"><Span> +1E+2 "
        "</Span><Young><Animal><Name>Chick</Name></Animal></Young></Star>\r\n"
        "  <Sold>1</Sold>\r\n"
        "  <IsOpen> 0 </IsOpen>\r\n"
        "  <Signs><item><key><string>a</string></key><value><dictionary/></value></item><item><key><string>a</string></key>"
        "<value><dictionary><item><key><int>1</int></key><value><string>late</string></value></item></dictionary></value></item></Signs>"
        "  <Title>after the map</Title>\r\n"
        "</Zoo>\r\n");
    EXPECT_THAT(z.Days, ElementsAre("Monday", "<b>"));
    auto* bird = dynamic_cast<Bird*>(z.Star.get());
    ASSERT_TRUE(bird);
    EXPECT_EQ(bird->Span, 100);
    EXPECT_EQ(bird->Young[0]->Name, "Chick");
    EXPECT_FALSE(z.IsOpen);
    EXPECT_EQ(z.Signs.size(), 1u);
    EXPECT_TRUE(z.Signs["a"].empty()) << "if a key appears twice, its first value must be used";
    EXPECT_EQ(z.Title, "after the map");
    EXPECT_TRUE(z.Counts.isNone());
}

// A record's constructor can fill its members. When a file is read, its contents replace maps and arrays, but are appended to lists.
struct Preset {
    Map<std::string, int> Scores{{"Mia", 1}, {"Tom", 2}};
    Array<int> Slots{1, 2};
    List<int> Notes{1};
    std::shared_ptr<Vector2> Place = sPlace;
    static inline const auto sPlace = std::make_shared<Vector2>();
    DESCRIBED(Preset);
};
DESCRIBE(Preset, MEMBER(Scores), MEMBER(Slots), MEMBER(Notes), MEMBER(Place))

TEST(RecordXml, ReadingReplacesInitialValuesButAppendsToLists) {
    auto p = fromXml<Preset>("<Preset><Scores><item><key><string>Mia</string></key><value><int>7</int></value></item></Scores>"
        "<Slots><int>5</int></Slots><Notes><int>6</int></Notes><Place><x>3</x></Place></Preset>");
    EXPECT_EQ(p.Scores.size(), 1u);
    EXPECT_EQ(p.Scores["Mia"], 7);
    EXPECT_THAT(p.Slots, ElementsAre(5));
    EXPECT_THAT(p.Notes, ElementsAre(1, 6));
    EXPECT_EQ(p.Place->x, 3);
    EXPECT_EQ(Preset::sPlace->x, 0) << "reading must not change a shared initial value";
}

TEST(RecordXml, SpacesLineEndsAndInfinityAreReadBackUnchanged) {
    Zoo z;
    z.Title = std::string_view(" a\r\nb\x01\0c ", 9);
    z.Price = -std::numeric_limits<double>::infinity();
    auto text = toXml(z);
    EXPECT_THAT(text, HasSubstr("<Price>-INF</Price>"));
    z = fromXml<Zoo>(text);
    EXPECT_EQ(z.Title, " a\r\nbc ") << "XML can't contain other control characters";
    EXPECT_EQ(z.Price, -std::numeric_limits<double>::infinity());
}

TEST(RecordXml, WritingAnInvalidEnumValueThrows) {
    Zoo z;
    z.Mood = Mood(7);
    EXPECT_THROW(toXml(z), std::logic_error);
}

TEST(RecordXml, UnknownEnumValuesInSavesAreSkippedAndLogged) {
    std::vector<std::string> log;
    LogListener listener([&](const LogLine& line) { log.push_back(line.text); });
    std::string text = "<Zoo><Title>Ark</Title><Mood>Sad</Mood><Pets><item><key><Mood>Sad</Mood></key><value><Animal/></value></item>"
        "<item><key><Mood>Wild</Mood></key><value><Animal/></value></item></Pets><Motto>Hop</Motto></Zoo>";
    auto z = fromXml<Zoo>(text);
    EXPECT_EQ(z.Mood, Mood::Calm);
    EXPECT_EQ(z.Pets.size(), 1u);
    EXPECT_TRUE(z.Pets.contains(Mood::Wild));
    EXPECT_EQ(z.Motto, "Hop");
    EXPECT_THAT(log, ElementsAre("'Sad' in Zoo/Mood is no Mood", "'Sad' in key/Mood is no Mood"));
    EXPECT_ANY_THROW(fromXml<Zoo>(text, Written::ByHand));
}

TEST(RecordXml, DamagedDocumentsAreRefused) {
    std::string deep;
    for (int i = 0; i < 100000; ++i) deep += "<Animal xsi:type='Bird'><Young>";
    for (int i = 0; i < 100000; ++i) deep += "</Young></Animal>";
    for (std::string text : {"", "<Zoo", "<Park />", "<Zoo><IsOpen>maybe</IsOpen></Zoo>", "<Zoo><Title><b/></Title></Zoo>",
             "<Zoo><Star xsi:type='Fish'/></Zoo>", "<Zoo><Signs><item><key><string>a</string></key></item></Signs></Zoo>",
             "<Zoo><Signs><item><key><string>a</string></key><value/></item></Signs></Zoo>",
             "<Zoo><Signs><item><key><int>1</int></key><value><dictionary/></value></item></Signs></Zoo>"})
        EXPECT_ANY_THROW(fromXml<Zoo>(text)) << text;
    EXPECT_ANY_THROW(fromXml<Zoo>("<Zoo><Star xsi:type='Bird'><Young>" + deep + "</Young></Star></Zoo>"));
}

}
}
