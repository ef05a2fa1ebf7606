// Components of the developers' scene that show information over the game.
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/DeveloperView.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/space/Collider.h"
#include "game/Game.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/nas/room/Meanwhile.h"
#include "game/tools/demo/Demos.h"
#include "game/tools/demo/Examples.h"
#include "game/tools/demo/RunAway.h"
#include "game/world/events/NASEventEdge.h"

namespace {

// While a comic plays, shows the id of the visible panel. The rows in Panels.xml that match this id say what the panel looks like.
class ComicPanelName : public Component {
    void Step(float) override {
        auto theater = TheaterManager::Get();
        object().get<Label>()->text = theater ? theater->ActivePanelID() : "";
    }
    DESCRIBED(ComicPanelName);
};
DESCRIBE(ComicPanelName)

// Copies the player's saved progress to EditorSaveData, so that developers can see it in the inspector (F1).
class ActiveSave : public Component {
    void Step(float) override {
        auto saves = UserSaveDataManager::Get();
        if (saves && saves->IsInitialize && world().part<DeveloperPanels>().areShown)
            object().get<EditorSaveData>()->data = saves->LoadedData();
    }
    DESCRIBED(ActiveSave);
};
DESCRIBE(ActiveSave)

// Draws the outlines of zones, in which something happens when the hero enters: events, collectables, obstacles. Also draws the places for
// props, and the routes of characters. Developers switch this on in the developer panels (F1).
class ZoneLines : public Component {
    void Created() override {
        auto& lines = world().part<DeveloperPanels>().lines;
        if (lines.empty()) lines.push_back({"zones", DrawAll});
    }

    using Line = std::function<void(Vector2 from, Vector2 to)>;

    static void DrawAll(const DeveloperPanels::Line& line) {
        auto in = [&](Colour colour) -> Line { return [&line, colour](Vector2 from, Vector2 to) { line(from, to, colour); }; };
        auto draw = in({0, 0.6f, 0.35f});
        for (auto& zone : World::current().findAll<Collider>()) {
            auto event = zone->object().get<NASEventEdge>();
            auto [centre, size] = zone->box();
            if (zone->kind == ColliderKind::Zone && !(event && event->DisableGizmos_))
                Draw(zone->object(), centre, size, event ? in(event->Color_) : draw);
        }
        for (auto& place : World::current().findAll<TheaterComicPropSlot>()) {
            constexpr float smallThing = 330;  // height of the drawing of a small prop, in units
            float side = PropSizes::GetFootprintSize(place->PropFootprint), height = PropSizes::GetHeightSize(place->PropHeight);
            if (height > 0) Draw(place->object(), {0, height * smallThing / 2, 0}, Vector3(side, height, side) * smallThing, draw);
        }
        for (auto& path : World::current().findAll<Tarnwick::NAS::MeanwhilePath>()) DrawPath(*path, draw);
        for (auto& chase : World::current().findAll<DemoRunAwayEvent>()) if (chase->DrawGizmos_) DrawRoute(*chase, line);
        for (auto& lookout : World::current().findAll<Velmo::Testing::ObscuredCamera>())
            for (auto& ray : lookout->Rays()) DrawRay(lookout->object(), ray.end, ray.isAboveBuilding ? in({0, 0.2f, 1}) : draw);
    }

    // Draws a MeanwhilePath, which is the route of a character during an event: lines from point to point, and the direction of each point.
    static void DrawPath(const Tarnwick::NAS::MeanwhilePath& path, const Line& draw) {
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

    // Draws the route of a character that runs away: from the position of the DemoRunAwayEvent through all points at which the character
    // waits.
    static void DrawRoute(const DemoRunAwayEvent& chase, const DeveloperPanels::Line& line) {
        constexpr Colour way{1, 0, 0}, point{0, 0.2f, 1};
        const Object* last = &chase.object();
        for (auto& next : chase.RoutePoints()) {
            auto from = screen().toScreen(*last, last->transform.worldPosition());
            auto to = screen().toScreen(*next, next->transform.worldPosition());
            if (from && to) line(*from, *to, way);
            Draw(*next, {}, {2, 2, 2}, [&](Vector2 a, Vector2 b) { line(a, b, point); });
            last = &*next;
        }
    }

    // Draws only the lowest 5 units of a ray, because the ray starts above the camera.
    static void DrawRay(const Object& object, Vector3 end, const Line& draw) {
        auto from = screen().toScreen(object, end + Vector3(0, 5, 0)), to = screen().toScreen(object, end);
        if (from && to) draw(*from, *to);
    }

    static void Draw(const Object& object, Vector3 centre, Vector3 size, const Line& draw) {
        auto corner = [&](int number) {        // bits of `number`: 1 = right, 2 = top, 4 = far; otherwise left, bottom, near
            Vector3 half(number & 1 ? size.x : -size.x, number & 2 ? size.y : -size.y, number & 4 ? size.z : -size.z);
            return screen().toScreen(object, object.transform.toWorld(centre + half * 0.5f));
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
