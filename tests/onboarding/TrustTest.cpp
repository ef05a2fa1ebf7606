// A child who can't read yet, from the very first start on: does what the hand shows, touches a bubble that waits, and nothing else.
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/LoadingScreen.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnBoardingManagerPAC.h"
#include "tests/TestGame.h"
#include "tests/WildHands.h"
#include <iostream>

namespace {

struct Ways {
    const char* name;
    double reads;                              // seconds before each touch
    int touches;                               // each time
    OnBoardingEventUniqueId goal;
};

struct Trust : testing::TestWithParam<Ways> {
    TestGame game;
    int stuck = 0;
    std::string last;

    void say(const std::string& what) {
        if (what != last && settingOr("LOUD", 0)) std::cout << int(host().clock.now()) << " " << currentMode() << ": " << what << std::endl;
        last = what;
    }
    void touch(Vector2 at, double seconds) {
        for (int i = 0; i < GetParam().touches; ++i) {
            input().take({.kind = InputEvent::Press, .position = at});
            game.run(seconds);
            input().take({.kind = InputEvent::Release, .position = at});
            game.run(0.25);
        }
    }
    void act() {
        game.run(GetParam().reads);
        if (LoadingScreen::Get() && LoadingScreen::Get()->IsLoading()) return;
        if (auto blocker = game.Player::find("Blocker")) {
            say("listens");
            return touch({960, 540}, 0.1);
        }
        auto pointing = manager<Pointing>();
        auto hand = pointing ? pointing->object().find("Hand") : nullptr;
        if (hand && hand->isActive() && pointing->target) {
            stuck = 0;
            say(std::string(nameOf(pointing->gesture)) + " " + pointing->target->name);
            auto placeOf = [](const Object& o) {
                return screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre()))).value_or(Vector2{});
            };
            auto at = placeOf(*pointing->target);
            if (pointing->gesture != Gesture::Drag) return touch(at, pointing->gesture == Gesture::Hold ? 2.5 : 0.1);
            auto text = [](Vector2 v) { return std::to_string(v.x) + "," + std::to_string(v.y); };
            return game.drag(text(at), text(placeOf(*pointing->to)));
        }
        // Nothing is shown for long: first the middle of the picture, and then the green button that says OK
        if (++stuck % 4 != 3) return;
        say("nothing is shown");
        if (stuck % 8 == 7 && game.Player::find("ContineButton")) game.tap("ContineButton");
        else touch({960, 540}, 0.1);
    }
};

// The quick one comes as far as the tower, after three runs and a mastermind. LOUD=1 tells each step.
TEST_P(Trust, LeadsOnFromTheFirstStart) {
    game.load("01_Main");
    auto goal = GetParam().goal;
    for (int i = 0; i < 2500 && !IsOnboardingDone(goal); ++i) act();
    EXPECT_TRUE(IsOnboardingDone(goal)) << currentMode() << testing::PrintToString(game.texts());
    if (HasFailure()) game.picture(std::string("trust-") + GetParam().name);
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Children, Trust, testing::Values(Ways{"quick", 0.7, 1, OnBoardingEventUniqueId::HalcyreTower1},
    Ways{"slow", 6, 1, OnBoardingEventUniqueId::FirstGeneralRun}, Ways{"twice", 1, 2, OnBoardingEventUniqueId::FirstGeneralRun}),
    [](auto& info) { return std::string(info.param.name); });

}
