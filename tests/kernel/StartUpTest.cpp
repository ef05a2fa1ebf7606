// Tests the start-up, from the first scene to the first mode.
#include "engine/core/Describe.h"
#include "engine/resources/Loaded.h"
#include "engine/system/Preferences.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/ui/UIScreenBase.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

struct FirstMode : Component, IGameContext {
    EnumName id;
    Routine OnEnterContextIEnu() override { co_await nextFrame(); }
    void OnUpdateContext() override {}
    Routine OnExitContextIEnu(EnumName) override { co_await nextFrame(); }
    EnumName GetContextId() const override { return id; }
    DESCRIBED(FirstMode);
};
DESCRIBE(FirstMode, MEMBER(id))

struct TutorialDone : Component, ITutorialProgress {
    bool IsCoreGamePlayDone() override { return true; }
    DESCRIBED(TutorialDone);
};
DESCRIBE(TutorialDone)

struct GardenScreen : UIOverlayScreenBase {
    EnumName name;
    EnumName GetScreenId() const override { return name; }
    DESCRIBED(GardenScreen);
};
DESCRIBE(GardenScreen, BASE(UIOverlayScreenBase), MEMBER(name))

// The scenes of the logo and the film are empty, so the test itself decides when they end.
struct StartUp : ::testing::Test {
    TestGame game;
    void SetUp() override {
        game.write("scenes/05_GlobalManagers.xml", R"(<scene><object name="Contexts">
          <GameContextManager StartingContext="Title"/> <object name="Title"><ViewContext ContextId="InitialLoading" View="InitialLanding"/></object>
          <FirstMode id="FrontEnd"/> <FirstMode id="OnboardingPACEvent"/></object></scene>)");
        game.write("scenes/06_CompanyLogo.xml", "<scene/>");
        game.write("scenes/17_IntroVideo.xml", "<scene/>");
        game.load("01_Main");
        game.run(0.5);
    }
    EnumName mode() { return GameContextManager::Get()->CurrentContextId(); }
};

TEST_F(StartUp, ShowsLogoThenFilmThenLoadingScreenThenFirstMode) {
    auto manager = VelmoSceneManager::Get();
    EXPECT_EQ(mode(), GameContextId::InitialLoading);
    EXPECT_TRUE(game.scenes.find("Title")->isActive());
    game.run(5);
    EXPECT_TRUE(game.scenes.isLoaded("06_CompanyLogo"));
    EXPECT_TRUE(game.scenes.find("Curtain")->isActive()) << "without the curtain, the title would flash between logo and film";

    manager->IntroAnimFinished();
    game.run(0.1);
    EXPECT_FALSE(game.scenes.isLoaded("06_CompanyLogo"));
    EXPECT_TRUE(game.scenes.isLoaded("17_IntroVideo"));
    manager->IntroVideoCompleted();
    game.run(0.1);
    EXPECT_FALSE(game.scenes.isLoaded("17_IntroVideo"));
    EXPECT_TRUE(game.scenes.find("Cover")->isActive());
    EXPECT_FALSE(game.scenes.find("Curtain")->isActive());
    game.run(0.8);                                         // the loading screen takes 30 frames and half a second
    EXPECT_EQ(mode(), GameContextId::InitialLoading);
    game.run(0.2);
    EXPECT_EQ(mode(), GameContextId::OnboardingPACEvent);
    EXPECT_EQ(manager->CurrentSceneName(), "17_IntroVideo");
}

TEST_F(StartUp, SkipsTheFilmAndOpensTheFrontEndAfterTheTutorial) {
    preferences().set("FirstPlayThrough", 1);
    game.add("<object><TutorialDone/></object>");
    VelmoSceneManager::Get()->IntroAnimFinished();
    game.run(1.5);
    EXPECT_EQ(mode(), GameContextId::FrontEnd);
}

TEST(Shortcut, OpensAScreenOfAModeDirectly) {
    TestGame game;
    game.write("scenes/05_GlobalManagers.xml", R"(<scene><object name="Contexts">
      <GameContextManager StartingContext="Title"/> <object name="Title"><ViewContext ContextId="InitialLoading" View="InitialLanding"/></object>
      <ViewContext ContextId="Garden" View="Garden"/></object></scene>)");
    game.write("Prefabs/UI/GardenUI.xml", R"(<object><UIOverlayViewBase RootOfUi="Root" DefaultScreen="Beds"/><object name="Root">
      <object name="Beds"><GardenScreen name="Beds"/></object><object name="Shed"><GardenScreen name="Shed"/></object></object></object>)");
    game.part<::Shortcut>().mode = EnumName("Garden");
    game.part<::Shortcut>().arguments = {"Shed"};
    game.load("01_Main");
    game.run(0.5);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId().str(), "Garden");
    EXPECT_TRUE(game.scenes.find("Shed")->isActive());
    EXPECT_FALSE(game.scenes.find("Beds")->isActive());
    EXPECT_FALSE(game.scenes.find("Curtain")->isActive());
}

TEST_F(StartUp, LoadingASceneReleasesUnusedResources) {
    auto load = [](const char* path) { return loadedOnce<int>(path, [] { return std::make_shared<const int>(1); }); };
    auto used = load("used");
    std::weak_ptr<const int> unused = load("unused");
    EXPECT_FALSE(unused.expired());
    VelmoSceneManager::Get()->LoadSceneAdditivelyAsync("17_IntroVideo");
    EXPECT_TRUE(unused.expired());
    EXPECT_EQ(load("used"), used);
}

TEST(StartUpWithoutModes, ReportsTheMissingModeAndShowsTheTitle) {
    TestGame game;
    game.write("scenes/05_GlobalManagers.xml", R"(<scene><object name="Contexts">
      <GameContextManager StartingContext="Title"/> <object name="Title"><ViewContext ContextId="InitialLoading" View="InitialLanding"/></object></object></scene>)");
    game.write("scenes/06_CompanyLogo.xml", "broken");
    preferences().set("FirstPlayThrough", 1);
    game.load("01_Main");
    game.run(5);
    EXPECT_THAT(game.errors(), testing::Contains(testing::HasSubstr("no game mode FrontEnd")));
    EXPECT_FALSE(game.scenes.find("Cover")->isActive());
    EXPECT_TRUE(game.scenes.find("InitialLandingUI")->isActive());
}

// Uses the game's own scenes with damaged animation files. The start must not wait for the end of these animations.
TEST(StartUpWithDamagedFiles, ContinuesWithoutLogoAndFilm) {
    TestGame game;
    for (auto animation : {"Animations/Logo.xml", "Animations/IntroFilm.xml"}) game.write(animation, "broken");
    game.load("01_Main");
    game.run(6);
    EXPECT_THAT(game.log, testing::Contains(testing::HasSubstr("Start-up: 17_IntroVideo")));
    EXPECT_FALSE(game.scenes.find("Cover")->isActive());
}

// The game must also start if the disk is full. Otherwise the child would never get past the loading page.
TEST(StartUpWithoutAPlaceForFiles, StillReachesTheFirstMode) {
    TestGame game;
    game.host.dataFolder = "/dev/null/full";
    game.load("01_Main");
    game.run(40);
    EXPECT_EQ(GameContextManager::Get()->CurrentContextId(), GameContextId::OnboardingPACEvent);
    EXPECT_FALSE(game.scenes.find("Cover")->isActive());
}

TEST(StartUpWithDamagedScenes, QuitsOnlyIfTheDamagedSceneIsEssential) {
    for (std::string damaged : {"03_Audio", "12_UI"}) {
        TestGame game;
        game.write("scenes/" + damaged + ".xml", "<scene");
        game.load("01_Main");
        game.run(0.5);
        EXPECT_EQ(game.part<BrokenGame>().sceneName, damaged == "12_UI" ? damaged : "");
        EXPECT_EQ(game.isQuitting(), damaged == "12_UI");
    }
}

}
