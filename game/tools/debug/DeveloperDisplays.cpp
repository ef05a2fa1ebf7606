// Components of the developers' scene that show information over the game.
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/DeveloperView.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "engine/space/Collider.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/Panel/TheaterComicSlots.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/kernel/CatmullRomSpline.h"
#include "game/nas/room/Meanwhile.h"
#include "game/tools/demo/Demos.h"
#include "game/tools/demo/Examples.h"
#include "game/tools/demo/RunAway.h"
#include "game/world/events/NASEventEdge.h"
#include "game/world/mapgen/PlaySet.h"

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
// props, curves, the routes of characters, and how a generated city was planned. Developers switch this on in the developer panels (F1).
class ZoneLines : public Component {
    void Created() override {
        auto& lines = world().part<DeveloperPanels>().lines;
        if (lines.empty()) lines.push_back({"zones", DrawAll});
    }

    using Line = std::function<void(Vector2 from, Vector2 to)>;
    using Pen = std::function<Line(Colour)>;
    static constexpr Colour green{0, 0.6f, 0.35f}, red{1, 0, 0}, blue{0, 0.2f, 1}, white{1, 1, 1}, black{0, 0, 0}, magenta{1, 0, 1};

    static void DrawAll(const DeveloperPanels::Line& line) {
        Pen in = [&](Colour colour) -> Line { return [&line, colour](Vector2 from, Vector2 to) { line(from, to, colour); }; };
        auto draw = in(green);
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
        for (auto& path : World::current().findAll<Tarnwick::NAS::MeanwhilePath>()) DrawPath(*path, in);
        for (auto& curve : World::current().findAll<CatmullRomSpline>()) DrawCurve(*curve, in);
        for (auto& place : World::current().findAll<Tarnwick::MapGenerator::MapObject>()) {
            bool isProp = place->Type_ == Tarnwick::MapGenerator::POIType::Prop;
            Draw(place->object(), {}, {1, 1, 1}, in(isProp ? green : magenta));
            if (isProp) DrawLine(place->object(), {}, {0, 0, 1}, in(green));
        }
        if (auto maps = Tarnwick::MapGenerator::MapGenerationController::Get())
            for (auto& row : maps->Scan()) for (auto& square : row)
                if (square.Point != Vector3()) Draw(maps->object(), square.Point, {1, 1, 1}, in(square.IsPath ? black : white));
        for (auto& chase : World::current().findAll<DemoRunAwayEvent>()) if (chase->DrawGizmos_) DrawRoute(*chase, line);
        for (auto& lookout : World::current().findAll<Velmo::Testing::ObscuredCamera>())
            for (auto& ray : lookout->Rays()) DrawRay(lookout->object(), ray.end, ray.isAboveBuilding ? in(blue) : draw);
    }

    // Draws a line between two points in the object's own coordinates.
    static void DrawLine(const Object& object, Vector3 from, Vector3 to, const Line& draw) {
        auto start = screen().toScreen(object, object.transform.toWorld(from));
        auto end = screen().toScreen(object, object.transform.toWorld(to));
        if (start && end) draw(*start, *end);
    }

    // Draws a MeanwhilePath, which is the route of a character during an event: lines from point to point, and the direction of each point.
    // The first point is green, the last one red.
    static void DrawPath(const Tarnwick::NAS::MeanwhilePath& path, const Pen& in) {
        auto& points = path.MeanwhilePoints();
        Ref<Tarnwick::NAS::MeanwhilePoint> last;
        for (auto& point : points) {
            if (!point) continue;
            auto& object = point->object();
            if (last) DrawLine(object, {}, object.transform.toLocal(last->transform().worldPosition()), in(white));
            DrawLine(object, {}, {0, 0, 4}, in(blue));
            Draw(object, {}, {1, 1, 1}, in(!last ? green : point == points.back() ? red : white));
            last = point;
        }
    }

    static void DrawCurve(const CatmullRomSpline& curve, const Pen& in) {
        auto& object = curve.object();
        auto samples = curve.Samples();
        for (std::size_t i = 0; i < samples.size(); ++i) {
            auto from = screen().toScreen(object, samples[i]), to = screen().toScreen(object, samples[(i + 1) % samples.size()]);
            if (from && to) in(green)(*from, *to);
        }
        for (auto& point : curve.ControlPoints()) if (point) Draw(*point, {}, {4, 4, 4}, in(black));
    }

    // Draws the route of a character that runs away: from the position of the DemoRunAwayEvent through all points at which the character
    // waits.
    static void DrawRoute(const DemoRunAwayEvent& chase, const DeveloperPanels::Line& line) {
        const Object* last = &chase.object();
        for (auto& next : chase.RoutePoints()) {
            auto from = screen().toScreen(*last, last->transform.worldPosition());
            auto to = screen().toScreen(*next, next->transform.worldPosition());
            if (from && to) line(*from, *to, red);
            Draw(*next, {}, {2, 2, 2}, [&](Vector2 a, Vector2 b) { line(a, b, blue); });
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
