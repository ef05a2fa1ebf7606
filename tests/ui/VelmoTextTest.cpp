#include "engine/core/Describe.h"
#include "game/ui/VelmoText.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

struct Smaller : Component, IFontChoice {
    void ModifyFont(Label& label, int originalSize) override { label.size = float(originalSize) / 2; }
    DESCRIBED(Smaller);
};
DESCRIBE(Smaller)

TEST(VelmoText, KeepsItsFirstSizeAsTheMeasure) {
    TestWorld world;
    auto label = world.add("<object><VelmoText size='40'/></object>")->get<VelmoText>();
    label->SetText("plain");
    EXPECT_EQ(label->size, 40);
    world.add("<object><Smaller/></object>");
    label->SetText("small");
    label->SetText("still");
    EXPECT_EQ(label->size, 20);
    EXPECT_EQ(label->text, "still");
}

}
