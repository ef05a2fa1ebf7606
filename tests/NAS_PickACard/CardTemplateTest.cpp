#include "engine/resources/Resources.h"
#include "engine/screen/Button.h"
#include "tests/engine/screen/TestScreen.h"

using namespace engine;

namespace {

// A chosen card is raised, but only its child `MovingPart` moves. The root object stays in the row.
TEST(CardTemplate, RaisedCardCanBeTappedAtItsTopEdge) {
    TestScreen world;
    useResources(world);
    auto card =
        world.add("<object><Canvas/><template from='Prefabs/UI/PickACard/CardDecks/Action/action_throw'/></object>")->findBelow<Button>();
    int taps = 0;
    card->OnClick.add(card.get(), [&] { ++taps; });
    auto raised = card->object().find("MovingPart");
    raised->transform.setPosition({110, 50, 0});
    world.frames();
    auto area = raised->transform.rectangle();
    auto top = screen().toScreen(*raised, raised->transform.toWorld(Vector3(area.centre().x, area.max().y - 12, 0)));
    ASSERT_TRUE(top);
    input().take({.kind = InputEvent::Press, .position = *top});
    input().take({.kind = InputEvent::Release, .position = *top});
    world.frames(3);
    EXPECT_EQ(taps, 1);
}

}
