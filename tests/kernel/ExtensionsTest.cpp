#include "engine/core/Describe.h"
#include "game/kernel/DateTimeManager.h"
#include "game/kernel/MapExtensions.h"
#include "game/kernel/StringExtensions.h"
#include "game/kernel/VectorExtensions.h"
#include "game/kernel/VelmoUtils.h"
#include "game/persistence/DateAndTime.h"
#include "tests/TestGame.h"
#include <cmath>

namespace {

using ::testing::IsSubsetOf;
using ::testing::SizeIs;
using ::testing::UnorderedElementsAre;
using S = StringExtensions;

TEST(Extensions, TextsAreConvertedToPascalCamelAndProperCase) {
    struct { std::string text, pascal, camel, proper, split; } cases[] = {
        {"", "", "", "", ""},
        {"a", "A", "a", "A", "a"},
        {" the  long night ", "TheLongNight", "theLongNight", " the  long night ", " the    long  night  "},
        {"theLongNight", "TheLongNight", "thelongnight", "The Long Night", "the Long Night"},
        {"aTVSeries", "ATVSeries", "atvseries", "A T V Series", "a TV Series"},
        {"caféNoël", "CaféNoël", "cafénoël", "Café Noël", "café Noël"},
    };
    for (auto& c : cases) {
        EXPECT_EQ(S::ToPascalCase(c.text), c.pascal);
        EXPECT_EQ(S::ToCamelCase(c.text), c.camel);
        EXPECT_EQ(S::ToProperCase(c.text), c.proper);
        EXPECT_EQ(S::SplitCamelCase(c.text), c.split);
    }
    EXPECT_TRUE(S::ToPascalCase({}).isNone());
    EXPECT_EQ(S::ReplaceCharacterEscapeSequences("one\\ntwo\\tthree"), "one\ntwo    three");
    EXPECT_TRUE(S::ContainsString("The Night", "night", true));
    EXPECT_FALSE(S::ContainsString("The Night", "night", false));
    EXPECT_FALSE(S::ContainsString({}, "", true));
}

ENUM(Weather, Sun, Rain)
TEST(Extensions, ToEnumReturnsTheFirstValueForUnknownNames) {
    EXPECT_EQ(ToEnum<Weather>("Rain"), Weather::Rain);
    EXPECT_EQ(ToEnum<Weather>("1"), Weather::Rain);
    for (auto text : {"rain", "", "1 or so"}) EXPECT_EQ(ToEnum<Weather>(text), Weather::Sun) << text;
}

TEST(Extensions, DateFunctionsChangeTheDayAtMidnight) {
    using D = DateTimeManager;
    TestGame game;
    setenv("TZ", "UTC", 1);
    tzset();
    auto midnight = std::chrono::sys_days(std::chrono::year(2024) / 2 / 29);
    auto set = [&](auto sinceMidnight) { game.host.clock.setDate(midnight + sinceMidnight); };
    set(std::chrono::hours(24) - std::chrono::seconds(30));
    EXPECT_EQ(D::GetDayOfWeek(), "Thursday");
    EXPECT_EQ(D::TimeUntilMidnight(), "00:00:30");
    EXPECT_EQ(D::GetTimeUntil(D::Midnight(2024, 3, 1)).count(), 30);
    EXPECT_TRUE(D::IsToday(D::Midnight(2024, 2, 29)));
    EXPECT_FALSE(D::IsToday(D::Midnight(2023, 3, 1))) << "also the 60th day of its year, but another year";
    auto now = D::GetCurrentTime(), later = now + std::chrono::seconds(1);
    EXPECT_FALSE(D::IsTimeBetween(now, later));
    EXPECT_FALSE(D::IsTimeBetween(D::Midnight(), now));
    EXPECT_TRUE(D::IsTimeBetween(D::Midnight(), later));
    set(std::chrono::hours(24));
    EXPECT_EQ(D::GetDayOfWeek(), "Friday");
    EXPECT_EQ(D::TimeUntilMidnight(), "24:00:00");
}

TEST(Extensions, RandomItemsComeFromTheListWithoutRepeats) {
    List<int> list{1, 2, 3};
    EXPECT_EQ(RandomItem(List<int>()), 0);
    EXPECT_THAT(list, ::testing::Contains(RandomItem(list)));
    EXPECT_THAT(RandomNItems(list, 9), UnorderedElementsAre(1, 2, 3));
    EXPECT_THAT(RandomNItems(list, 2), ::testing::AllOf(SizeIs(2), IsSubsetOf(list)));
    EXPECT_THAT(RandomNItems(list, -1), SizeIs(0));
    EXPECT_THAT(Randomise(Map<std::string, int>{{"a", 1}, {"b", 2}}), UnorderedElementsAre(1, 2));
}

TEST(Extensions, FreshItemReturnsEachLineOnceBeforeItRepeatsAny) {
    TestGame game;
    std::vector<std::string> lines{"Hooray!", "Well done!", "Whoosh!", "Nobody saw that coming."};
    std::string last;
    for (int round = 0; round < 20; ++round) {
        std::vector<std::string> met;
        for (std::size_t i = 0; i < lines.size(); ++i) {
            met.push_back(FreshItem(lines));
            EXPECT_NE(met.back(), last);
            last = met.back();
        }
        EXPECT_THAT(met, ::testing::UnorderedElementsAreArray(lines));
    }
    EXPECT_EQ(FreshItem(std::vector<std::string>{"Ding!", "Ding!"}), "Ding!");
    EXPECT_EQ(FreshItem(std::vector<std::string>()), "");
}

TEST(Extensions, UnixTimestampsAreConvertedToDatesAndBack) {
    using namespace std::chrono;
    struct { double seconds; Clock::Date date; } cases[] = {
        {0, {}}, {-1.5, Clock::Date(-1500ms)}, {1e9 + 0.25, sys_days(2001y / September / 9) + 1h + 46min + 40s + 250ms}};
    for (auto& c : cases) {
        EXPECT_EQ(DateTimeExtensions::UnixTimestampToDateTime(c.seconds), c.date);
        EXPECT_EQ(DateTimeExtensions::DateTimeToUnixTimestamp(c.date), c.seconds);
    }
    EXPECT_LT(DateTimeExtensions::UnixTimestampToDateTime(-1e300), DateTimeExtensions::UnixTimestampToDateTime(1e300))
        << "timestamps that are too large or too small for a date";
}

TEST(Extensions, VectorsAreClampedAndAveraged) {
    EXPECT_EQ(Clamp(Vector2{-1, 9}, {0, 0}, {5, 5}), (Vector2{0, 5}));
    Vector3 points[] = {{0, 0, 0}, {2, 4, 6}};
    EXPECT_EQ(GetAverage<Vector3>(points), (Vector3{1, 2, 3}));
    EXPECT_TRUE(std::isnan(GetAverage<Vector2>({}).x));
}

Routine countTo(int* count) {
    co_await nextFrame();
    ++*count;
}

TEST(Extensions, ClearChildObjectsDestroysAllChildrenAndVelmoUtilsRunsRoutines) {
    TestGame game;
    auto object = game.add("<object><VelmoUtils/><object/><object/></object>");
    EXPECT_EQ(&ClearChildObjects(*object), object.get());
    EXPECT_EQ(object->childCount(), 2u);
    int count = 0;
    VelmoUtils::Get()->StartRoutine(countTo(&count));
    game.frames(2);
    EXPECT_EQ(object->childCount(), 0u);
    EXPECT_EQ(count, 1);
}

}
