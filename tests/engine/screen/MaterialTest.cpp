#include "engine/screen/Image.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Material, EachImageHasItsOwnCopy) {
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
    int unburnt = 0, burnt = 0;
    for (float x = 100; x < 900; x += 20) for (float y = 200; y < 900; y += 20) {
        burnt += colourAt(p, {x, y}) == "#000000";
        unburnt += colourAt(p, {x + 1020, y}) == "#ffffff";
    }
    EXPECT_GT(burnt, 300);
    EXPECT_LT(burnt, 1100);
    EXPECT_EQ(unburnt, 40 * 35) << "the other image must keep its own values";
    EXPECT_EQ(colourAt(p, {960, 25}), "#ff0000");
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

TEST(Material, UnsetValuesAreZeroEvenIfAnotherMaterialHasSetThem) {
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

// Without a graphics chip, a change of the material only becomes visible if the material's hash changes, too.
TEST(Material, HashChangesWhenTheMaterialLooksDifferent) {
    TestScreen world;
    auto burning = Material::load("Effects/Burning");
    auto hash = burning->hash();
    EXPECT_NE(hash, 0u);
    EXPECT_EQ(burning->hash(), hash);
    burning->set("_Amount", 0.5f);
    EXPECT_NE(burning->hash(), hash);

    std::filesystem::path folder = testing::TempDir() + "blinking";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "Blinking.glsl") << "vec4 effect(vec4 colour, vec2 at) { return colour * fract(seconds); }";
    world.host.resourceFolders.push_back(folder);
    Material blinking;
    blinking.effect = "Blinking";
    EXPECT_EQ(blinking.hash(), 0u) << "the hash must be 0 for a material that changes all the time";
}

TEST(Material, CanBeLoadedFromADrawingAndIsNullIfNothingIsFound) {
    TestScreen world;
    auto shown = Material::load("UI/Button");
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->name, "Button");
    EXPECT_EQ(shown->drawing, Drawing::load("UI/Button"));
    EXPECT_FALSE(Material::load("UI/Nothing"));
    EXPECT_FALSE(Material::load("../UI/Button"));
    EXPECT_THAT(world.errors(), testing::IsEmpty());
}

TEST(Material, ImagesWithAMissingEffectAreDrawnWithoutIt) {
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
