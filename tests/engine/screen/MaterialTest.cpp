#include "engine/screen/Image.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Material, ChangesHowItsOwnImageIsDrawn) {
    TestScreen world;
    auto sheet = world.add(R"(<object><Canvas/>
      <object name="A" at="left" size="900 900"><Image drawing="UI/Card" material="Effects/Burning"/></object>
      <object name="B" at="right" size="900 900"><Image drawing="UI/Card" material="Effects/Burning"/></object>
      <object name="Plain" at="bottom" size="50 50"><Image colour="#ff0000"/></object></object>)");
    auto* burning = sheet->find("A")->get<Image>()->material.get();
    EXPECT_EQ(burning->name, "Burning");
    EXPECT_EQ(burning->colour("_EdgeColor"), Colour::of("sun"));
    EXPECT_EQ(burning->number("_Other"), 0);
    burning->set("_Amount", 0.5f);
    auto p = world.picture("material");
    int whole = 0, gone = 0;
    for (float x = 100; x < 900; x += 20) for (float y = 200; y < 900; y += 20) {
        gone += colourAt(p, {x, y}) == "#000000";
        whole += colourAt(p, {x + 1020, y}) == "#ffffff";
    }
    EXPECT_GT(gone, 300);
    EXPECT_LT(gone, 1100);
    EXPECT_EQ(whole, 40 * 35) << "the other one has values of its own";
    EXPECT_EQ(colourAt(p, {960, 25}), "#ff0000");
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

TEST(Material, ReadsAsNothingWhatOnlyAnotherOneWithItsEffectWasGiven) {
    TestScreen world;
    auto sheet = world.add(R"(<object><Canvas/>
      <object name="A" at="left" size="900 900"><Image material="Effects/Burning"/></object>
      <object name="B" at="right" size="900 900"><Image/></object></object>)");
    sheet->find("A")->get<Image>()->material->set("_Amount", 1.f);
    auto other = sheet->find("B")->get<Image>();
    other->material = own<Material>();
    other->material->effect = "Effects/Dissolve";
    EXPECT_EQ(colourAt(world.picture("material"), {1500, 500}), "#ffffff");
}

// What looks the same isn't drawn again where the processor draws.
TEST(Material, TellsWhenItWouldLookDifferent) {
    TestScreen world;
    auto burning = Material::load("Effects/Burning");
    auto look = burning->look();
    EXPECT_NE(look, 0u);
    EXPECT_EQ(burning->look(), look);
    burning->set("_Amount", 0.5f);
    EXPECT_NE(burning->look(), look);

    std::filesystem::path folder = testing::TempDir() + "blinking";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "Blinking.glsl") << "vec4 effect(vec4 colour, vec2 at) { return colour * fract(seconds); }";
    world.host.resourceFolders.push_back(folder);
    Material blinking;
    blinking.effect = "Blinking";
    EXPECT_EQ(blinking.look(), 0u) << "always";
}

TEST(Material, IsAlsoAnyDrawingAndNoneForAnythingElse) {
    TestScreen world;
    auto shown = Material::load("UI/Button");
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->name, "Button");
    EXPECT_EQ(shown->drawing, Drawing::load("UI/Button"));
    EXPECT_FALSE(Material::load("UI/Nothing"));
    EXPECT_FALSE(Material::load("../UI/Button"));
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

TEST(Material, WithAFaultyEffectIsDrawnPlainly) {
    TestScreen world;
    auto image = world.add(R"(<object><Canvas/><Image colour="#00ff00"/></object>)")->get<Image>();
    image->material = own<Material>();
    image->material->effect = "Effects/Missing";
    EXPECT_EQ(colourAt(world.picture("faulty"), {500, 500}), "#00ff00");
    world.picture("faulty");
    EXPECT_THAT(world.errors(), testing::ElementsAre(testing::HasSubstr("Effects/Missing")));
}

}
}
