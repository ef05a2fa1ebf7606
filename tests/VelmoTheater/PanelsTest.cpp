#include "engine/resources/Resources.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "game/NAS_PickACard/Controller/DesignerDataFiles.h"
#include "game/VelmoTheater/Panel/CardPanel.h"
#include "game/VelmoTheater/Panel/ComicPage.h"
#include "game/VelmoTheater/Panel/Entrance.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/Panel/TheaterPanelSpeechBubble.h"
#include "tests/engine/screen/TestScreen.h"
#include "tests/ui/Legibility.h"
#include <sstream>

namespace {

using ::testing::IsEmpty;

struct Panels : ::testing::Test {
    TestScreen world;
    Panels() { useResources(world); }

    Ref<TheaterActiveComicPanel> show(const std::string& panelId, const std::vector<std::string>& actors) { return show(cardPanel(panelId, actors)); }
    Ref<TheaterActiveComicPanel> show(const Tarnwick::MissionSystem::ComicPanel& what) {
        auto stage = TheaterActiveComicPanel::Load(what, nullptr);
        stage->ShowPanel(true);
        stage->GetDialogHandler().ShowAllDialogue();
        return stage;
    }

    // Whom the panel is about, or somebody.
    static std::vector<std::string> actorsFor(const std::string& id, const std::string& hero) {
        auto who = id.substr(6, id.find('_', 6) - 6);
        bool isThing = id.find("Thing") != id.npos || id.starts_with("Panel_Use_") || id == "Panel_Use";
        if (!hasResource("VelmoTheater/Props/" + who, ".xml") && !hasResource("VelmoTheater/Characters/" + who + "_Theatre_Rig", ".xml")) who = isThing ? "Kettle" : "Grizzle";
        if (id.starts_with("Panel_Give")) return {hero, who, "Cake"};
        return {hero, who};
    }
};

TEST_F(Panels, EveryPanelOfTheCardGameHasAStageWithRoomForAllItsLines) {
    using namespace Tarnwick::NASPickACard;
    for (auto& [id, panel] : Controller::VARORAPanelCollectionController::LoadData().CardCollection) {
        auto stage = show(id, actorsFor(id, "tovira"));
        EXPECT_EQ(stage->GetDialogHandler().BubbleCount(), int(panel->Dialogs.size())) << id;
        stage->object().destroyNow();
    }
    for (auto& [id, target] : Controller::TargetCardsController::LoadData().CardCollection) {
        auto who = id.substr(id.find('_') + 1);
        EXPECT_TRUE(hasResource("VelmoTheater/Props/" + who, ".xml") || hasResource("VelmoTheater/Characters/" + who + "_Theatre_Rig", ".xml")) << "nobody plays " << id;
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

TEST_F(Panels, AllTheirLinesCanBeRead) {
    using namespace Tarnwick::NASPickACard;
    auto tables = Controller::VARORAPanelCollectionController::LoadData();
    for (auto letters : {"OpenDyslexic", "Andika"}) {
        setReadingFont(letters);
        for (auto& [id, panel] : tables.CardCollection) {
            auto stage = show(id, actorsFor(id, "tovira"));
            world.frames(12, 0.05f);                           // until the bubbles have grown
            for (auto& [bubble, fault] : illegible(stage->object())) ADD_FAILURE() << id << ", " << letters << ": " << bubble << " " << fault;
            stage->object().destroyNow();
        }
    }
}

TEST_F(Panels, WordsStayWithinTheirBubblesPlace) {
    auto stage = show("Panel_Thief_Friend", {"tovira", "Thief"});
    for (auto* words : {"No.", "Hullabalooooooooooooooooo!", "I have been looking for this shoe since Tuesday, and now that I have found it, I can't find the other one, which is a pity."}) {
        for (auto& bubble : stage->object().findAllBelow<TheaterPanelSpeechBubble>()) {
            bubble->SetText(words);
            bubble->sinks = 0;
            world.frames(3);
            auto room = bubble->transform().rectangle();
            auto label = bubble->object().findBelow<Label>();
            Vector2 needed = label->naturalSize(label->transform().rectangle().size.x + 1);
            EXPECT_LE(label->transform().rectangle().size.x, room.size.x) << words;
            EXPECT_LE(std::min(needed.y, label->transform().rectangle().size.y), room.size.y) << words;
        }
    }
}

TEST_F(Panels, ThingsEndWhereTheirTemplateShowsThem) {
    auto thing = world.add("<object position='10 20' scale='2 2 1'><Entrance at='0.2' from='-500 0' arc='90' scale='0' turn='180' wobbles='0.2' shakes='9'/></object>");
    EXPECT_LT(thing->transform.position().x, -400);
    world.frames(10);
    EXPECT_EQ(thing->transform.scale().x, 0);
    world.frames(90);
    EXPECT_EQ(thing->transform.position(), Vector3(10, 20));
    EXPECT_EQ(thing->transform.scale(), Vector3(2, 2, 1));
    thing->get<Entrance>()->Play();
    EXPECT_EQ(thing->transform.scale().x, 0);
    thing->get<Entrance>()->Rest();
    EXPECT_EQ(thing->transform.position(), Vector3(10, 20));
}

TEST(ComicPage, PanelsNeverLieOnEachOther) {
    for (Vector2 size : {Vector2{1920, 1080}, Vector2{1440, 1080}, Vector2{2520, 1080}})
        for (int count = 1; count <= ComicPage::MostPanels; ++count) {
            auto places = ComicPage::PlacesFor(count, size);
            ASSERT_EQ(int(places.size()), count);
            for (auto& a : places) {
                EXPECT_TRUE(Rectangle({0, 0}, size).contains(a.min) && Rectangle({0, 0}, size).contains(a.max()));
                for (auto& b : places) { EXPECT_TRUE(&a == &b || a.max().x < b.min.x || b.max().x < a.min.x || a.max().y < b.min.y || b.max().y < a.min.y); }
            }
        }
}

// ---- for eyes, in build/pictures/

// bubbles.png: all styles.
TEST_F(Panels, Bubbles) {
    auto page = world.add("<object at='fill'><Canvas/><Image colour='sky'/></object>");
    int i = 0;
    for (auto style : valuesOf<QuenorSpeechBubbleType>()) {
        std::string name(nameOf(style));
        auto place = world.add("<object size='300 250'/>");
        place->setParent(page);
        place->transform.setPosition(Vector2{-790.f + 316 * float(i % 6), 340.f - 330 * float(i / 6)});
        auto bubble = instantiate(loadTemplate("VelmoTheater/SpeechBubbles/TheaterSpeechBubble" + name), place)->get<TheaterPanelSpeechBubble>();
        bubble->SetText(style == QuenorSpeechBubbleType::Rough ? "BOING!" : "I am " + name + ".");
        bubble->hugs = {};
        ++i;
    }
    world.frames(60);
    world.picture("bubbles");
    EXPECT_THAT(world.errors(), IsEmpty());
}

// sentence-well.png, sentence-badly.png: "Tovira bravely throws a jelly at the thief", and what came of it.
TEST_F(Panels, ASentence) {
    using Style = QuenorSpeechBubbleType;
    auto well = cardPanel("ComicPanel_Throw_Success", {"tovira", "Thief", "Jelly"}), badly = cardPanel("ComicPanel_Throw_Fail", {"tovira", "Thief", "Jelly"});
    well.ComicPanelDialogCollection = {{0, 0, "Tovira bravely throws a jelly at the thief.", Style::Caption}, {1, 0, "Cherry! My favourite.", Style::Default}};
    badly.ComicPanelDialogCollection = {{0, 0, "Tovira bravely throws a jelly at the thief.", Style::Caption}, {1, 0, "Nearly!", Style::Default}};
    for (auto& [name, panel] : {std::pair{"sentence-well", well}, {"sentence-badly", badly}}) {
        auto stage = show(panel);
        world.frames(120);
        world.picture(name);
        stage->object().destroyNow();
    }
    EXPECT_THAT(world.errors(), IsEmpty());
}

// TARNWICK_PANELS="Panel_Throw tovira Thief; ..." draws each alone, in its middle and at rest; TARNWICK_PANELS=all draws all of
// them, sixteen to a sheet.
TEST_F(Panels, AskedFor) {
    std::string asked = std::getenv("TARNWICK_PANELS") ? std::getenv("TARNWICK_PANELS") : "Panel_Thief_Hit tovira Thief";
    if (asked != "all") {
        std::istringstream all(asked);
        for (std::string one; std::getline(all, one, ';');) {
            std::istringstream words(one);
            std::string id;
            words >> id;
            auto stage = show(id, {std::istream_iterator<std::string>(words), {}});
            world.frames(24);
            world.picture("panel-" + id + "-begins");
            world.frames(90);
            world.picture("panel-" + id);
            stage->object().destroyNow();
        }
        return;
    }
    const char* heroes[] = {"tovira", "quarrix", "belvane", "nimbrel", "dorrant", "lumira", "jorrun", "kestro"};
    auto ids = resourcesIn("VelmoTheater/VelmoPACTheater", ".xml");
    Ref<Object> sheet;
    for (std::size_t i = 0; i < ids.size(); ++i) {
        if (i % 16 == 0) (sheet = world.add("<object at='fill'><Canvas order='100'/><Image colour='ink'/></object>"))->setActive(false);
        auto id = ids[i].substr(ids[i].rfind('/') + 1);
        auto stage = show(id, actorsFor(id, heroes[i % std::size(heroes)]));
        world.frames(90);
        auto photo = world.add("<object size='478 268'><Image/></object>");
        photo->get<Image>()->drawing = stage->Photograph(960, 540);
        photo->setParent(sheet);
        photo->transform.setPosition(Vector2{-720.f + 480 * float(i % 4), 405.f - 270 * float(i % 16 / 4)});
        stage->object().destroyNow();
        if (i % 16 < 15 && i + 1 < ids.size()) continue;
        sheet->setActive(true);
        world.picture("panels-" + std::to_string(i / 16 + 1));
        sheet->destroyNow();
    }
}

}
