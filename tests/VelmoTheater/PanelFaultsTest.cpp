// Looks at all panels of the card game as a comic artist would: no face is cut off or covered, no bubble leaves the picture, all
// words fit. A fair sample each time; TARNWICK_PANELS=everybody looks at every panel with every hero, and takes minutes.
#include "engine/screen/Camera.h"
#include "engine/screen/Label.h"
#include "engine/screen/Puppet.h"
#include "tests/VelmoTheater/CardPanel.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "tests/VelmoTheater/CastOfPanels.h"
#include "tests/engine/screen/TestScreen.h"

namespace {

struct Face { std::string who; Vector2 at; float radius; };

Rectangle onStage(const Transform& stage, const Transform& from, const Rectangle& room) {
    Vector2 low = stage.toLocal(from.toWorld(Vector3(room.min))).xy(), high = stage.toLocal(from.toWorld(Vector3(room.max()))).xy();
    return {{std::min(low.x, high.x), std::min(low.y, high.y)}, {std::abs(high.x - low.x), std::abs(high.y - low.y)}};
}

float distance(const Rectangle& room, Vector2 point) {
    Vector2 nearest{std::clamp(point.x, room.min.x, room.max().x), std::clamp(point.y, room.min.y, room.max().y)};
    return (point - nearest).length();
}

// What every screen shows of a panel.
constexpr Rectangle picture{{-720, -540}, {1440, 1080}};

std::vector<std::string> faultsOf(TheaterActiveComicPanel& panel) {
    std::vector<std::string> faults;
    auto& stage = panel.object().find("Stage")->transform;
    std::vector<Face> faces;
    for (auto& puppet : panel.object().findAllBelow<Puppet>()) {
        auto head = puppet->object().find("Head");
        if (!head || puppet->isFromBehind) continue;           // that is hair, not a face
        auto& place = head->transform;
        float height = puppet->transform().rectangle().size.y;
        Vector2 at = stage.toLocal(place.worldPosition()).xy();
        float radius = (stage.toLocal(place.toWorld(Vector3(0, height * 0.12f, 0))).xy() - at).length();
        faces.push_back({puppet->figure, at, radius});
        Rectangle inside{picture.min + Vector2{radius, radius} * 0.8f, picture.size - Vector2{radius, radius} * 1.6f};
        if (distance(inside, at) > 0) faults.push_back("the face of " + puppet->figure + " is cut off");
    }
    std::vector<Rectangle> bodies;
    for (auto& bubble : panel.object().findAllBelow<TheaterPanelSpeechBubble>()) {
        auto body = onStage(stage, bubble->transform(), bubble->Body());
        auto label = bubble->object().findBelow<Label>();
        std::string words = "\"" + label->text + "\"";
        if (!picture.contains(body.min) || !picture.contains(body.max())) faults.push_back(words + " leaves the picture");
        for (auto& face : faces) if (distance(body, face.at) < face.radius * 0.9f) faults.push_back(words + " covers the face of " + face.who);
        for (auto& other : bodies) if (std::min(body.max().x, other.max().x) - std::max(body.min.x, other.min.x) > 12 && std::min(body.max().y, other.max().y) - std::max(body.min.y, other.min.y) > 12) faults.push_back(words + " lies on another bubble");
        bodies.push_back(body);
        auto room = label->transform().rectangle().size;
        Vector2 needed = label->naturalSize(room.x);
        if (needed.x > room.x + 2 || needed.y > room.y + 2) faults.push_back(words + " doesn't fit");
    }
    return faults;
}

TEST(PanelFaults, NoFaceIsCutOffOrCoveredAndAllWordsFit) {
    TestScreen world;
    useResources(world);
    std::string asked = std::getenv("TARNWICK_PANELS") ? std::getenv("TARNWICK_PANELS") : "";
    std::vector<std::string> heroes;
    for (auto hero : valuesOf<QuenorHeroID>()) if (hero < QuenorHeroID::vantor) heroes.emplace_back(nameOf(hero));
    int panels = 0, bad = 0;
    std::map<std::string, int> kinds;
    for (auto& [id, casts] : castOfPanels())
        for (auto& cast : casts)
            for (std::size_t hero = 0; hero < (asked == "everybody" ? heroes.size() : 1); ++hero) {
                std::vector<std::string> actors{heroes[(std::size_t(panels) * 5 + hero) % heroes.size()]};
                actors.insert(actors.end(), cast.begin(), cast.end());
                auto panel = TheaterActiveComicPanel::Load(cardPanel(id, actors), nullptr, true, unsigned(panels) + 1);
                panel->object().setActive(true);
                panel->RefreshPanelWritersTool();
                panel->GetDialogHandler().ShowAllDialogue();
                panel->Rest();
                world.frames(3);
                panel->Rest();
                world.frames(3);
                ++panels;
                auto faults = faultsOf(*panel);
                bad += !faults.empty();
                std::string who;
                for (auto& actor : actors) who += " " + actor;
                for (auto& fault : faults) ADD_FAILURE() << id << who << ": " << fault;
                panel->object().destroyNow();
            }
    std::cout << bad << " of " << panels << " panels have faults\n";
    EXPECT_THAT(world.errors(), ::testing::IsEmpty());
}

}
