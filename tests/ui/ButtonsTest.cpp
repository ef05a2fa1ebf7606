#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"
#include "engine/screen/Image.h"
#include "engine/screen/ScrollList.h"
#include "game/ui/DelayedOnClickUIButton.h"
#include "game/ui/PageTurnBook.h"
#include "game/ui/ScrollViewButton.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

struct Buttons : ::testing::Test {
    TestGame game;
    void SetUp() override {
        game.write("Press.xml", R"(<AnimatorController><states><state name="Rest" length="0.1"/><state name="Press" length="1"/></states>
          <transitions><transition from="Rest" to="Press" on="Trigger_PlayAnimation"/></transitions></AnimatorController>)");
    }
    Ref<DelayedOnClickUIButton> delayed(bool isLinked) {
        return game.add("<object><Animator controller='Press'/><DelayedOnClickUIButton AnimatiorReferance='.' IsLinked='" +
            std::string(isLinked ? "true" : "false") + "'/></object>")->get<DelayedOnClickUIButton>();
    }
};

TEST_F(Buttons, DelayedButtonActsAfterItsAnimationAndBlocksLinkedButtons) {
    auto first = delayed(true), second = delayed(true);
    Counter acted(first->DelayedOnClickEvents_), ignored(second->DelayedOnClickEvents_);
    game.run(0.5);
    first->OnClickEventCallBack();
    second->OnClickEventCallBack();
    game.run(0.9);
    EXPECT_EQ(acted, 0);
    game.run(0.3);
    EXPECT_EQ(acted, 1);
    EXPECT_EQ(ignored, 0);
}

TEST_F(Buttons, DisablingABusyButtonUnblocksLinkedButtons) {
    auto first = delayed(true), second = delayed(true);
    Counter acted(second->DelayedOnClickEvents_);
    first->OnClickEventCallBack();
    first->object().setActive(false);
    second->OnClickEventCallBack();
    game.run(2);
    EXPECT_EQ(acted, 1);
}

TEST_F(Buttons, ArrowsScrollAListInStepsAndStopAtItsEnds) {
    auto list = game.add(R"(<object name="List" size="100 100"><ScrollList content="Content" isHorizontal="true"/>
      <object name="Content" size="300 100"/>
      <object name="Arrows"><ScrollViewButton ScrollRect="List" ScrollDistance="0.4" TimeToScroll="0.5"/></object></object>)");
    auto arrows = list->find("Arrows")->get<ScrollViewButton>();
    auto position = [&] { return list->get<ScrollList>()->position().x; };
    list->get<ScrollList>()->setPosition({0, 0});
    arrows->ScrollNegative();
    game.run(0.6);
    EXPECT_NEAR(position(), 0, 0.01);
    arrows->ScrollPositive();
    game.run(0.25);
    EXPECT_NEAR(position(), 0.2, 0.03);
    arrows->ScrollPositive();
    game.run(0.6);
    EXPECT_NEAR(position(), 0.8, 0.01);
    arrows->ScrollPositive();
    game.run(0.6);
    EXPECT_NEAR(position(), 1, 0.01);

    // A finger drags the list back. When the arrow is touched next, the list must scroll on from its new position.
    auto scroll = list->get<ScrollList>();
    scroll->DragStarted({});
    game.step(0.02f);
    scroll->setPosition({0.2f, 0});
    scroll->DragEnded({});
    game.run(1);
    arrows->ScrollPositive();
    game.run(0.6);
    EXPECT_NEAR(position(), 0.6, 0.02);

    // The same without a finger, for example with a mouse wheel.
    scroll->setPosition({0.1f, 0});
    arrows->ScrollPositive();
    game.run(0.6);
    EXPECT_NEAR(position(), 0.5, 0.02);

    // In a long list, nothing is skipped.
    scroll->content->transform.setSize({2100, 100});
    scroll->setPosition({0, 0});
    arrows->ScrollPositive();
    game.run(0.6);
    EXPECT_NEAR(position() * 2000, 85, 10);
}

TEST_F(Buttons, PageArrowIsFadedAtTheFirstAndLastPage) {
    auto viewer = game.add(R"(<object><object name="Left"><Image/><ButtonFader IsLeftButton="true"/></object>
      <object name="Right"><Image/><ButtonFader/></object><template from="Prefabs/UI/Comics/Book"><object name="Pages">
      <object name="Cover"/><object name="A"/><object name="B"/><object name="C"/><object name="Info"/></object></template></object>)");
    auto alpha = [&](const char* arrow) { return viewer->find(arrow)->get<Image>()->colour.a; };
    game.run(0.1);
    EXPECT_EQ(alpha("Left"), 0.25f);
    EXPECT_EQ(alpha("Right"), 1);
    viewer->findBelow<PageTurnBook>()->TurnForward();
    game.run(2);
    EXPECT_EQ(alpha("Left"), 1);
    EXPECT_EQ(alpha("Right"), 1);
    viewer->findBelow<PageTurnBook>()->TurnForward();
    game.run(2);
    EXPECT_EQ(alpha("Right"), 0.25f);
}

}
