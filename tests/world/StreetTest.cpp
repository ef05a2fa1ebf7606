#include "engine/space/Agent.h"
#include "engine/space/NavigationMesh.h"
#include "tests/TestGame.h"

// The hero reaches every event place on foot, and gets over what lies in between.
TEST(Street, CanBeRunFromEndToEnd) {
    TestGame game("01_GeneralRun", "11_PlaySetMain");
    auto hero = game.scenes.find("Player")->get<Agent>();
    for (int i = 1; i <= 5; ++i) {
        auto place = game.scenes.find("EventPlace" + std::to_string(i));
        ASSERT_TRUE(place) << i;
        auto point = place->find("StandPoint")->transform.worldPosition();
        ASSERT_TRUE(hero->setDestination(point)) << i;
        for (int frame = 0; frame < 900 && (hero->transform().worldPosition() - point).length() > 0.5f; ++frame) {
            if (hero->hasArrived()) hero->setDestination(point);          // an obstacle took it to its far side
            game.step(1.f / 60);
        }
        EXPECT_LT((hero->transform().worldPosition() - point).length(), 0.5f) << i;
    }
    EXPECT_THAT(game.errors(), testing::IsEmpty());
}
