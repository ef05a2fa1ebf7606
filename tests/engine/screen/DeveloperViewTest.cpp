#include "engine/screen/DeveloperView.h"
#include "engine/screen/Gpu.h"
#include "tests/engine/screen/TestScreen.h"
#include <gtest/gtest.h>

namespace engine {
namespace {

// To look at: build/pictures/developer-view.png
TEST(DeveloperView, ShowsTheChosenObjectsSettingsOverTheGame) {
    TestScreen world;
    DeveloperView panels(world);
    world.add(TestScreen::read(SOURCE_FOLDER "/tests/engine/screen/Sample.xml"));
    logWarning("something to read");
    world.frames();
    gpu::Surface surface(1920, 1080);
    auto frame = [&] {
        screen().draw(surface);
        gpu::drawInto(&surface);
        panels.draw(1920, 1080, 0.002f);
    };
    frame();
    InputEvent press{.kind = InputEvent::Press, .position = {100, 1030}};
    EXPECT_FALSE(panels.take(press)) << "while it is hidden, all goes to the game";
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
    click({30, 1080 - 74});                    // opens the sample
    click({120, 1080 - 160});                  // and chooses one of its parts
    std::filesystem::create_directories(SOURCE_FOLDER "/build/pictures");
    writePng(SOURCE_FOLDER "/build/pictures/developer-view.png", {1920, 1080, surface.pixels()});
}

}
}
