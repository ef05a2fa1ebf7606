// What the developers' scene shows over the game, and nobody else needs.
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/DeveloperView.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/space/Collider.h"
#include "game/Game.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/nas/room/Meanwhile.h"
#include "game/nas_1_5/street/NASEvent.h"

namespace {

// While a comic plays, the panel that is seen: its row in Panels.xml.
class ComicPanelName : public Component {
    void Step(float) override {
        auto theater = TheaterManager::Get();
        object().get<Label>()->text = theater ? theater->ActivePanelID() : "";
    }
    DESCRIBED(ComicPanelName);
};
DESCRIBE(ComicPanelName)

// The boxes in which something happens when the hero comes by: events, finds, obstacles. Switched on under F1.
class ZoneLines : public Component {
    void Created() override {
        auto& lines = world().part<DeveloperPanels>().lines;
        if (lines.empty()) lines.push_back({"zones", DrawAll});
    }

    static void DrawAll(const DeveloperPanels::Line& draw) {
        for (auto& zone : World::current().findAll<Collider>()) {
            if (zone->kind != ColliderKind::Zone) continue;
            auto [centre, size] = zone->box();
            Draw(
                zone->object(), size, [&, centre = centre](Vector3 fromMiddle) { return zone->transform().toWorld(centre + fromMiddle); },
                draw);
        }
        // Events in the street begin in the smaller one, and are left behind the larger one.
        for (auto& event : World::current().findAll<Tarnwick::NAS_1_5::NASEvent>())
            for (auto size : {event->Size_, event->SizeOnEntry_})
                Draw(
                    event->object(), {size.x, 0, size.y},
                    [&](Vector3 fromMiddle) { return event->transform().worldPosition() + fromMiddle; }, draw);
        for (auto& path : World::current().findAll<Tarnwick::NAS::MeanwhilePath>()) DrawPath(*path, draw);
    }

    // What goes on elsewhere: from point to point, and where somebody at each of them looks.
    static void DrawPath(const Tarnwick::NAS::MeanwhilePath& path, const DeveloperPanels::Line& draw) {
        Ref<Tarnwick::NAS::MeanwhilePoint> last;
        auto join = [&](Vector3 from, Vector3 to) {
            auto start = screen().toScreen(path.object(), from), end = screen().toScreen(path.object(), to);
            if (start && end) draw(*start, *end);
        };
        for (auto& point : path.MeanwhilePoints()) {
            if (!point) continue;
            auto here = point->transform().worldPosition();
            if (last) join(last->transform().worldPosition(), here);
            join(here, here + point->transform().worldRotation() * Vector3(0, 0, 4));
            last = point;
        }
    }

    template<class ToWorld> static void Draw(const Object& object, Vector3 size, ToWorld toWorld, const DeveloperPanels::Line& draw) {
        auto corner = [&](int number) {        // its three bits are left or right, down or up, near or far
            Vector3 half(number & 1 ? size.x : -size.x, number & 2 ? size.y : -size.y, number & 4 ? size.z : -size.z);
            return screen().toScreen(object, toWorld(half * 0.5f));
        };
        for (int from = 0; from < 8; ++from) for (int side : {1, 2, 4}) {
            auto start = corner(from), end = corner(from | side);
            if (!(from & side) && start && end) draw(*start, *end);
        }
    }
    DESCRIBED(ZoneLines);
};
DESCRIBE(ZoneLines)

}
