#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "game/ui/PageTurnBook.h"
#include "game/ui/SeenLarge.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

TEST(PageTurnBook, IsLeafedThroughToItsLastPageAndBack) {
    TestGame game;
    auto object = game.add(R"(<template from="Prefabs/UI/Comics/Book"><object name="Pages">
      <object name="Cover" at="fill"/><object name="Panels" at="fill"/><object name="Info" at="fill"/></object></template>)");
    auto book = object->get<PageTurnBook>();
    Counter turns(book->OnFlip);
    auto isAt = [&](const char* path) { auto page = object->find(path); return page && page->isActive(); };
    EXPECT_TRUE(isAt("Spread/Right/Cover"));

    book->TurnForward();
    game.run(0.1);
    EXPECT_TRUE(isAt("Spread/Fold/Front/Cover") && isAt("Spread/Fold/Back/Panels") && isAt("Spread/Right/Info")) << "in the air";
    EXPECT_EQ(book->CurrentPaper(), 0);
    game.run(2);
    EXPECT_TRUE(isAt("Spread/Left/Panels") && isAt("Spread/Right/Info"));
    EXPECT_EQ(book->CurrentPaper(), 1);
    book->TurnForward();
    game.run(2);
    EXPECT_EQ(book->CurrentPaper(), 1) << "there is nothing behind it";

    book->TurnBack();
    game.run(2);
    EXPECT_TRUE(isAt("Spread/Right/Cover"));
    EXPECT_EQ(turns, 2);

    book->DragRightPageToPoint({300, -200});
    game.run(0.2);
    EXPECT_TRUE(isAt("Spread/Fold/Back/Panels"));
    book->ReleasePage();
    game.run(2);
    EXPECT_TRUE(isAt("Spread/Right/Cover")) << "it was only lifted";
    EXPECT_EQ(turns, 2);
}

TEST(PageTurnBook, ASwipeTurnsAPage) {
    TestGame game;
    auto book = game.add(R"(<object at="fill"><Canvas/><template from="Prefabs/UI/Comics/Book"><object name="Pages">
      <object name="Cover" at="fill"/><object name="Panels" at="fill"/><object name="Info" at="fill"/></object></template></object>)")
                    ->findBelow<PageTurnBook>();
    game.drag("1200,250", "600,300");
    game.run(1);
    EXPECT_EQ(book->CurrentPaper(), 1);
    game.drag("600,250", "1300,300");
    game.run(1);
    EXPECT_EQ(book->CurrentPaper(), 0);
}

TEST(SeenLarge, ATouchShowsAComicsPictureLargeAndTheNextOnePutsItBack) {
    TestGame game;
    auto page = game.add("<object at='fill'><Canvas/><template from='Prefabs/UI/Comics/PanelPage'><object name='Panel1'><Image "
                         "drawing='Things/Cake'/></object></template></object>");
    auto panel = page->find("PanelPage/Panel1");
    panel->get<SeenLarge>()->Clicked({});
    auto large = page->find("Large");
    ASSERT_TRUE(large);
    EXPECT_EQ(large->find("Frame/Picture")->get<Image>()->drawing, panel->get<Image>()->drawing);
    large->get<Button>()->Click();
    game.frames();
    EXPECT_FALSE(page->find("Large"));
}

}
