// The places of stories: whatever waits there, the hero can get to it.
#include "engine/space/NavigationMesh.h"
#include "game/world/pedestrians/PedestrianController.h"
#include "game/world/events/EventMarkers.h"
#include "tests/TestGame.h"

class StoryPlaces : public testing::TestWithParam<const char*> {};

TEST_P(StoryPlaces, HaveAWayToAllThatWaitsThere) {
    TestGame game(GetParam());
    game.run(0.1f);
    auto mesh = NavigationMesh::current();
    Vector3 start = scenes().find("SpawnPoints")->child(0).transform.worldPosition();
    std::string name = GetParam();
    auto events = instantiate(loadTemplate("Prefabs/EventGroup/" + name.substr(0, name.find('_'))));
    ASSERT_GE(events->findAllBelow<Tarnwick::MissionSystem::EventObjectiveMarker>().size(), 8u);
    for (auto* group : {"Events", "Tokens", "Pieces", "Ways"})
        for (auto& place : scenes().find(group)->children()) {
            Vector3 at = place->transform.worldPosition();
            auto way = mesh->way(start, at, 15);
            float missing = way.empty() ? 99 : Vector3(way.back().x - at.x, 0, way.back().z - at.z).length();
            EXPECT_LT(missing, 0.6f) << group << "/" << place->name << " at " << at.x << " " << at.z;
        }
}

TEST_P(StoryPlaces, AreFullOfPeopleWhoWalk) {
    TestGame game(GetParam());
    game.run(0.1f);
    auto people = game.findAll<PedestrianController>();
    ASSERT_GE(people.size(), 10u);
    std::vector<Vector3> before;
    for (auto& p : people) before.push_back(p->transform().worldPosition());
    game.run(12);
    int moved = 0;
    for (std::size_t i = 0; i < people.size(); ++i) moved += (people[i]->transform().worldPosition() - before[i]).length() > 1;
    EXPECT_GE(moved, 5);                       // the others sit, or talk
}

INSTANTIATE_TEST_SUITE_P(, StoryPlaces, testing::Values("HighStreet_Day", "Market_Day", "Pond_Day", "Playground_Day", "Harbour_Day", "Street_Day"),
    [](auto& info) { return std::string(info.param); });
