#include "engine/core/RecordXml.h"
#include "game/MissionsEngine/WritersToolScene.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include <gtest/gtest.h>

namespace {

TEST(WritersScenes, PropIdContainsTheStateUnlessItIsTheDefault) {
    struct { const char *unique, *generic, *state, *id;
    } rows[] = {{"Lamp", "", "Broken", "Lamp_Broken"}, {"Lamp", "", "Default", "Lamp"}, {"Lamp", "", "Default_Lit", "Lamp"},
        {"Lamp", "Light", "", "Lamp"}, {"", "Cup", "Full", "Cup_Full"}, {"", "", "Full", ""}};
    for (auto& row : rows) {
        WritersToolProp prop;
        prop.UniqueObjectID = row.unique, prop.GenericObjectID = row.generic, prop.ObjectState = row.state;
        EXPECT_EQ(prop.CalculatedObjectID(), row.id);
    }
}

TEST(WritersScenes, EmptyCharacterAndPropSlotsKeepTheirPositionsInTheFile) {
    WritersToolScene scene;
    auto& panel = scene.ScenePanels[0];
    panel.Characters = {"tovira", {}, "Villains"};
    panel.Props.emplace_back();
    panel.Props.push_back(own<WritersToolProp>());
    panel.SpeechBubbles.emplace_back().RowID = 4;
    auto text = toXml(scene);
    auto read = fromXml<WritersToolScene>(text);
    EXPECT_EQ(toXml(read), text);
    auto& same = read.ScenePanels[0];
    ASSERT_EQ(same.Characters.size(), 3u);
    EXPECT_TRUE(same.Characters[1].isNone());
    ASSERT_EQ(same.Props.size(), 2u);
    EXPECT_FALSE(same.Props[0]);
    EXPECT_EQ(same.GetSpeechBubbleAtPosition(0, 4)->BubbleType, QuenorSpeechBubbleType::CaptionThought);
    EXPECT_EQ(same.GetSpeechBubbleAtPosition(1, 4), nullptr);
}

}
