// The guided first play, in the real game.
#include "engine/system/Files.h"
#include "game/Launch.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/onboarding/OnboardingManager.h"
#include "game/persistence/Serialization.h"
#include "tests/Child.h"
#include "tests/WildHands.h"

namespace {

struct FirstSteps : testing::Test {
    TestGame game;

    FirstSteps() {
        game.part<Shortcut>().mode = GameContextId::OnboardingTraversal;
        game.load("01_Main");
        for (int i = 0; i < 60 && !isIn("OnboardingTraversal"); ++i) game.run(0.5);
        game.run(5);
    }
    static bool isIn(const std::string& mode) { return currentMode() == mode && !GameContextManager::Get()->IsMiddleOfContextChange(); }
};

TEST_F(FirstSteps, WhoGoesHomeLosesNothingAndEverythingIsSavedAgain) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    ASSERT_TRUE(tutorial->IsOnboardingActive());
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    for (int i = 0; i < 60 && !isIn("FrontEnd"); ++i) game.run(0.5);
    EXPECT_FALSE(tutorial->IsOnboardingActive());
    UserSaveDataManager::Get()->Save();
    EXPECT_THAT(readFile(Serialization::AddFullPath("UserSaveData/GeneralSaveData.xml")), testing::HasSubstr("CompletedLevel"));
    tutorial->ResetOnboarding();               // and once more
    GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
    for (int i = 0; i < 60 && !isIn("OnboardingTraversal"); ++i) game.run(0.5);
    EXPECT_TRUE(isIn("OnboardingTraversal"));
}

TEST_F(FirstSteps, WildHandsFindAWayOut) {
    for (int round = 0; round < settingOr("ROUNDS", 3); ++round) {
        WildHands hands(game, unsigned(round + 1), 10);
        hands.play(90);
        Child child(game, game, unsigned(round));
        child.frameRate = 10;
        child.choosesWell = true;
        EXPECT_TRUE(child.playUntil("FrontEnd", 3600)) << "round " << round << " in " << currentMode();
        EXPECT_TRUE(game.errors().empty()) << testing::PrintToString(game.errors());
        if (HasFailure()) return;
        Onboarding::OnboardingManager::Get()->ResetOnboarding();
        GameContextManager::Get()->ChangeContext(GameContextId::OnboardingTraversal);
        for (int i = 0; i < 60 && !isIn("OnboardingTraversal"); ++i) game.run(0.5);
    }
}

}
