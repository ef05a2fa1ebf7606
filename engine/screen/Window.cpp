#include "engine/screen/Window.h"
#include "engine/core/World.h"
#include "engine/screen/DeveloperView.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Mouse.h"
#include "engine/screen/Rest.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TextLayout.h"
#include "engine/system/Preferences.h"
#include <SDL.h>
#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <thread>
#include <utility>
#include <vector>

namespace engine {
namespace {

[[noreturn]] void fail(const char* what) { throw std::runtime_error(std::string(what) + ": " + SDL_GetError()); }

constexpr const char* fullScreen = "IsFullScreen";           // a preference

void askForGraphics() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);                 // the screen has a picture of its own, with depth
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
}

}

struct Window::System {
    World& world;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    int width = 0, height = 0;                 // when it first doesn't fill the screen
    bool wasMadeFull = false;
    bool isHidden = false, isAway = false;
    std::unique_ptr<DeveloperView> panels;     // in development builds
    float busySeconds = 0;                     // of the last frame
    bool isShown = false;                      // the window shows the last frame as it is
    int bar = 0;                               // pixels above and below the screen, which stay dark
    std::vector<SDL_FingerID> fingers;         // by pointer number; -1: free
    std::function<bool()> isCalled;
    Uint32 nextCall = 0;                       // when to ask again

    explicit System(World& world) : world(world) {}

    ~System() {
        if (context) {
            gpu::end();
            SDL_GL_DeleteContext(context);
        }
        if (window) SDL_DestroyWindow(window);         // SDL itself stays ready for the next one
    }

    void open(const Options& options) {
        askForGraphics();
        Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
        width = options.width;
        height = options.height;
        SDL_Rect room, whole{0, 0, width, height};             // without the system's bars, and with them
        if (options.isHidden) flags |= SDL_WINDOW_HIDDEN;
        else if (preferences().number(fullScreen, 1)) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
        if (!options.isHidden && !SDL_GetDisplayUsableBounds(0, &room)) {
            constexpr int titleBar = 40;
            width = std::min(width, room.w);
            height = std::min(height, room.h - titleBar);
        }
        // Nobody may be there to make it as large
        wasMadeFull = flags & SDL_WINDOW_FULLSCREEN_DESKTOP && !SDL_GetDisplayBounds(0, &whole);
        window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, wasMadeFull ? whole.w : width,
            wasMadeFull ? whole.h : height, flags);
        if (window) SDL_SetWindowMinimumSize(window, 640, 480);
        if (window) context = SDL_GL_CreateContext(window);
        if (!context) fail("the window can't be opened");
        gpu::begin();
    }

    void setFullScreen(bool isFull) {
        SDL_SetWindowFullscreen(window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
        if (!isFull && std::exchange(wasMadeFull, false)) SDL_SetWindowSize(window, width, height);
        preferences().set(fullScreen, int(isFull));
        preferences().save();
    }
    bool isFullScreen() const { return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN; }

    void comeWhenCalled() {
        constexpr Uint32 pause = 300;
        if (!isCalled || !SDL_TICKS_PASSED(SDL_GetTicks(), nextCall)) return;
        nextCall = SDL_GetTicks() + pause;
        if (!isCalled()) return;
        if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
    }

    void takeSize() {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        // Pages are made for 4:3 and wider: in half a display, their sides would be cut off
        bar = std::max(0, (height - width * 3 / 4 + 1) / 2);
        screen().setPixels(width, height - 2 * bar);
    }

    Vector2 units(float x, float y) const {                    // from parts of the window, y down
        auto& screen = world.part<Screen>();
        Vector2 size = screen.size();
        if (!bar) return {x * size.x, (1 - y) * size.y};
        float dark = float(bar) / screen.pixelsInUnit();       // who touches there touches the screen's edge
        return {x * size.x, std::clamp((1 - y) * (size.y + 2 * dark) - dark, 0.f, size.y)};
    }
    Vector2 mouse(int x, int y) const {
        int width = 1, height = 1;
        SDL_GetWindowSize(window, &width, &height);
        return units(float(x) / float(width), float(y) / float(height));
    }
    int pointer(SDL_FingerID finger, bool isNew) {
        auto known = std::find(fingers.begin(), fingers.end(), finger);
        if (known == fingers.end() && isNew) known = std::find(fingers.begin(), fingers.end(), SDL_FingerID(-1));
        if (known == fingers.end()) known = fingers.insert(known, -1);
        *known = finger;
        return int(known - fingers.begin()) + 1;
    }

    void draw() {
        double untouched = world.part<Input>().untouchedSeconds();
        if (isShown && !panels && isNobodyThere() && !world.part<FrameRate>().mayDiffer(untouched, world.hierarchyVersion())) return;
        if (panels) screen().showAnew();       // they are drawn over it
        isShown = !screen().drawWindow(bar);
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        if (panels) panels->draw(width, height - 2 * bar, busySeconds, bar);
    }

    void handle(const SDL_Event&, const std::function<void(const InputEvent&)>& input);
    void handleWindow(const SDL_WindowEvent&);
};

Window::Window(World& world, const Options& options) : mSystem(std::make_shared<System>(world)) {
    findFonts();
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");             // a touch is not a mouse too
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "0");
    if (options.isHidden) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");         // a game that nobody sees ends when it is told to, whatever it does
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) fail("there is no display");
    SDL_GL_LoadLibrary(nullptr);                               // stays, so that the next window opens faster
    auto& s = *mSystem;
    s.isHidden = options.isHidden;
    s.isCalled = options.isCalled;
    s.open(options);
    SDL_GL_SetSwapInterval(1);
    s.takeSize();
    onInput = [&input = world.part<Input>()](const InputEvent& e) { input.take(e); };
    if (s.isHidden) return;
    world.part<Input>().OnTyping.add(&world.part<Input>(), [this](bool isTyping) { setTyping(isTyping); });
    if (world.host.isDevelopment()) s.panels = std::make_unique<DeveloperView>(world);
    world.at(Phase::Drawing, [alive = std::weak_ptr(mSystem)](float) { if (auto system = alive.lock()) system->draw(); });
}

Window::~Window() = default;

bool Window::hasDisplay() {
    auto isSet = [](const char* name) { const char* value = SDL_getenv(name); return value && *value; };
    if (!isSet("DISPLAY") && !isSet("WAYLAND_DISPLAY")) return false;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return false;
    // Where the display named doesn't answer, SDL goes on without anybody seeing it
    std::string_view driver = SDL_GetCurrentVideoDriver();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return driver != "offscreen" && driver != "dummy";
}

void Window::tell(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

void Window::setFullScreen(bool isFull) { mSystem->setFullScreen(isFull); }
bool Window::isFullScreen() const { return mSystem->isFullScreen(); }
static std::string copiedHere;                 // while there is no window

void Window::copy(const std::string& text) {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_SetClipboardText(text.c_str())) copiedHere = text;
}

std::string Window::copied() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return copiedHere;
    std::unique_ptr<char, decltype([](char* t) { SDL_free(t); })> text(SDL_GetClipboardText());
    return text ? text.get() : "";
}

void showMouse(bool isShown) { SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE); }
bool isMouseShown() { return SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE; }

void Window::setTyping(bool isOn) { if (isOn) SDL_StartTextInput(); else SDL_StopTextInput(); }

void Window::System::handleWindow(const SDL_WindowEvent& e) {
    screen().showAnew();
    isShown = false;
    switch (e.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: return takeSize();
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        isAway = true;
        return world.pause(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        isAway = false;
        return world.pause(false);
    case SDL_WINDOWEVENT_FOCUS_LOST:           // by Alt+Tab: something else lies over it
        if (isFullScreen()) isAway = true;
        return world.pause(isAway);
    }
}

void Window::System::handle(const SDL_Event& e, const std::function<void(const InputEvent&)>& input) {
    using I = InputEvent;
    auto send = [&](const I& event) {
        if (panels && panels->take(event)) return;
        if (input) guarded("input", [&] { input(event); });
    };
    auto press = [&](I::Kind kind) {
        int number = e.button.button;
        int button = number == SDL_BUTTON_LEFT ? 0 : number == SDL_BUTTON_RIGHT ? 1 : number == SDL_BUTTON_MIDDLE ? 2 : number;
        send({.kind = kind, .button = button, .position = mouse(e.button.x, e.button.y)});
    };
    auto finger = [&](I::Kind kind) {
        int number = pointer(e.tfinger.fingerId, kind == I::Press);
        send({.kind = kind, .pointer = number, .position = units(e.tfinger.x, e.tfinger.y)});
        if (kind == I::Release) fingers[std::size_t(number) - 1] = -1;
    };
    auto key = [&](I::Kind kind) { send({.kind = kind, .text = SDL_GetKeyName(e.key.keysym.sym)}); };
    switch (e.type) {
    case SDL_QUIT: return world.quit();
    case SDL_WINDOWEVENT: return handleWindow(e.window);
    case SDL_MOUSEBUTTONDOWN: return press(I::Press);
    case SDL_MOUSEBUTTONUP: return press(I::Release);
    case SDL_MOUSEMOTION: return send({.kind = I::Move, .position = mouse(e.motion.x, e.motion.y)});
    case SDL_MOUSEWHEEL:
        return send({.kind = I::Scroll, .position = mouse(e.wheel.mouseX, e.wheel.mouseY), .scroll = {e.wheel.preciseX, e.wheel.preciseY}});
    case SDL_FINGERDOWN: return finger(I::Press);
    case SDL_FINGERMOTION: return finger(I::Move);
    case SDL_FINGERUP: return finger(I::Release);
    case SDL_KEYDOWN: {
        bool isChange = e.key.keysym.sym == SDLK_F11 || (e.key.keysym.sym == SDLK_RETURN && e.key.keysym.mod & KMOD_ALT);
        if (!isChange) return key(I::KeyPress);
        if (!e.key.repeat) setFullScreen(!isFullScreen());
        return;
    }
    case SDL_KEYUP: return key(I::KeyRelease);
    case SDL_TEXTINPUT: return send({.kind = I::Type, .text = e.text.text});
    }
}

void Window::run() {
    using Time = std::chrono::steady_clock;
    constexpr float longest = 0.1f;            // that things move in one frame; clocks go on as ever
    constexpr auto shortest = std::chrono::microseconds(16600);           // without a chip, which waits for the display
    auto last = Time::now();
    auto& s = *mSystem;
    while (!s.world.isQuitting()) {
        s.comeWhenCalled();
        if (s.isAway) {
            SDL_WaitEventTimeout(nullptr, 300);
            last = Time::now();                // nobody played meanwhile
        }
        for (SDL_Event e; SDL_PollEvent(&e);) s.handle(e, onInput);
        auto now = Time::now();
        float seconds = std::chrono::duration<float>(now - last).count();
        last = now;
        if (s.isAway) continue;
        s.world.step(std::min(seconds, longest), seconds);
        auto sinceNow = [now] { return std::chrono::duration<float>(Time::now() - now).count(); };
        s.busySeconds = sinceNow();
        if (!s.isShown) SDL_GL_SwapWindow(s.window);
        auto& rate = s.world.part<FrameRate>();
        rate.took(gpu::isSoftware() ? sinceNow() : s.busySeconds);             // a chip waits for the display here, a processor still draws
        rate.showed(!s.isShown);
        double untouched = s.world.part<Input>().untouchedSeconds();
        int most = rate.mostAfter(untouched);
        auto pause = most > 0 ? std::chrono::microseconds(1000000 / most) : gpu::isSoftware() ? shortest : std::chrono::microseconds(0);
        auto left = std::chrono::duration_cast<std::chrono::milliseconds>(now + pause - Time::now()).count();
        constexpr double moment = 1;           // a touch after one is answered at once; who goes on touching gets even frames
        bool isTouched = untouched > moment && left > 0 && SDL_WaitEventTimeout(nullptr, int(left));
        if (!isTouched) std::this_thread::sleep_until(now + pause);
    }
}

}
