#include "engine/core/Describe.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Puppet.h"
#include "game/nas/room/NASCameraControl.h"
#include "game/nas/room/NASEventLoader.h"
#include "game/nas/room/NASObject.h"
#include "game/nas/room/RoomThing.h"
#include "game/nas/room/StateBase.h"
#include "game/nas/ui/ObjectMarkers.h"
#include "engine/screen/Draggable.h"
#include "engine/screen/Label.h"
#include "tests/engine/screen/TestScreen.h"
#include "tests/nas/StoryInPlay.h"

namespace {

using ::testing::IsEmpty;

struct Rooms : ::testing::Test {
    TestScreen world;
    Rooms() { useResources(world); }
};

TEST_F(Rooms, CanShowEveryThingInAllItsStates) {
    for (auto& path : resourcesIn("Events", ".xml")) {
        if (path == "Events/Thing") continue;
        auto room = instantiate(loadTemplate(path));
        for (auto& state : room->findAllBelow<Tarnwick::NAS::StateBase>(Find::All)) {
            auto thing = state->object().findAbove<RoomThing>();
            thing->SetState(state->GetStateID());
            world.frames(2);
            EXPECT_TRUE(thing->HasState(state->GetStateID())) << path << ": " << thing->id << " " << state->GetStateID();
        }
        room->destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

struct BakeryInTheAir : Component, StoryInPlay {
    Map<std::string, bool> ObjectVisibility() const override { return {{"Houses/Bakery", false}}; }
    DESCRIBED(BakeryInTheAir);
};
DESCRIBE(BakeryInTheAir)

TEST_F(Rooms, HideHousesThatTheStoryHasRemoved) {
    auto stage = world.add("<object><object name='Room'/><NASEventLoader EventRoot='Room'/></object>");
    auto hasBakery = [&] {
        stage->get<Tarnwick::NAS::NASEventLoader>()->LoadNASEvent("WakeTheStreet");
        return stage->find("Room/WakeTheStreet/Houses/Bakery")->isActive();
    };
    EXPECT_TRUE(hasBakery());
    world.add("<object><BakeryInTheAir/></object>");
    EXPECT_FALSE(hasBakery());
}

TEST_F(Rooms, HideTheirHousesIfTheBackgroundHasHouses) {
    auto stage = world.add("<object><object name='Room'/><NASEventLoader EventRoot='Room'/></object>");
    auto harbour = instantiate(loadTemplate("NAS/Environments/NAS_Environment_Docks_Harbour_Street_Night"));
    stage->get<Tarnwick::NAS::NASEventLoader>()->LoadNASEvent("LetterBox");
    EXPECT_FALSE(stage->find("Room/LetterBox/Houses")->isActive());
    EXPECT_TRUE(harbour->find("Houses")->isActive());
}

// The screen shows a name beside each thing. The name must not hide any thing, nor be nearer to another thing than to its own. All rooms in
// one test would take minutes with the sanitizers, so each test checks every fourth room, on one screen shape. TARNWICK_NAMES=OpenDyslexic
// (or Andika) saves a picture of each room in this font, such as build/pictures/names-Chimney-1920.png.
struct RoomsInTurn : Rooms, testing::WithParamInterface<std::tuple<int, int>> {};
TEST_P(RoomsInTurn, HaveNamesBesideTheirThings) {
    world.add("<object position='0 2.2 -9.2' rotation='9.7 0 0'><Camera fieldOfView='30' nearest='0.5' farthest='200' "
              "background='sky'/><NASCameraControl/></object>");
    auto markers = world
                       .add("<object at='fill'><Canvas order='10'/><object at='fill'><ObjectMarkers "
                            "Marker='@Prefabs/UI/NAS/ObjectMarker'/></object></object>")
                       ->findBelow<ObjectMarkers>();
    auto boxOf = [](const Object& o) {
        return Rectangle{o.transform.worldPosition().xy() - o.transform.size() * 0.5f, o.transform.size()};
    };
    auto gapBetween = [](const Rectangle& a, const Rectangle& b) {
        Vector2 gap{std::max({a.min.x - b.max().x, b.min.x - a.max().x, 0.f}), std::max({a.min.y - b.max().y, b.min.y - a.max().y, 0.f})};
        return gap.length();
    };
    auto [width, first] = GetParam();
    screen().setPixels(width, 1080);
    auto* letters = std::getenv("TARNWICK_NAMES");
    if (letters) setReadingFont(letters);
    auto rooms = resourcesIn("Events", ".xml");
    std::erase_if(rooms, [](auto& path) { return path == "Events/Thing"; });
    for (std::size_t i = std::size_t(first); i < rooms.size(); i += 4) {
        auto& path = rooms[i];
        auto room = instantiate(loadTemplate(path));
        world.frames(2);
        markers->Clear();
        std::vector<std::pair<Ref<RoomThing>, Ref<Object>>> named;
        for (auto& thing : room->findAllBelow<RoomThing>()) {
            auto ruled = thing->object().get<Tarnwick::NAS::NASObject>();
            if (!ruled || !thing->IsShown()) continue;         // has no name on the screen
            named.emplace_back(thing, &markers->Add(thing, thing->name, ruled->TargetLocation())->object());
        }
        world.frames(120);
        if (letters) world.picture("names-" + room->name + "-" + std::to_string(width));
        for (auto& [thing, name] : named) {
            auto box = thing->Box(), label = boxOf(*name);
            float share = 0;
            for (auto& [_, other] : named) share = std::max(share, sharedArea(boxOf(*other), box) / (box.size.x * box.size.y));
            bool isAstray = std::ranges::any_of(named, [&](auto& other) {
                return other.first != thing && gapBetween(label, other.first->Box()) + 1 < gapBetween(label, box);
            });
            EXPECT_LT(share, 0.67f) << path << ": " << thing->id << " is hidden at screen width " << width;
            EXPECT_FALSE(isAstray) << path << ": the name of " << thing->id << " is nearer to another thing at screen width " << width;
            EXPECT_TRUE(label.min.x >= 0 && label.max().x <= float(width))
                << path << ": the name of " << thing->id << " is cut off at screen width " << width;
        }
        room->destroyNow();
    }
}
INSTANTIATE_TEST_SUITE_P(, RoomsInTurn, testing::Combine(testing::Values(1920, 1440), testing::Range(0, 4)));

// To make room for the verbs on the right, the room moves to the left on the screen. No face may then leave the screen or be covered by the
// hero's portrait in the lower left corner. Tablets have the least space.
TEST_F(Rooms, NoFaceIsCutOffOrBehindThePortraitWhileWordsAreOffered) {
    auto camera = world.add("<object position='0 2.2 -9.2' rotation='9.7 0 0'><Camera fieldOfView='30' nearest='0.5' farthest='200' "
                            "background='sky'/><NASCameraControl/></object>")->get<Tarnwick::NAS::NASCameraControl>();
    screen().setPixels(1440, 1080);
    camera->MakesRoomForWords = true;
    for (auto& path : resourcesIn("Events", ".xml")) {
        if (path == "Events/Thing") continue;
        auto room = instantiate(loadTemplate(path));
        world.frames(2);
        auto things = room->findAllBelow<RoomThing>();
        camera->FocusOnObject(&things.front()->object(), {});
        for (int i = 0; i < 20; ++i) world.step(0.1f);
        for (auto& thing : things) {
            if (!thing->IsShown() || !thing->Picture()->findBelow<Puppet>()) continue;
            auto box = thing->Box();
            Vector2 face{box.centre().x, box.max().y - box.size.y * 0.15f};
            EXPECT_TRUE(face.x > 60 && (face.x > 330 || face.y > 340)) << path << ": " << thing->id << " at " << face.x << " " << face.y;
        }
        room->destroyNow();
    }
}

// TARNWICK_ROOM=Chimney saves pictures of this room in all states of its main thing, such as build/pictures/room-Chimney-Parp.png.
TEST_F(Rooms, LookOfTheMainThingInAllItsStatesIsDrawnWithoutErrors) {
    std::string asked = std::getenv("TARNWICK_ROOM") ? std::getenv("TARNWICK_ROOM") : "Chimney";
    world.add("<object position='0 2.2 -9.2' rotation='9.7 0 0'><Camera fieldOfView='30' nearest='0.5' farthest='200' "
              "background='sky'/></object>");
    auto room = instantiate(loadTemplate("Events/" + asked));
    int states = 0;
    for (auto& state : room->findAllBelow<Tarnwick::NAS::StateBase>(Find::All)) {
        auto thing = state->object().findAbove<RoomThing>();
        if (!thing->HasState("Default")) continue;
        thing->SetState(state->GetStateID());
        world.frames(300);                     // until the reactions of the other things are over
        ++states;
        if (std::getenv("TARNWICK_ROOM")) world.picture("room-" + asked + "-" + state->GetStateID());
    }
    EXPECT_GE(states, 2);
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Rooms, ThingIsHiddenWhileThePictureOfAnotherThingShowsIt) {
    auto room = instantiate(loadTemplate("Events/LetterBox"));
    auto umbrella = room->find("UMBRELLA/UMBRELLA_LetterBox");
    room->find("LETTERBOX")->get<RoomThing>()->SetState("Wide");
    world.frames(60);
    EXPECT_FALSE(umbrella->isActive()) << "the letterbox's picture shows the umbrella now";
    world.frames(240);
    EXPECT_TRUE(umbrella->isActive());
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Rooms, NobodyStandsInTheRoomAndInThePictureOfAThing) {
    auto room = instantiate(loadTemplate("Events/LastWinter"));
    auto zorvath = room->find("Zorvath")->get<RoomThing>();
    auto winter = room->find("OLD_WINTER")->get<RoomThing>();
    winter->SetState("Sneeze");
    world.frames(60);
    EXPECT_FALSE(zorvath->IsShown());
    EXPECT_TRUE(winter->Picture()->findBelow<Puppet>()) << "the picture shows how Zorvath cheers";
    world.frames(240);
    EXPECT_TRUE(zorvath->IsShown());
    EXPECT_FALSE(winter->Picture()->findBelow<Puppet>());
}

}
