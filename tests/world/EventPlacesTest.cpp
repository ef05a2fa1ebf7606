// Tests events that are so close together that the hero reaches the next one before leaving the last one.
#include "engine/screen/Label.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/world/events/EventMarkers.h"
#include "game/world/events/MissionSystemView.h"
#include "game/world/player/VelmoPlayerController.h"
#include "tests/world/CityWalk.h"
#include <cmath>

namespace {

using namespace Tarnwick::MissionSystem;
using Tarnwick::PlayerController::VelmoPlayerController;

struct EventPlaces : CityWalk {
    EventController& events = MissionController::Get()->EventController();
    Ref<VelmoPlayerController> hero = VelmoPlayerController::Get();

    Ref<EventMarker> at(float x) const {
        for (auto& marker : game.findAll<EventMarker>()) if (std::abs(marker->transform().worldPosition().x - x) < 0.3f) return marker;
        return nullptr;
    }
    // Spawns the events again and again until there is one at each of these places, because the game chooses the places at random.
    bool place(std::vector<const char*> ids, std::vector<float> places) {
        auto isTaken = [&] { return std::ranges::all_of(places, [&](float x) { return bool(at(x)); }); };
        for (int i = 0; i < 80 && !isTaken(); ++i) {
            events.InitialiseOnboarding();
            game.run(0.1);
            for (auto* id : ids) events.SpawnEventByID(id, false);
            game.run(0.1);
        }
        return isTaken();
    }
    void walk(Vector3 to) {
        hero->SetTarget(to, {});
        game.run(3);
    }
};

TEST_F(EventPlaces, WalkingToANeighbouringEventActivatesItAndShowsItsCard) {
    ASSERT_TRUE(place({"S_001_A", "G_002"}, {-22.6f, -27}));
    hero->Teleport(at(-22.6f)->transform().worldPosition());
    game.run(1.5);
    for (float x : {-27.f, -22.6f}) {
        walk(at(x)->transform().worldPosition());
        ASSERT_EQ(events.ActiveEventID(), at(x)->GetEventID());
        EXPECT_EQ(game.findAll<EventCard>().at(0)->Goal_->text, events.ActiveEvent()->EventExpositionText.str());
    }
}

TEST_F(EventPlaces, EventIsActiveAgainAfterAVisitToAnOverlappingStreetEvent) {
    ASSERT_TRUE(place({"A_111_A", "G_111"}, {13.4f}));
    auto marker = at(13.4f)->transform().worldPosition();
    hero->Teleport(marker);
    game.run(1.5);
    walk({14.2f, 0, 1.65f});
    EXPECT_NE(events.ActiveEventID(), at(13.4f)->GetEventID());
    hero->Active();
    walk(marker);
    EXPECT_EQ(events.ActiveEventID(), at(13.4f)->GetEventID());
}

}
