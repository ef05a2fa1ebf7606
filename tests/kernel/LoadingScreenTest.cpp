#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "game/kernel/LoadingScreen.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

using ::testing::ElementsAre;

struct TestPage : Component, ILoadingSubScreen {
    static inline int timesEnabled = 0;
    bool isShown = false;
    void Enabled() override { ++timesEnabled; }
    void Show() override { isShown = true; }
    void Hide() override {}
    DESCRIBED(TestPage);
};
DESCRIBE(TestPage)

struct Counted : Graphic {
    mutable int drawn = 0;
    void draw(Painter&) const override { ++drawn; }
    DESCRIBED(Counted);
};
DESCRIBE(Counted, BASE(Graphic))

struct Cover : ::testing::Test {
    TestGame game{"04_LoadingScreen"};
    Ref<LoadingScreen> cover = LoadingScreen::Get();
    Counter done{cover->OnLoadComplete};
    Ref<Object> root = game.scenes.find("Cover");

    void SetUp() override {
        for (auto name : {"DEFAULT", "INITIAL_LOADING", "Hero_tovira"})
            game.write("Prefabs/LoadingSubScreens/LoadingSubScreen_" + std::string(name) + ".xml",
                "<object name='" + std::string(name) + "'><TestPage/></object>");
        EXPECT_FALSE(root->isActive());
    }
};

TEST_F(Cover, LoadingScreenStaysForThreeSecondsAndRaisesOnLoadCompleteOnce) {
    cover->Show(LOADING_SCREEN_TYPE::DEFAULT);
    game.run(1);
    cover->Hide();
    game.run(1.9);
    EXPECT_TRUE(cover->IsLoading());
    game.run(0.2);
    EXPECT_FALSE(cover->IsLoading());
    EXPECT_FALSE(root->isActive());
    EXPECT_EQ(done, 1);
    cover->Hide();
    EXPECT_EQ(done, 1);
}

// The back button is often in the same place before and after a loading page.
TEST_F(Cover, ButtonBehindTheLoadingScreenWorksAtOnceUnlessThePlayerHasJustTouchedThePage) {
    Counter clicks(game.add("<object at='fill'><Canvas/><object name='B' size='200 200'><Image/><Button/></object></object>")
        ->findBelow<Button>()->OnClick);
    for (bool isRestless : {false, true}) {
        game.tap("960,540");
        cover->Show(LOADING_SCREEN_TYPE::DEFAULT);
        cover->Hide();
        game.run(2.8);
        if (isRestless) game.tap("960,540");
        while (cover->IsLoading()) game.frames(1);
        int covered = clicks;
        game.tap("960,540");
        EXPECT_EQ(clicks, covered + !isRestless);
        game.run(1);
    }
}

// When the scene is drawn once behind the loading page, its pictures are loaded. Without this, the first frame after the page would take
// too long.
TEST_F(Cover, SceneIsDrawnOnceBeforeTheLoadingScreenDisappears) {
    auto behind = game.add("<object><Canvas/><Counted/></object>")->get<Counted>();
    auto frames = [&](int count) { while (count-- > 0) { game.frames(1); game.picture("cover"); } return behind->drawn; };
    cover->Show(LOADING_SCREEN_TYPE::DEFAULT);
    EXPECT_EQ(frames(5), 0);
    cover->Hide();
    int drawn = frames(5);
    EXPECT_GT(drawn, 0);
    EXPECT_EQ(frames(5), drawn);
    EXPECT_TRUE(cover->IsLoading());
}

TEST_F(Cover, LoadingScreenDisappearsAtOnceAfterALongLoad) {
    cover->Show(LOADING_SCREEN_TYPE::DEFAULT);
    game.step(0.1f, 4);
    cover->Hide();
    EXPECT_FALSE(cover->IsLoading());
}

TEST_F(Cover, NewLoadingPageReplacesTheOldOneAndRestartsTheMinimumTime) {
    auto first = cover->Show(LOADING_SCREEN_TYPE::INITIAL_LOADING);
    game.run(1);
    cover->Hide();
    game.run(1);
    auto second = cover->ShowHeroSpecificScreen("tovira");
    EXPECT_TRUE(second->get<TestPage>()->isShown);
    game.run(2.9);
    EXPECT_FALSE(first);
    EXPECT_TRUE(cover->IsLoading());
    game.run(0.2);
    EXPECT_FALSE(cover->IsLoading());
}

// Each page takes a tip when it is enabled, and that tip isn't shown again for a long time. So a page must be enabled only once.
TEST_F(Cover, SecondShowKeepsTheVisiblePageWithoutEnablingItAgain) {
    TestPage::timesEnabled = 0;
    for (int pages = 1; pages < 4; ++pages) {
        auto page = cover->Show(LOADING_SCREEN_TYPE::DEFAULT);
        game.run(0.5);
        EXPECT_EQ(cover->Show(LOADING_SCREEN_TYPE::DEFAULT), page) << "the next mode keeps the page, because the player may be reading it";
        EXPECT_EQ(TestPage::timesEnabled, pages);
        cover->Hide();
        game.run(3.2);
    }
}

TEST_F(Cover, LoadingScreenThatIsVisibleAtTheStartAlsoStaysForThreeSeconds) {
    game.add(R"(<object><LoadingScreen StartVisible="true" LoadingScreenRoot="Early" DynamicLodingScreenRoot="Pages"/>
      <object name="Early"><object name="Pages"/></object></object>)");
    game.run(1);
    LoadingScreen::Get()->Hide();
    EXPECT_TRUE(LoadingScreen::Get()->IsLoading());
    game.run(2.1);
    EXPECT_FALSE(LoadingScreen::Get()->IsLoading());
}

TEST_F(Cover, MissingLoadingPageIsReportedAndTheEmptyScreenDisappears) {
    EXPECT_FALSE(cover->ShowHeroSpecificScreen("nobody"));
    EXPECT_THAT(game.errors(), ElementsAre(
        "Loading screen [LoadingSubScreen_Hero_nobody does not exist in [Resources/Prefabs/LoadingSubScreens/LoadingSubScreen_]"));
    EXPECT_TRUE(root->isActive());
    EXPECT_FALSE(cover->IsLoading());
    game.run(4);
    cover->Hide();
    EXPECT_FALSE(root->isActive());
    EXPECT_EQ(done, 1);
}

}
