// Tests that the pointing hand alone leads from the map into a story, so that players needn't read.
#include "game/Launch.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/frontend/map/FrontEndMapDataManager.h"
#include "game/tools/debug/FrontEndMapViewDebugger.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/QuenorHeroID.h"
#include "game/kernel/VelmoSceneManager.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "tests/TrustingHand.h"
#include "tests/WildHands.h"

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;

struct WholeWay : testing::Test {
    TestGame game;
    TrustingHand child{game, 1.5};

    WholeWay() {
        game.part<Shortcut>().mode = GameContextId::FrontEnd;
        game.load("01_Main");
        game.run(6);
        game.findAll<FrontEndMapViewDebugger>().front()->SimulateProgress();
        game.run(1);
        GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
        game.run(5);
    }
    bool follow(const std::string& mode, double seconds) {
        double end = host().clock.now() + seconds;
        while (currentMode() != mode && host().clock.now() < end) child.act();
        return currentMode() == mode;
    }
};

// The pointing hand must also help players who are in the tower for the first time. If a new hero joins meanwhile, this hero plays the
// tower's story.
TEST_F(WholeWay, PointingHandLeadsFromTheTowerIntoItsStory) {
    using enum OnBoardingEventUniqueId;
    OnBoardingManagerPAC::Get()->RestAllEvents();
    for (auto done : {CoreGamePlay, FrontendMap, FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun, FirstMastermindRun,
             OnboardingMastermindRunComplete, FirstAnnouncement, HalcyreTower1, FirstSession, ShowRateMe})
        MarkOnboardingDone(done);
    PickACardPlayerSaveDataManager::Get()->ActiveData.MastermindFinished = 9;
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    game.run(5);
    game.tap("HalcyreTower");
    EXPECT_TRUE(follow("PAC_Run", 200)) << currentMode() << testing::PrintToString(game.texts());
    EXPECT_THAT(child.guesses, testing::IsEmpty());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// The hero who has just joined must play the story.
TEST_F(WholeWay, PointingHandLeadsFromANewHeroIntoTheirStory) {
    auto& save = PickACardPlayerSaveDataManager::Get()->ActiveData;
    save.MastermindFinished = 9;
    auto next = FrontEndMapDataManager::CheckNextHeroToUnlock();
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    game.run(5);
    EXPECT_TRUE(follow("Explore", 400)) << currentMode() << testing::PrintToString(game.texts());
    EXPECT_TRUE(save.HeroUnlockedStatus[next]);
    EXPECT_EQ(UserSaveDataManager::Get()->ActiveProfile().LastHeroPlayed, nameOf(next));
    EXPECT_THAT(child.guesses, testing::IsEmpty());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

// After an act, the next one doesn't start by itself. The front end shows the story, and the pointing hand leads to its next act.
TEST_F(WholeWay, PointingHandLeadsFromAFinishedActIntoTheNext) {
    auto shoe = ResourceContainer::GetSeriesByName("The Very Big Left Shoe")->UniqueID;
    auto saves = UserSaveDataManager::Get();
    auto& profile = saves->ActiveProfile();
    profile.PlayedIssues.push_back({shoe, {0}, ""});
    profile.LastHeroPlayed = "lumira";
    saves->CreateNewActProfile(shoe, 0, "lumira");
    saves->LoadIssueData(shoe, 0, "lumira");
    saves->CompleteIssue();
    GameContextManager::Get()->ChangeContext(GameContextId::FrontEnd);
    game.run(5);
    EXPECT_TRUE(follow("Explore", 400)) << currentMode() << testing::PrintToString(game.texts());
    EXPECT_EQ(profile.LastIssuePlayed, shoe.str());
    EXPECT_EQ(profile.LastActPlayed, 1);
    EXPECT_EQ(profile.LastHeroPlayed, "lumira");
    EXPECT_THAT(child.guesses, testing::IsEmpty());
}

// MINUTES=100 goes on playing until 100 minutes have passed in the game. LOUD=1 prints each step.
TEST_F(WholeWay, PointingHandLeadsFromTheMapIntoAStory) {
    EXPECT_TRUE(follow("Explore", 400)) << currentMode() << testing::PrintToString(game.texts());
    EXPECT_TRUE(follow("NASVersion01", 200)) << currentMode() << testing::PrintToString(game.texts());
    for (double end = settingOr("MINUTES", 0) * 60; host().clock.now() < end;) child.act();
    EXPECT_THAT(child.guesses, testing::IsEmpty());
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
