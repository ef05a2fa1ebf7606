#include "engine/resources/Resources.h"
#include "game/nas/room/RoomRules.h"
#include "game/nas/room/RoomThing.h"
#include "tests/engine/screen/TestScreen.h"

namespace {

using ::testing::IsEmpty;

struct Rooms : ::testing::Test {
    TestScreen world;
    Rooms() { useResources(world); }
};

TEST_F(Rooms, HaveAllThatTheirSentencesNeed) {
    int count = 0;
    for (auto& path : resourcesIn("Events", ".xml")) {
        if (path == "Events/Thing" || path == "Events/Rooms") continue;
        auto room = instantiate(loadTemplate(path));
        auto rules = room->get<RoomRules>();
        for (auto& rule : rules->rules) {
            EXPECT_TRUE(room->find(rule.thing)) << path << ": " << rule.thing;
            EXPECT_TRUE(rule.target.empty() || room->find(rule.target)) << path << ": " << rule.target;
            rules->Become(rule.state);
            EXPECT_EQ(rules->State(), rule.state) << path;
            world.frames(2);
        }
        room->destroyNow();
        ++count;
    }
    EXPECT_EQ(count, 24);
}

TEST_F(Rooms, TheOthersLookOnForAMoment) {
    auto room = instantiate(loadTemplate("Events/LetterBox"));
    auto umbrella = room->find("UMBRELLA");
    room->get<RoomRules>()->Become("Wide");
    world.frames(60);
    EXPECT_FALSE(umbrella->child(0).isActive()) << "it is in the letterbox";
    for (auto& others : room->findAllBelow<Onlookers>()) others->End();
    EXPECT_TRUE(umbrella->child(0).isActive());
    EXPECT_THAT(world.errors(), IsEmpty());
}

}
