#include "engine/screen/Image.h"
#include "engine/screen/Material.h"
#include "game/ui/DissolveBehaviourScript.h"
#include "tests/TestGame.h"
#include <gtest/gtest.h>

namespace {

struct Dissolve : ::testing::Test {
    TestGame game;
    Ref<Object> add(const std::string& settings) {
        return game.add("<object><Image material='Effects/Burning'/><DissolveBehaviourScript " + settings + "/></object>");
    }
    static float amount(Ref<Object> o) { return o->get<Image>()->material->number("_Amount"); }
};

TEST_F(Dissolve, RunsOnceAfterItsDelay) {
    auto picture = add("DissolveOnceDelay='1' DissolveOnceTimeMultiplier='0.5'");
    game.run(1);
    EXPECT_EQ(amount(picture), 0);
    picture->get<DissolveBehaviourScript>()->CanDissolveOnce_ = true;
    game.run(1);
    EXPECT_NEAR(amount(picture), 0, 0.02);
    game.run(1);
    EXPECT_NEAR(amount(picture), 0.5, 0.02);
    game.run(2);
    EXPECT_NEAR(amount(picture), 1, 0.02);
}

TEST_F(Dissolve, DissolveAmountRisesAndFallsInPingPongMode) {
    auto picture = add("CanPingPong='true' DissolvePower='0.5'");
    game.run(0.4);
    EXPECT_NEAR(amount(picture), 0.4, 0.02);
    game.run(0.5);
    EXPECT_NEAR(amount(picture), 0.1, 0.02);
}

}
