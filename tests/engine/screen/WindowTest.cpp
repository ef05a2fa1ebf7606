#include "engine/core/Describe.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "tests/engine/screen/TestScreen.h"
#include <SDL.h>
#include <chrono>
#include <cstdlib>
#include <gtest/gtest.h>

namespace engine {
namespace {

std::vector<std::string> callLog;

struct TimesSeen : Graphic {
    void draw(Painter&) const override { ++times; }
    static inline int times = 0;
    DESCRIBED(TimesSeen);
};
DESCRIBE(TimesSeen, BASE(Graphic))

struct Listener : Component {
    void Paused(bool isPaused) override { callLog.push_back(isPaused ? "paused" : "back"); }
    void Quitting() override { callLog.push_back("quitting"); }
    DESCRIBED(Listener);
};
DESCRIBE(Listener)

void push(SDL_Event e) { SDL_PushEvent(&e); }
SDL_Event windowEvent(Uint8 what) {
    SDL_Event e{};
    e.type = SDL_WINDOWEVENT;
    e.window.event = what;
    return e;
}
SDL_Event finger(Uint32 type, SDL_FingerID id, float x, float y) {
    SDL_Event e{};
    e.type = type;
    e.tfinger.fingerId = id;
    e.tfinger.x = x;
    e.tfinger.y = y;
    return e;
}

TEST(Window, StartsInFullScreenAndRemembersAChangeToAWindow) {
    TestScreen world;                          // creates the invisible display whose size is read below
    SDL_Rect display;
    SDL_GetDisplayBounds(0, &display);
    auto press = [](SDL_Keycode code, int mod) {
        SDL_Event e{};
        e.type = SDL_KEYDOWN;
        e.key.keysym.sym = code;
        e.key.keysym.mod = Uint16(mod);
        return e;
    };
    for (bool isFull : {true, false}) {
        Window window(world, {.width = 4000, .height = 3000});
        EXPECT_EQ(window.isFullScreen(), isFull) << "the window must start as it was when it was closed";
        if (isFull) {
            push(press(SDLK_RETURN, KMOD_LALT));
            push({.type = SDL_QUIT});
            window.run();
        }
        EXPECT_FALSE(window.isFullScreen());
        int width = 0, height = 0;
        SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
        EXPECT_LE(width, display.w);
        EXPECT_LE(height, display.h);
    }
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
}

// A window can be narrow, for example if it fills half of a display. The game then shows bars above and below its picture. Otherwise, the
// sides of each page would be cut off.
TEST(Window, NarrowWindowsHaveBarsAboveAndBelowThePicture) {
    TestScreen world(800, 1000);               // the picture between the bars is 600 pixels high
    std::vector<Vector2> touched;
    world.window.onInput = [&](const InputEvent& e) { touched.push_back(e.position); };
    EXPECT_NEAR(screen().size().x, 1440, 4);
    float width = screen().size().x;
    for (float y : {0.5f, 0.2f, 0.8f, 0.f, 1.f}) push(finger(SDL_FINGERDOWN, 1, 1, y));
    push({.type = SDL_QUIT});
    world.window.run();
    ASSERT_EQ(touched.size(), 5u);
    float expected[] = {540, 1080, 0, 1080, 0};
    for (std::size_t i = 0; i < 5; ++i) {
        EXPECT_NEAR(touched[i].x, width, 1);
        EXPECT_NEAR(touched[i].y, expected[i], 3) << "a touch in a bar must count as one at the picture's edge";
    }
}

// Buttons react only to the left mouse button, which has the number 0 like a finger.
TEST(Window, TheLeftMouseButtonCountsAsATouch) {
    TestScreen world(1600, 800);
    std::vector<int> buttons;
    world.window.onInput = [&](const InputEvent& e) { if (e.kind == InputEvent::Press) buttons.push_back(e.button); };
    for (int button : {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT}) {
        SDL_Event e{};
        e.type = SDL_MOUSEBUTTONDOWN;
        e.button.button = Uint8(button);
        push(e);
    }
    push({.type = SDL_QUIT});
    world.window.run();
    EXPECT_THAT(buttons, testing::ElementsAre(0, 1));
}

TEST(Window, ForwardsTouchesAndReportsPausingAndQuitting) {
    TestScreen world(1600, 800);
    callLog.clear();
    world.add("<object><Listener/></object>");
    world.window.onInput = [](const InputEvent& e) {
        const char* kinds[] = {"press", "move", "release", "cancel", "scroll", "key", "key up", "type"};
        auto number = [](auto n) { return " " + std::to_string(int(n)); };
        callLog.push_back(kinds[e.kind] + number(e.pointer) + number(e.position.x) + number(e.position.y) + e.text);
    };
    push(finger(SDL_FINGERDOWN, 70, 0.5f, 0.25f));
    push(finger(SDL_FINGERDOWN, 0, 0, 1));
    push(finger(SDL_FINGERUP, 70, 0.5f, 0));
    push(finger(SDL_FINGERDOWN, 71, 0.5f, 0));
    push(windowEvent(SDL_WINDOWEVENT_MINIMIZED));
    push(windowEvent(SDL_WINDOWEVENT_RESTORED));
    push(windowEvent(SDL_WINDOWEVENT_MINIMIZED));
    push(finger(SDL_FINGERDOWN, 72, 0, 0));
    push({.type = SDL_QUIT});
    world.window.run();
    EXPECT_THAT(callLog, testing::ElementsAre("press 1 1080 810", "press 2 0 0", "release 1 1080 1080", "press 1 1080 1080",
        "paused", "back", "paused", "back", "press 3 0 1080", "paused", "quitting"));
}

// With some settings of the driver, nothing makes the game wait for the display. The invisible display never does.
TEST(Window, DrawsNoMoreFramesThanTheDisplayShowsIfTheGraphicsChipDoesNotWait) {
    using Time = std::chrono::steady_clock;
    setenv("TARNWICK_CHIP", "1", true);
    TestScreen world;
    unsetenv("TARNWICK_CHIP");
    int frames = 0;
    world.at(Phase::Drawing, [&, end = Time::now() + std::chrono::milliseconds(500)](float) {
        ++frames;
        if (Time::now() > end) world.quit();
    });
    world.window.run();
    EXPECT_LE(frames, 35);
}

TEST(Window, DrawsRarelyWithoutInputAndAtOnceAfterAChange) {
    TestScreen world;
    world.host.build = Build::Release;         // only release builds skip frames without changes
    Window window(world, {.width = 640, .height = 480});
    world.part<FrameRate>().maxAtRest = 30;
    world.add("<object><Canvas/><object><TimesSeen/></object><object name='News' active='false'/></object>");
    auto timesDrawnIn = [&](int frames) {
        int before = TimesSeen::times;
        while (frames-- > 0) {
            world.step(0.1f, 0.1f);
            world.part<FrameRate>().addFrame(false);
        }
        return TimesSeen::times - before;
    };
    auto rest = [&] {
        world.step(0.1f, 70);
        timesDrawnIn(40);
        while (!timesDrawnIn(1)) {}            // runs single frames until one of them is drawn
    };
    rest();
    EXPECT_EQ(timesDrawnIn(30), 3);
    scenes().find("News")->setActive(true);
    EXPECT_EQ(timesDrawnIn(1), 1);
    rest();
    window.onInput({.kind = InputEvent::Press});
    EXPECT_EQ(timesDrawnIn(5), 5);
    window.onInput({.kind = InputEvent::Release});
    timesDrawnIn(1);
    rest();
    int before = TimesSeen::times;
    push(windowEvent(SDL_WINDOWEVENT_EXPOSED));
    push({.type = SDL_QUIT});
    window.run();
    EXPECT_EQ(TimesSeen::times, before + 1) << "the window must be drawn when it is uncovered";
}

}
}
