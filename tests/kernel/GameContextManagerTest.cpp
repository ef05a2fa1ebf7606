#include "engine/core/Describe.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "tests/engine/core/TestWorld.h"
#include <gtest/gtest.h>

namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

// A mode that takes one frame to enter and one frame to leave.
struct Mode : Component, IGameContext {
    EnumName id;
    bool failsToEnter = false, failsToLeave = false;
    int updates = 0;

    Routine OnEnterContextIEnu() override {
        callLog.push_back("enter " + id.str());
        co_await nextFrame();
        if (failsToEnter) throw std::runtime_error("locked");
        callLog.push_back("entered " + id.str());
    }
    void OnUpdateContext() override { ++updates; }
    Routine OnExitContextIEnu(EnumName next) override {
        callLog.push_back("leave " + id.str() + " for " + next.str());
        co_await nextFrame();
        if (failsToLeave) throw std::runtime_error("stuck");
    }
    EnumName GetContextId() const override { return id; }
    DESCRIBED(Mode);
};
DESCRIBE(Mode, MEMBER(id), MEMBER(failsToEnter), MEMBER(failsToLeave))

struct Reports : Component, IAnalytics {
    void SetScreenName(std::string_view name, std::string_view c) override {
        callLog.push_back("screen " + std::string(name) + " " + std::string(c));
    }
    void LogAnalyticsEvent(std::string_view) override {}
    void LogAnalyticsEvent(std::string_view, std::vector<AnalyticsParameter>) override {}
    DESCRIBED(Reports);
};
DESCRIBE(Reports)

struct GameContexts : ::testing::Test {
    TestWorld world;
    Ref<GameContextManager> manager;
    void SetUp() override {
        callLog.clear();
        world.load("Managers", R"(<scene><object name="Game">
          <GameContextManager StartingContext="Start"/>
          <object name="Start"><Mode id="InitialLoading"/></object>
          <Mode id="FrontEnd"/> <Mode id="Explore"/> <Mode id="ComicViewer"/>
          <Mode id="WordGame" failsToEnter="true"/> <Mode id="CharacterMod" failsToLeave="true"/>
          <object active="false"><Mode id="VelmoNews"/></object>
          <Reports/>
        </object></scene>)");
        manager = GameContextManager::Get();
    }
    void change(EnumName to) {
        manager->ChangeContext(to);
        world.frames(4);
    }
};

TEST_F(GameContexts, TheFirstModeIsEnteredWhileTheManagerIsCreated) {
    EXPECT_THAT(takeCallLog(), ElementsAre("enter InitialLoading"));
    EXPECT_EQ(manager->CurrentContextId(), GameContextId::InitialLoading);
    EXPECT_FALSE(manager->IsMiddleOfContextChange());
    EXPECT_EQ(manager->PreviousContexts().Count(), 0u);
}

TEST_F(GameContexts, ChangeExitsTheOldModeThenEntersTheNewOne) {
    world.frames(2);
    takeCallLog();
    manager->ChangeContext(GameContextId::FrontEnd);
    manager->ChangeContext(GameContextId::Explore);
    EXPECT_THAT(world.log.back(), HasSubstr("Change context request is dropped due to we already in middle of changing contexts."));
    world.step(0);
    EXPECT_THAT(takeCallLog(), ElementsAre("leave InitialLoading for FrontEnd", "enter FrontEnd"));
    EXPECT_TRUE(manager->IsMiddleOfContextChange());
    auto frontEnd = manager->GetGameContext(GameContextId::FrontEnd).as<Mode>();
    EXPECT_EQ(frontEnd->updates, 0);
    world.step(0);
    EXPECT_EQ(frontEnd->updates, 1);
    EXPECT_THAT(takeCallLog(), ElementsAre("entered FrontEnd"));
    EXPECT_FALSE(manager->IsMiddleOfContextChange());
}

TEST_F(GameContexts, PreviousTwoModesAreRememberedEvenIfAModeIsEnteredAgain) {
    change(GameContextId::FrontEnd);
    change(GameContextId::Explore);
    change(GameContextId::ComicViewer);
    auto& left = manager->PreviousContexts();
    EXPECT_EQ(left.Count(), 2u);
    EXPECT_EQ(left.Peek()->GetContextId(), GameContextId::Explore);
    EXPECT_EQ(left.GetElementAt(1)->GetContextId(), GameContextId::FrontEnd);
    takeCallLog();
    change(GameContextId::ComicViewer);
    EXPECT_THAT(takeCallLog(), ElementsAre("leave ComicViewer for ComicViewer", "enter ComicViewer", "entered ComicViewer"));
    EXPECT_TRUE(left.IsTop(manager->CurrentContext()));
}

TEST_F(GameContexts, AnalyticsGetTheScreenNameBeforeExploreIsEntered) {
    world.frames(2);
    takeCallLog();
    change(GameContextId::Explore);
    EXPECT_THAT(takeCallLog(),
        ElementsAre("leave InitialLoading for Explore", "screen Traversal Traversal", "enter Explore", "entered Explore"));
}

TEST_F(GameContexts, ChangeToAnUnknownModeKeepsTheCurrentMode) {
    world.frames(2);
    takeCallLog();
    change(GameContextId::Theater);
    change(GameContextId::VelmoNews);                      // this mode exists, but its object is inactive
    EXPECT_THAT(takeCallLog(), IsEmpty());
    EXPECT_THAT(world.errors(), ElementsAre(HasSubstr("no game mode Theater"), HasSubstr("no game mode VelmoNews")));
    EXPECT_EQ(manager->CurrentContextId(), GameContextId::InitialLoading);
}

TEST_F(GameContexts, FrontEndIsEnteredWhenAModeFailsToStart) {
    change(GameContextId::WordGame);
    world.frames(2);
    EXPECT_EQ(manager->CurrentContextId(), GameContextId::FrontEnd);
    EXPECT_THAT(world.errors(), ElementsAre("entering the game mode WordGame: locked"));
    change(GameContextId::CharacterMod);
    change(GameContextId::Explore);
    EXPECT_EQ(manager->CurrentContextId(), GameContextId::Explore);
    EXPECT_FALSE(manager->IsMiddleOfContextChange());
}

TEST(GameContextManager, DuplicateModeIdsAreReportedAndNoModeIsEntered) {
    TestWorld world;
    world.load("Managers", R"(<scene><object name="Game"><GameContextManager StartingContext="Game"/>
      <Mode id="FrontEnd"/><Mode id="FrontEnd"/></object></scene>)");
    world.frames(2);
    EXPECT_THAT(world.errors(), ElementsAre(HasSubstr("there are two game modes FrontEnd")));
    EXPECT_FALSE(GameContextManager::Get()->CurrentContext());
}

}
