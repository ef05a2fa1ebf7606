#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "game/ui/BackKey.h"
#include "tests/TestGame.h"

namespace {

TEST(BackKey, EscapeClosesThePopupBeforeItPressesTheBackButton) {
    TestGame game;
    auto screen = game.add(R"(<object name="Page"><Canvas/>
        <template from="Prefabs/Controls/RoundButton" name="Back" at="top-left"><BackKey/></template>
        <object name="Popup" at="fill"><Image/><template from="Prefabs/Controls/CloseButton" at="top-right"/></object></object>)");
    Counter back(screen->find("Back")->get<Button>()->OnClick), closed(screen->find("Popup/Close")->get<Button>()->OnClick);
    game.press("Escape");
    game.run(0.1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(back, 0);
    screen->find("Popup")->setActive(false);
    game.press("Escape");
    game.run(0.1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(back, 1);
}

TEST(BackKey, EscapePressesOnlyOneOfTwoButtons) {
    TestGame game;
    auto page = game.add(R"(<object name="Page"><Canvas/><template from="Prefabs/Controls/CloseButton" at="top-right"/>
        <template from="Prefabs/Controls/RoundButton" name="Back" at="top-left"><BackKey/></template></object>)");
    Counter closed(page->find("Close")->get<Button>()->OnClick), back(page->find("Back")->get<Button>()->OnClick);
    game.press("Escape");
    game.run(0.1);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(back, 0);
}

TEST(BackKey, EscapeAlsoWorksInTheNextGameOfTheSameProcess) {
    for (int i = 0; i < 2; ++i) {
        TestGame game;
        auto page = game.add(R"(<object><Canvas/><template from="Prefabs/Controls/CloseButton" at="top-right"/></object>)");
        Counter closed(page->find("Close")->get<Button>()->OnClick);
        game.press("Escape");
        game.run(0.1);
        EXPECT_EQ(closed, 1);
    }
}

struct BackKeyListener : Component {
    void LateStep(float) override { heard += BackKey::TakeUnhandled(); }
    int heard = 0;
    DESCRIBED(BackKeyListener);
};
DESCRIBE(BackKeyListener)

TEST(BackKey, OnlyOneListenerReactsIfNoButtonDoes) {
    TestGame game;
    auto page = game.add("<object><Canvas/></object>");
    auto first = page->add<BackKeyListener>(), second = page->add<BackKeyListener>();
    game.run(1);
    game.press("Escape");
    game.run(0.1);
    EXPECT_EQ(first->heard + second->heard, 1);
}

}
