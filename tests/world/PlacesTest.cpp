// Tests the places of stories. For example, the hero must be able to reach all events and coins.
#include "engine/sound/Clip.h"
#include "engine/space/Cutout.h"
#include "engine/space/NavigationMesh.h"
#include "game/world/pedestrians/PedestrianController.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/TestGame.h"

class StoryPlaces : public testing::TestWithParam<const char*> {};

TEST_P(StoryPlaces, HeroCanReachAllEventsTokensAndPedestrians) {
    TestGame game(GetParam());
    game.run(0.1f);
    auto mesh = NavigationMesh::current();
    Vector3 start = scenes().find("SpawnPoints")->child(0).transform.worldPosition();
    std::string name = GetParam();
    auto events = instantiate(loadTemplate("Prefabs/EventGroup/" + name.substr(0, name.find('_'))));
    ASSERT_GE(events->findAllBelow<Tarnwick::MissionSystem::EventObjectiveMarker>().size(), 8u);
    for (auto* group : {"Events", "Tokens", "Ways"})
        for (auto& place : scenes().find(group)->children()) {
            Vector3 at = place->transform.worldPosition();
            auto way = mesh->findPath(start, at, 15);
            float missing = way.empty() ? 99 : Vector3(way.back().x - at.x, 0, way.back().z - at.z).length();
            EXPECT_LT(missing, 0.6f) << group << "/" << place->name << " at " << at.x << " " << at.z;
        }
}

// Events in the street itself use the background sounds of the street.
TEST_P(StoryPlaces, EachEventLocationHasABackgroundSound) {
    TestGame game(GetParam());
    std::string name = GetParam();
    auto events = instantiate(loadTemplate("Prefabs/EventGroup/" + name.substr(0, name.find('_'))));
    for (auto& spot : events->findAllBelow<Tarnwick::MissionSystem::EventObjectiveMarker>()) {
        std::string kind = spot->object().name, sound = "NASAmbiences/SFX_Ambience_" + kind;
        EXPECT_TRUE(kind == "Street_Wide" || Clip::load(sound)) << kind;
    }
}

// Children don't plan a path: they steer straight towards the marker, and a little to the side if an obstacle stops the hero.
TEST_P(StoryPlaces, HeroWhoRunsStraightAtAMarkerReachesIt) {
    TestGame game(GetParam(), "11_PlaySetMain");
    game.run(0.1f);
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    Vector3 start = scenes().find("SpawnPoints")->child(0).transform.worldPosition();
    std::string name = GetParam();
    auto events = instantiate(loadTemplate("Prefabs/EventGroup/" + name.substr(0, name.find('_'))));
    for (auto& spot : events->findAllBelow<Tarnwick::MissionSystem::EventObjectiveMarker>()) {
        hero->Teleport(start);
        Vector3 way;
        auto isFar = [&] { way = spot->transform().worldPosition() - hero->GetPosition(); return std::hypot(way.x, way.z) > 1.2f; };
        constexpr float frame = 1.f / 30;
        float time = 0;
        for (; time < 20 && isFar(); time += frame) {
            bool isAside = std::fmod(time, 4.f) > 3.2f;
            Vector3 ahead = isAside ? Vector3(int(time / 4) % 2 ? -way.z : way.z, 0, int(time / 4) % 2 ? way.x : -way.x) : way;
            hero->SetTargetAdditive(Vector3(ahead.x, 0, ahead.z).normalized() * 5);
            game.step(frame);
        }
        EXPECT_LT(time, 20) << spot->object().name << " at " << spot->transform().worldPosition().x << " "
                            << spot->transform().worldPosition().z;
    }
}

TEST_P(StoryPlaces, HaveAtLeastTenPedestriansAndFiveOfThemWalk) {
    TestGame game(GetParam());
    game.run(0.1f);
    auto people = game.findAll<PedestrianController>();
    ASSERT_GE(people.size(), 10u);
    std::vector<Vector3> before;
    for (auto& p : people) before.push_back(p->transform().worldPosition());
    game.run(12);
    int moved = 0;
    for (std::size_t i = 0; i < people.size(); ++i) moved += (people[i]->transform().worldPosition() - before[i]).length() > 1;
    EXPECT_GE(moved, 5);                       // the other pedestrians sit, or talk
}

TEST(HighStreet, BusFadesWhileTheHeroIsBehindIt) {
    TestGame game("HighStreet_Day", "11_PlaySetMain");
    game.run(0.1f);
    auto hero = Tarnwick::PlayerController::VelmoPlayerController::Get();
    auto bus = scenes().find("Bus");
    hero->Teleport(bus->transform.worldPosition() + Vector3(0, 0, 1.6f));
    game.run(2);
    game.picture("behind-the-bus");
    EXPECT_LT(bus->get<Cutout>()->opacity, 0.5f);
    hero->Teleport(bus->transform.worldPosition() - Vector3(0, 0, 2));
    game.run(2);
    EXPECT_GT(bus->get<Cutout>()->opacity, 0.95f);
}

INSTANTIATE_TEST_SUITE_P(, StoryPlaces,
    testing::Values("HighStreet_Day", "Market_Day", "Pond_Day", "Playground_Day", "Harbour_Day", "Street_Day"),
    [](auto& info) { return std::string(info.param); });
