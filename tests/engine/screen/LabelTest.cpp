#include "engine/screen/Label.h"
#include "engine/screen/Markup.h"
#include "engine/screen/TextLayout.h"
#include "tests/HeapUse.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Markup, ReadsTagsAndLeavesOtherTextUnchanged) {
    struct Case { const char *written, *read; std::size_t spans; } cases[] = {
        {"a <b>bold</b> word", "a bold word", 1},
        {"3 < 4 & 5 > 4", "3 < 4 & 5 > 4", 0},
        {"<nonsense>x</nonsense> </b>", "<nonsense>x</nonsense> </b>", 0},
        {"<color=#ff0000ff>red <size='50'>big</size></color>", "red big", 2},
        {"<color=#ff00>odd</color> <size=-3>", "<color=#ff00>odd</color> <size=-3>", 0},
        {"<b>open to the end", "open to the end", 1},
        {"<b", "<b", 0},
    };
    for (auto& c : cases) {
        auto marked = MarkedText::read(c.written, 40);
        EXPECT_EQ(marked.text, c.read);
        EXPECT_EQ(marked.spans.size(), c.spans) << c.written;
    }
    auto marked = MarkedText::read("é<size=50%><color=\"#00ff0080\">x</color></size>", 40);
    auto style = marked.styleAt(2);
    EXPECT_EQ(style.size, 20);
    EXPECT_EQ(style.colour->g, 1);
    EXPECT_FALSE(marked.styleAt(0).colour);
}

struct LabelTest : testing::Test {
    TestWorld world;
    Ref<Label> label = world.add(R"(<object size="600 200"><Label text="The quick brown fox jumps over the lazy dog"/></object>)")->get<Label>();
    static TextSettings settings(const char* text) { return {.text = text, .size = 40, .font = "Andika", .room = {600, 200}}; }
};

TEST_F(LabelTest, NaturalSizeIsTheSpaceThatTheTextNeeds) {
    auto line = label->naturalSize(0), wrapped = label->naturalSize(400);
    EXPECT_EQ(line.y, 52);
    EXPECT_GT(line.x, 700);
    EXPECT_LE(wrapped.x, 400);
    EXPECT_EQ(wrapped.y, 104 + 52);
    label->text = "";
    EXPECT_EQ(label->naturalSize(0), Vector2{});
}

TEST_F(LabelTest, CharacterCountAndPlainTextExcludeTags) {
    label->hasMarkup = true;
    label->text = "<b>Größe</b> 5";
    EXPECT_EQ(label->characterCount(), 7);
    EXPECT_EQ(label->plainText(), "Größe 5");
}

TEST(TextLayout, ShrinksToFitAndCentresCapitals) {
    TextSettings s{
        .text = "Words that are far too many for so little room", .size = 60, .font = "Andika", .smallestSize = 10, .room = {300, 100}};
    TextLayout small(s);
    EXPECT_LE(small.size.x, 301);
    EXPECT_LE(small.size.y, 101);
    EXPECT_GT(small.letters[0].size, 15);
    EXPECT_EQ(small.letters.back().character, 45);

    TextLayout one({.text = "H", .size = 100, .font = "Andika", .room = {300, 200}});
    EXPECT_NEAR(one.letters[0].at.y, 100 - 35, 0.5);
}

TEST(TextLayout, LinesEndAfterSpacesButNotAfterHyphens) {
    auto lettersOnFirstLine = [](const char* text) {
        TextLayout layout({.text = text, .size = 40, .font = "Andika", .room = {200, 200}});
        return std::ranges::count_if(layout.letters, [&](auto& letter) { return letter.at.y == layout.letters[0].at.y; });
    };
    EXPECT_EQ(lettersOnFirstLine("the ice-cream van"), 3);
    EXPECT_EQ(lettersOnFirstLine("the sun - and rain"), 9);
}

TEST(TextLayout, FontsOfUnusedSizesAreFreed) {
    auto heapAfter = [size = 20.f](int sizes) mutable {        // returns the memory in use, in MB
        for (; sizes > 0; --sizes) TextLayout({.text = "Hello", .size = size += 0.05f, .font = "Andika", .room = {600, 200}});
        return heapUse();
    };
    double first = heapAfter(400);             // measured after 400 sizes, because some fonts stay cached for a while
    EXPECT_LT(heapAfter(2000) - first, 4) << "MB: unfreed fonts would need 18 or more";
}

TEST(LabelPicture, ShownCharactersLimitsTheVisibleLetters) {
    TestScreen world;
    auto label = world.add(R"(<object><Canvas/><Label text="lll" size="900" colour="#ffffff"/></object>)")->get<Label>();
    auto lit = [&] {
        auto p = world.picture("typewriter");
        int columns = 0;
        for (float x = 0; x < 1920; x += 2) columns += colourAt(p, {x, 540}) == "#ffffff";
        return columns;
    };
    int all = lit();
    EXPECT_GT(all, 0);
    label->shownCharacters = 1;
    EXPECT_NEAR(lit(), all / 3, 3);
    label->shownCharacters = 0;
    EXPECT_EQ(lit(), 0);
}

}
}
