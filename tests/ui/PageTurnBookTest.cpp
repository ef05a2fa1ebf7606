#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/ui/PageTurnBook.h"
#include "game/ui/TapToEnlarge.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

TEST(PageTurnBook, TurnsForwardToTheLastPageAndBack) {
    TestGame game;
    auto object = game.add(R"(<template from="Prefabs/UI/Comics/Book"><object name="Pages">
      <object name="Cover" at="fill"/><object name="Panels" at="fill"/><object name="Info" at="fill"/></object></template>)");
    auto book = object->get<PageTurnBook>();
    Counter turns(book->OnFlip);
    auto isAt = [&](const char* path) { auto page = object->find(path); return page && page->isActive(); };
    EXPECT_TRUE(isAt("Spread/Right/Cover"));

    book->TurnForward();
    game.run(0.1);
    EXPECT_TRUE(isAt("Spread/Fold/Front/Cover") && isAt("Spread/Fold/Back/Panels") && isAt("Spread/Right/Info")) << "while the page turns";
    EXPECT_EQ(book->CurrentPaper(), 0);
    game.run(2);
    EXPECT_TRUE(isAt("Spread/Left/Panels") && isAt("Spread/Right/Info"));
    EXPECT_EQ(book->CurrentPaper(), 1);
    book->TurnForward();
    game.run(2);
    EXPECT_EQ(book->CurrentPaper(), 1) << "the last page can't be turned";

    book->TurnBack();
    game.run(2);
    EXPECT_TRUE(isAt("Spread/Right/Cover"));
    EXPECT_EQ(turns, 2);

    book->DragRightPageToPoint({300, -200});
    game.run(0.2);
    EXPECT_TRUE(isAt("Spread/Fold/Back/Panels"));
    book->ReleasePage();
    game.run(2);
    EXPECT_TRUE(isAt("Spread/Right/Cover")) << "a page that was lifted only a little falls back";
    EXPECT_EQ(turns, 2);
}

struct OpenBook : ::testing::Test {
    TestGame game;
    Ref<PageTurnBook> book =
        game.add(R"(<object at="fill"><Canvas/><template from="Prefabs/UI/Comics/Book"><object name="Pages"><object name="Cover" at="fill"/>
          <object name="A" at="fill"/><object name="B" at="fill"/><object name="C" at="fill"/><object name="D" at="fill"/>
          <object name="Info" at="fill"/></object></template></object>)")
            ->findBelow<PageTurnBook>();

    void finger(InputEvent::Kind kind, int number, Vector2 at) { input().take({.kind = kind, .pointer = number, .position = at}); }
    void pull(int number, Vector2 from, Vector2 to, double seconds) {
        finger(InputEvent::Press, number, from);
        constexpr int steps = 6;
        for (int i = 1; i <= steps; ++i) {
            game.run(seconds / steps);
            finger(InputEvent::Move, number, from + (to - from) * (float(i) / steps));
        }
        game.run(0.02);
    }
    int paperAfter(Vector2 from, Vector2 to, double seconds) {
        pull(1, from, to, seconds);
        finger(InputEvent::Release, 1, to);
        game.run(1.5);
        return book->CurrentPaper();
    }
};

TEST_F(OpenBook, SwipeTurnsThePageAndSlowDragTurnsItOnlyPastTheMiddle) {
    book->TurnForward();
    game.run(1.5);
    constexpr double quick = 0.15, slow = 1.5;
    struct { const char* what; float from, to; double seconds; int paper; } pulls[] = {
        {"long swipe forward", 1400, 500, quick, 2}, {"long swipe back", 500, 1400, quick, 1},
        {"short swipe forward", 1300, 1180, quick, 2}, {"short swipe back", 700, 820, quick, 1},
        {"forward, from the left page", 900, 600, quick, 2}, {"back, from the right page", 1000, 1300, quick, 1},
        {"forward, across the middle", 990, 890, quick, 2}, {"back, across the middle", 930, 1030, quick, 1},
        {"slow drag within the right page", 1400, 1100, slow, 1},
        {"slow drag to the left page", 1400, 700, slow, 2}, {"slow drag back", 500, 1200, slow, 1}};
    for (auto& [what, from, to, seconds, paper] : pulls) EXPECT_EQ(paperAfter({from, 300}, {to, 330}, seconds), paper) << what;
    EXPECT_EQ(paperAfter({1300, 200}, {1290, 500}, quick), 1) << "a vertical swipe must not turn the page";
    for (int i = 0; i < 2; ++i) {
        pull(1, {900, 300}, {600, 330}, quick);
        finger(InputEvent::Release, 1, {600, 330});
    }
    game.run(1.5);
    EXPECT_EQ(book->CurrentPaper(), 3) << "the second swipe came while the first page was still turning";
}

TEST_F(OpenBook, HeldPageIgnoresOtherFingersAndTurnCommands) {
    pull(1, {1400, 300}, {1100, 300}, 0.5);
    pull(2, {600, 300}, {800, 300}, 0.2);
    finger(InputEvent::Release, 2, {800, 300});
    finger(InputEvent::Press, 3, {700, 600});
    finger(InputEvent::Release, 3, {700, 600});
    book->TurnForward();
    book->DragRightPageToPoint({500, -300});
    book->ReleasePage();
    game.run(1);
    EXPECT_TRUE(book->object().find("Spread/Fold")->isActive());
    finger(InputEvent::Move, 1, {600, 300});
    game.run(1);
    finger(InputEvent::Release, 1, {600, 300});
    game.run(1);
    EXPECT_EQ(book->CurrentPaper(), 1);

    pull(1, {1400, 300}, {1100, 300}, 0.5);
    book->object().setActive(false);           // the comic viewer also hides the book while it plays the comic
    finger(InputEvent::Release, 1, {1100, 300});
    game.run(0.1);
    book->object().setActive(true);
    game.run(1);
    EXPECT_FALSE(book->object().find("Spread/Fold")->isActive()) << "the finger was released while the book was inactive";
    EXPECT_EQ(paperAfter({1400, 300}, {1100, 300}, 0.1), 2);
}

TEST(TapToEnlarge, TouchEnlargesAComicPictureAndTheNextTouchClosesIt) {
    TestGame game;
    auto page = game.add("<object at='fill'><Canvas/><template from='Prefabs/UI/Comics/PanelPage'><object name='Panel1'><Image "
                         "drawing='Things/Cake'/></object></template></object>");
    auto panel = page->find("PanelPage/Panel1");
    auto at = screen().toScreen(*panel, panel->transform.worldPosition()).value();
    auto touchTwice = [&] {                    // children often tap twice; the second tap must be ignored
        game.tap(at);
        game.tap(at);
        game.run(1);
        return game.scenes.find("Large");
    };
    auto large = touchTwice();
    ASSERT_TRUE(large);
    EXPECT_EQ(large->find("Frame/Picture")->get<Image>()->drawing, panel->get<Image>()->drawing);
    EXPECT_FALSE(touchTwice());
}

TEST(TapToEnlarge, BackButtonOfThePageOnlyClosesTheEnlargedPicture) {
    TestGame game;
    game.add("<object at='fill'><Canvas/><template from='Prefabs/UI/Comics/PanelPage' name='Page'><object name='Panel1'><Image "
             "drawing='Things/Cake'/></object></template></object>");
    auto front = game.add("<object at='fill'><Canvas order='10'/><object name='Back' at='top-left' size='120 120'>"
                          "<Image/><Button/><BackKey/></object></object>");
    Counter leaves(front->find("Back")->get<Button>()->OnClick);
    auto close = {std::function([&] { game.press("Escape"); }), std::function([&] { game.tap("60,1020"); })};
    for (auto& each : close) {
        game.tap("Panel1");
        game.run(1);
        ASSERT_TRUE(game.scenes.find("Large"));
        each();
        game.run(1);
        EXPECT_FALSE(game.scenes.find("Large"));
        EXPECT_EQ(leaves, 0);
    }
}

}
