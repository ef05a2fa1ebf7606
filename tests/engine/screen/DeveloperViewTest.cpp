#include "engine/core/Describe.h"
#include "engine/core/ReadOnly.h"
#include "engine/screen/DeveloperView.h"
#include "engine/screen/Gpu.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

struct Engine : Component {
    int Speed = 3, Turns = 7;
    Ref<Object> Driver;
    std::string Cargo = "coal";
    int saves = 0;
    void Save() { ++saves; }
    void Stall() { throw std::runtime_error("no coal"); }
};
DESCRIBE(Engine, MEMBER(Speed), ReadOnlyAttribute(MEMBER(Turns)), MEMBER(Driver), OPERATION(Save), OPERATION(Stall), MEMBER(Cargo))

struct DeveloperViewTest : ::testing::Test {
    TestScreen world;
    std::unique_ptr<DeveloperView> view = DeveloperView::create(world);
    DeveloperView& panels = *view;
    void frame() {
        screen().draw(surface);
        gpu::drawInto(&surface);
        panels.draw(1920, 1080, 0.002f);
        world.frames();
    }
    void keepPicture(const std::string& name) {
        std::filesystem::create_directories(SOURCE_FOLDER "/build/pictures");
        writePng(SOURCE_FOLDER "/build/pictures/" + name + ".png", {1920, 1080, surface.pixels()});
    }

private:
    gpu::Surface surface{1920, 1080};
};

TEST_F(DeveloperViewTest, TakesTouchesOnItsPanelsOnlyWhileItIsShown) {
    world.add(TestScreen::read(SOURCE_FOLDER "/tests/engine/screen/Sample.xml"));
    logWarning("something to read");
    world.frames();
    frame();
    InputEvent press{.kind = InputEvent::Press, .position = {100, 1030}};
    EXPECT_FALSE(panels.take(press)) << "while the view is hidden, touches must reach the game";
    EXPECT_TRUE(panels.take({.kind = InputEvent::KeyPress, .text = "F1"}));
    frame();
    auto click = [&](Vector2 point) {
        panels.take({.kind = InputEvent::Move, .position = point});
        frame();
        for (auto kind : {InputEvent::Press, InputEvent::Release}) {
            EXPECT_TRUE(panels.take({.kind = kind, .position = point}));
            frame();
        }
    };
    click({30, 1080 - 74});                    // opens the sample, which lists its parts
    click({120, 1080 - 160});                  // selects one of the sample's parts
    keepPicture("developer-view");
}

TEST_F(DeveloperViewTest, ButtonsCallOperationsAndCopyOrDeleteObjects) {
    auto train = world.add("<object name='Train'><Engine Driver='Pim'/><object name='Pim'/></object>");
    world.frames();
    panels.take({.kind = InputEvent::KeyPress, .text = "F1"});
    frame();
    auto drag = [&](Vector2 from, Vector2 to) {
        using enum InputEvent::Kind;
        for (auto& [kind, place] : {std::pair{Move, from}, {Press, from}, {Move, to}, {Release, to}}) {
            panels.take({.kind = kind, .position = {place.x, 1080 - place.y}});
            frame();
        }
    };
    auto click = [&](Vector2 place) { drag(place, place); };
    constexpr Vector2 Add{1572, 76}, Delete{1610, 76}, Speed{1674, 245}, Turns{1674, 273}, Edit{1622, 301};
    constexpr Vector2 Save{1576, 330}, Stall{1575, 360};
    click({60, 80});                           // selects the train
    keepPicture("developer-buttons");
    auto engine = train->get<Engine>();
    for (auto setting : {Speed, Turns}) drag(setting, setting + Vector2{60, 0});
    EXPECT_GT(engine->Speed, 3);
    EXPECT_EQ(engine->Turns, 7) << "the view must not change this setting, because the game sets it";
    click(Save);
    click(Stall);
    click(Save);
    EXPECT_EQ(engine->saves, 2) << "a failing operation must not prevent others";
    auto trains = [&] { return world.findAll<Engine>().size(); };
    click(Add);
    EXPECT_EQ(trains(), 2u);
    click(Delete);
    EXPECT_EQ(trains(), 1u);
    EXPECT_TRUE(train) << "the copy was selected, so only the copy must be deleted";
    click({60, 80});
    click(Edit);                               // selects Pim
    click(Delete);
    EXPECT_TRUE(train && !engine->Driver);
}

TEST_F(DeveloperViewTest, KeysEditTexts) {
    auto train = world.add("<object name='Train'><Engine/></object>");
    world.frames();
    auto press = [&](const char* key) { panels.take({.kind = InputEvent::KeyPress, .text = key}); frame(); };
    auto release = [&](const char* key) { panels.take({.kind = InputEvent::KeyRelease, .text = key}); frame(); };
    auto click = [&](Vector2 place) {
        for (auto kind : {InputEvent::Move, InputEvent::Press, InputEvent::Release}) {
            panels.take({.kind = kind, .position = {place.x, 1080 - place.y}});
            frame();
        }
    };
    press("F1");
    click({60, 80});                           // selects the train
    click({1674, 390});                        // the text field
    press("Left Ctrl");                        // Ctrl and A select the text
    press("A");
    release("A");
    release("Left Ctrl");
    panels.take({.kind = InputEvent::Type, .text = "milk!"});
    frame();
    press("Backspace");
    release("Backspace");
    for (int i = 0; i < 5; ++i) frame();       // newer versions of Dear ImGui spread quick input over several frames
    keepPicture("developer-text");
    EXPECT_EQ(train->get<Engine>()->Cargo, "milk");
}

}
}
