#include "engine/core/Describe.h"
#include "engine/space/Agent.h"
#include "engine/space/NavigationMesh.h"
#include "engine/space/Space.h"
#include "tests/engine/core/TestWorld.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Watcher : Component, ZoneHandler {
    void ZoneEntered(Collider& other) override { callLog.push_back(object().name + " met " + other.object().name); }
    void ZoneLeft(Collider& other) override { callLog.push_back(object().name + " left " + other.object().name); }
    DESCRIBED(Watcher);
};
DESCRIBE(Watcher)

TEST(Space, ZonesAndMovingCollidersAreNotifiedOfEachOther) {
    TestWorld world;
    auto zone = world.add("<object name='zone' position='10 0 0'><Collider kind='Zone' size='4 2 4'/><Watcher/></object>");
    world.add("<object name='wall' position='10 0 0'><Collider size='1 2 1'/><Watcher/></object>");
    auto hero = world.add("<object name='hero'><Collider size='1 2 1' canMove='true'/><Watcher/></object>");
    world.frames(2);
    EXPECT_THAT(takeCallLog(), IsEmpty());
    hero->transform.setPosition(Vector3(8, 0, 0));
    world.frames(2);
    EXPECT_THAT(takeCallLog(), testing::UnorderedElementsAre("zone met hero", "hero met zone"));

    zone->get<Collider>()->size = {20, 2, 20};                 // the hero is still in the zone, so neither is told again
    world.frames(2);
    EXPECT_THAT(takeCallLog(), IsEmpty());
    hero->transform.setPosition(Vector3(30, 0, 0));
    world.frames(2);
    EXPECT_THAT(takeCallLog(), testing::UnorderedElementsAre("zone left hero", "hero left zone"));

    hero->transform.setPosition(Vector3(10, 0, 0));
    world.frames(2);
    takeCallLog();
    zone->setActive(false);                                    // when the zone is deactivated, nobody is told
    world.frames(2);
    EXPECT_THAT(takeCallLog(), IsEmpty());
    zone->setActive(true);                                     // when it is activated again, both are told that they have met
    world.frames(2);
    EXPECT_THAT(takeCallLog(), testing::UnorderedElementsAre("zone met hero", "hero met zone"));
    zone->destroy();
    world.frames(2);
    EXPECT_THAT(takeCallLog(), IsEmpty());
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST(Space, RaysOnlyHitCollidersInTheirLayers) {
    TestWorld world;
    world.add("<object name='ground' position='0 -1 0'><Collider kind='Ground' size='50 2 50'/></object>");
    world.add("<object name='roof' position='0 5 0' rotation='0 45 0'><Collider size='2 1 2' layer='Roofs'/></object>");
    world.add("<object name='zone' position='0 8 0'><Collider kind='Zone' size='9 1 9'/></object>");
    auto name = [&](const Layers& layers) {
        auto hit = space().hit({1.2f, 20, 0}, {0, -1, 0}, 100, layers);            // the ray hits the roof only because the roof is rotated
        return hit ? hit->collider->object().name + " " + std::to_string(int(std::lround(hit->point.y * 10))) : "none";
    };
    EXPECT_EQ(name({}), "roof 55");
    EXPECT_EQ(name({"Ground"}), "ground 0");
    EXPECT_EQ(name({"Zone", "Ground"}), "zone 85");
    EXPECT_EQ(name({"Water"}), "none");
    EXPECT_FALSE(space().hit({0, 20, 0}, {0, -1, 0}, 10));
}

const char* const yard = R"(<scene>
    <object><NavigationMesh/></object>
    <object position='0 -0.1 0'><Collider kind='Ground' size='30 0.2 30'/></object>
    <object position='0 1 0'><Collider size='4 2 16'/></object>
    <object position='40 -0.1 0'><Collider kind='Ground' size='8 0.2 8'/></object>
    <object name='pond' position='-10 0 10'><Collider kind='Ground' area='3' size='6 0.1 6'/></object>
</scene>)";

// If the height changed a little beside the edge, characters would hop when they step off a kerb.
TEST(Space, GroundHeightChangesExactlyAtTheEdgeOfThePavement) {
    TestWorld world;
    world.add("<object name='road' position='0 -0.22 0'><Collider kind='Ground' size='84 0.2 6.6'/></object>");
    world.add("<object name='pavement' position='0 -0.1 -4.4'><Collider kind='Ground' size='84 0.2 2.4'/></object>");
    for (int i = 0; i < 100; ++i) {
        Vector3 here(0.3f + float(i) * 0.37f, 0, -3.705f + float(i) * 0.01f);
        auto hit = space().hit(here + Vector3(0, 1, 0), {0, -1, 0}, 3);
        ASSERT_TRUE(hit);
        EXPECT_NEAR(hit->point.y, here.z < -3.2f ? 0 : -0.12f, 0.001f) << here.z;
    }
}

TEST(Agent, GoesAroundObstaclesAtConstantSpeed) {
    TestWorld world;
    world.load("yard", yard);
    auto agent = world.add("<object position='-6 0 0'><Agent speed='5'/></object>")->get<Agent>();
    ASSERT_TRUE(agent->setDestination({6, 0, 0}));
    float aside = 0;
    for (int i = 0; i < 600 && !agent->hasArrived(); ++i) {
        world.frames();
        Vector3 at = agent->transform().worldPosition();
        aside = std::max(aside, std::abs(at.z));
        EXPECT_FALSE(std::abs(at.x) < 2.2f && std::abs(at.z) < 8.2f) << at.x << " " << at.z;
        if (!agent->hasArrived()) { EXPECT_NEAR(agent->velocity().length(), 5, 0.6f); }
    }
    EXPECT_GT(aside, 8.3f);
    EXPECT_NEAR(agent->transform().worldPosition().x, 6, 0.1f);
    world.frames();
    EXPECT_EQ(agent->velocity(), Vector3());
}

TEST(Agent, StaysOnTheNavigationMeshAndInItsAreas) {
    TestWorld world;
    auto agent = world.add("<object position='-6 0 0'><Agent/></object>")->get<Agent>();
    EXPECT_FALSE(agent->isOnMesh());
    EXPECT_FALSE(agent->setDestination({1, 0, 0}));
    world.load("yard", yard);                                  // the mesh is loaded after the agent was created
    EXPECT_TRUE(agent->isOnMesh());

    EXPECT_TRUE(agent->setDestination({40, 0, 0}));            // an island can't be reached, so the agent goes as near as possible
    world.frames(1200);
    EXPECT_TRUE(agent->hasArrived());
    EXPECT_LT(agent->transform().worldPosition().x, 15);
    EXPECT_TRUE(agent->warp({40, 0, 0}));
    EXPECT_FALSE(agent->warp({80, 0, 0}));

    agent->warp({-6, 0, 10});
    agent->areas = 7;                                          // these areas don't include the pond
    agent->setDestination({-10, 0, 10});
    world.frames(300);
    EXPECT_GT((agent->transform().worldPosition() - Vector3(-10, 0, 10)).length(), 2.5f);
    agent->areas = 15;
    agent->setDestination({-10, 0, 10});
    agent->stop();
    world.frames(60);
    EXPECT_EQ(agent->velocity(), Vector3());
    agent->resume();
    world.frames(300);
    EXPECT_NEAR(agent->transform().worldPosition().x, -10, 0.1f);
    world.scenes.unload("yard");
    world.frames(2);
    EXPECT_FALSE(agent->isOnMesh());
}

}
}
