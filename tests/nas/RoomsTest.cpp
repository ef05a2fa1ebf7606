#include "engine/resources/Resources.h"
#include "game/nas/room/RoomRules.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/ui/ObjectMarkers.h"
#include "engine/screen/Draggable.h"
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

// A name must not hide what it names, nor seem to belong to a neighbour.
TEST_F(Rooms, NamesStandBesideTheirThings) {
    world.add("<object position='0 2.2 -9.2' rotation='9.7 0 0'><Camera fieldOfView='30' nearest='0.5' farthest='200'/><NASCameraControl/></object>");
    auto markers = world.add("<object at='fill'><Canvas order='10'/><object at='fill'><ObjectMarkers Marker='@Prefabs/UI/NAS/ObjectMarker'/></object></object>")->findBelow<ObjectMarkers>();
    auto boxOf = [](const Object& o) { return Rectangle{o.transform.worldPosition().xy() - o.transform.size() * 0.5f, o.transform.size()}; };
    auto far = [](const Rectangle& a, const Rectangle& b) {
        Vector2 gap{std::max({a.min.x - b.max().x, b.min.x - a.max().x, 0.f}), std::max({a.min.y - b.max().y, b.min.y - a.max().y, 0.f})};
        return gap.length();
    };
    for (auto [width, height] : {std::pair{1920, 1080}, {1440, 1080}}) {
        screen().setPixels(width, height);
        for (auto& path : resourcesIn("Events", ".xml")) {
            if (path == "Events/Thing" || path == "Events/Rooms") continue;
            auto room = instantiate(loadTemplate(path));
            auto rules = room->get<RoomRules>();
            world.frames(2);
            markers->Clear();
            std::vector<std::pair<Ref<RoomThing>, Ref<Object>>> named;
            for (auto& thing : room->findAllBelow<RoomThing>())
                if (std::ranges::any_of(rules->rules, [&](auto& rule) { return rule.thing == thing->id; })) named.emplace_back(thing, &markers->Add(thing, thing->name)->object());
            world.frames(120);
            for (auto& [thing, name] : named) {
                auto box = thing->Box(), label = boxOf(*name);
                float share = 0;
                for (auto& [_, other] : named) share = std::max(share, sharedArea(boxOf(*other), box) / (box.size.x * box.size.y));
                bool isAstray = std::ranges::any_of(named, [&](auto& other) { return other.first != thing && far(label, other.first->Box()) + 1 < far(label, box); });
                EXPECT_LT(share, 0.67f) << path << ": " << thing->id << " is hidden, " << width << " wide";
                EXPECT_FALSE(isAstray) << path << ": the name of " << thing->id << " is nearer to something else, " << width << " wide";
            }
            room->destroyNow();
        }
    }
}

TEST_F(Rooms, TheOthersLookOnForAMoment) {
    auto room = instantiate(loadTemplate("Events/LetterBox"));
    auto umbrella = room->find("UMBRELLA/UMBRELLA_LetterBox");
    room->get<RoomRules>()->Become("Wide");
    world.frames(60);
    EXPECT_FALSE(umbrella->isActive()) << "it is in the letterbox";
    for (auto& others : room->findAllBelow<Onlookers>()) others->End();
    EXPECT_TRUE(umbrella->isActive());
    EXPECT_THAT(world.errors(), IsEmpty());
}

}
