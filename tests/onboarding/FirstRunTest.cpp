// Tests the first start of the game: the tutorial run must lead every player to the map.
#include "game/Launch.h"
#include "game/NAS_PickACard/View/Cards/VARORACard.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/Child.h"
#include "tests/TrustingHand.h"

namespace {

struct FirstRun : testing::TestWithParam<int> {
    TestGame game;
    Child child{game, game, 3};
    FirstRun() { child.frameRate = GetParam(); }
};

TEST_P(FirstRun, RandomTouchesLeadThroughTheTutorialRunToTheMap) {
    game.load("01_Main");
    ASSERT_TRUE(child.playUntil("OnboardingPACEvent", 60));
    ASSERT_TRUE(child.playUntil("Player", 30));
    EXPECT_TRUE(child.playUntil("FrontEnd", 1200));
    for (auto flag : {OnBoardingEventUniqueId::CoreGamePlay, OnBoardingEventUniqueId::TraversalHeroControl})
        EXPECT_TRUE(IsOnboardingDone(flag));
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

TEST(FirstStreet, TheFingerThatClosesTheFirstInstructionSteersTheHero) {
    TestGame game;
    game.load("01_Main");
    TrustingHand child(game);
    for (int i = 0; i < 60 && !game.sees("Hold a finger"); ++i) child.act();
    ASSERT_TRUE(game.sees("Hold a finger"));
    game.run(3);
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    float x = hero->GetPosition().x;
    game.hold("1500,330");
    game.run(2);
    game.letGo();
    EXPECT_GT(hero->GetPosition().x, x + 3);
}

TEST(FirstStreet, PointingHandAppearsAgainWhenTheHeroStopsHalfWay) {
    TestGame game;
    game.load("01_Main");
    auto isShown = [] {
        auto target = manager<Pointing>() ? manager<Pointing>()->target : nullptr;
        return target && target->name == "DirectionHint";
    };
    TrustingHand child(game);
    for (int i = 0; i < 60 && !isShown(); ++i) child.act();
    ASSERT_TRUE(isShown());
    for (int i = 0; i < 60 && isShown(); ++i) {
        game.hold("1500,330");                 // the hero takes small steps
        game.run(0.15);
        game.letGo();
        game.run(0.3);
    }
    EXPECT_FALSE(isShown()) << "the hint must disappear when the hero has set off";
    game.run(8);
    EXPECT_TRUE(isShown());
}

TEST(FirstEncounter, FirstTouchOnACardSelectsItEvenIfTheTouchIsLong) {
    TestGame game;
    game.load("01_Main");
    auto isShown = [](const char* name) {
        return manager<Pointing>() && manager<Pointing>()->target && manager<Pointing>()->target->name == name;
    };
    TrustingHand child(game);
    for (int i = 0; i < 200 && !game.Player::find("HandOfCardHandler"); ++i) child.act();
    for (int i = 0; i < 200 && !isShown("action_throw"); ++i) {
        if (game.Player::find("Blocker")) game.tap("960,540");                 // the narrator speaks
        game.run(0.1);
    }
    ASSERT_TRUE(isShown("action_throw"));
    auto cards = [&] { return game.findAll<Tarnwick::NASPickACard::View::VARORACard>().size(); };
    auto dealt = cards();
    game.hold("action_throw");
    game.run(3);
    EXPECT_EQ(cards(), dealt) << "a long press must not show an enlarged copy of the card";
    game.letGo();
    game.run(1);
    EXPECT_TRUE(isShown("Target_Flarrock")) << "the hand must show the next step";
    game.tap("Target_Flarrock");
    game.run(1);
    EXPECT_FALSE(isShown("Target_Flarrock")) << "the first touch must choose the card, although Tovira still asks for it";
}

INSTANTIATE_TEST_SUITE_P(FramesASecond, FirstRun, testing::Values(60, 5), [](auto& info) { return std::to_string(info.param); });

}
