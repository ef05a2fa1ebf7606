#include "engine/screen/Window.h"
#include "engine/core/Handle.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/BringForward.h"
#include "engine/screen/DarkBars.h"
#include "engine/screen/DeveloperView.h"
#include "engine/screen/FrameRate.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Input.h"
#include "engine/screen/Mouse.h"
#include "engine/screen/Pixels.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TextLayout.h"
#include "engine/screen/WindowError.h"
#include "engine/system/Preferences.h"
#include <SDL.h>
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>
#include <utility>
#include <vector>

namespace engine {
namespace {

[[noreturn]] void failWithSdlError(const char* what) { throw WindowError(std::string(what) + ": " + SDL_GetError()); }

// Starts SDL's video. By default, SDL would keep the display on for as long as the game runs: see allowScreenSaver().
int startVideo() {
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    return SDL_InitSubSystem(SDL_INIT_VIDEO);
}

void allowScreenSaver(bool isAllowed) {
    if (isAllowed) SDL_EnableScreenSaver(); else SDL_DisableScreenSaver();
}

constexpr const char* fullScreen = "IsFullScreen";           // the preference that stores whether the window fills the screen

void askForGraphics() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // The window needs no depth buffer, because Screen draws into a surface of its own, which has one.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
}

void connectToDisplay() {
    if (startVideo()) failWithSdlError("there is no display");
    SDL_GL_LoadLibrary(nullptr);                               // stays loaded, so that the next window opens faster
    askForGraphics();
}

// Lets the processor draw, even if there is a graphics chip. The driver only reads this setting when it connects to the display.
void switchToSoftwareRendering() {
    SDL_setenv("LIBGL_ALWAYS_SOFTWARE", "1", true);
    SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_GetCurrentVideoDriver());            // so that SDL doesn't choose an invisible display
    while (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    // If no other program uses the display, some X servers restart now, and refuse connections for a moment.
    for (int tries = 0; tries < 20 && startVideo(); ++tries) SDL_Delay(100);
    connectToDisplay();
}

}

struct Window::System {
    World& world;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    int width = 0, height = 0;                 // size that the window gets when it leaves full screen for the first time
    bool wasCreatedFullScreen = false;
    bool isHidden = false, isInBackground = false;
    std::unique_ptr<DeveloperView> panels;     // null except in development builds
    float busySeconds = 0;                     // seconds that the previous frame took to compute
    bool isShown = false;                      // true: the window already shows the frame that was drawn most recently
    int bar = 0;                               // height in pixels of the dark bars above and below the screen
    // IDs of the fingers on the screen; the index is the pointer number minus 1; the ID -1 marks a free place
    std::vector<SDL_FingerID> fingers;
    std::function<bool()> shouldComeToFront;
    Uint32 nextCheck = 0;                      // time of the next call of shouldComeToFront

    explicit System(World& world) : world(world) {}

    ~System() {
        if (context) {
            gpu::end();
            SDL_GL_DeleteContext(context);
        }
        if (window) SDL_DestroyWindow(window);         // SDL stays initialised for the next window
    }

    // Creates the window and its graphics context. Returns false if that isn't possible.
    bool create(const std::string& title, int width, int height, Uint32 flags) {
        window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
        if (window) context = SDL_GL_CreateContext(window);
        if (!context && window) SDL_DestroyWindow(std::exchange(window, nullptr));
        return context;
    }

    void open(const Options& options) {
        Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
        width = options.width;
        height = options.height;
        SDL_Rect room, whole{0, 0, width, height};             // `room`: the display without the system's bars; `whole`: with them
        if (options.isHidden) flags |= SDL_WINDOW_HIDDEN;
        else if (preferences().number(fullScreen, 1)) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
        if (!options.isHidden && !SDL_GetDisplayUsableBounds(0, &room)) {
            constexpr int titleBar = 40;
            width = std::min(width, room.w);
            height = std::min(height, room.h - titleBar);
        }
        // Creates the window in full size, because there may be no window manager that would enlarge it.
        wasCreatedFullScreen = flags & SDL_WINDOW_FULLSCREEN_DESKTOP && !SDL_GetDisplayBounds(0, &whole);
        if (!wasCreatedFullScreen) whole = {0, 0, width, height};
        if (!create(options.title, whole.w, whole.h, flags)) {
            // Graphics chips from before 2011 only offer OpenGL ES 2.
            logWarning(std::string("the graphics chip can't draw the game, so the processor does: ") + SDL_GetError());
            switchToSoftwareRendering();
            if (!create(options.title, whole.w, whole.h, flags)) failWithSdlError("the window can't be opened");
            unsetenv("LIBGL_ALWAYS_SOFTWARE");                 // otherwise, a browser that the game opens would get this setting, too
        }
        SDL_SetWindowMinimumSize(window, 640, 480);
        if (!options.icon.empty()) guarded("the window's icon", [&] { setIcon(options.icon); });
        gpu::begin();
    }

    // Returns the shortest time between two frames. Software rendering never waits for the display. With a graphics chip,
    // SDL_GL_SwapWindow() waits, unless vertical synchronisation is switched off in the driver's settings. Then the game would draw
    // thousands of frames per second.
    std::chrono::microseconds shortestFrameTime() const {
        if (gpu::isSoftware()) return std::chrono::microseconds(16600);
        constexpr int usualRate = 60;
        SDL_DisplayMode mode{};
        bool isKnown = !SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) && mode.refresh_rate > 0;
        // 5 % shorter than the display's own frames, so that the game misses none of them where SDL_GL_SwapWindow() waits.
        return std::chrono::microseconds(950'000 / (isKnown ? mode.refresh_rate : usualRate));
    }

    void setIcon(const std::string& path) {
        std::string file;
        if (!readResource(path, ".png", file)) return;
        auto picture = readPng(bytesOf(file));
        Handle<SDL_Surface, SDL_FreeSurface> surface(SDL_CreateRGBSurfaceWithFormatFrom(
            picture.bytes.data(), picture.width, picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32));
        if (surface) SDL_SetWindowIcon(window, surface.get());
    }

    void setFullScreen(bool isFull) {
        SDL_SetWindowFullscreen(window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
        if (!isFull && std::exchange(wasCreatedFullScreen, false)) SDL_SetWindowSize(window, width, height);
        preferences().set(fullScreen, int(isFull));
        preferences().save();
    }
    bool isFullScreen() const { return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN; }

    void comeToFrontIfAsked() {
        constexpr Uint32 pause = 300;
        if (!shouldComeToFront || !SDL_TICKS_PASSED(SDL_GetTicks(), nextCheck)) return;
        nextCheck = SDL_GetTicks() + pause;
        if (!shouldComeToFront()) return;
        if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
        bringForward(window);
    }

    void updateSize() {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        bar = darkBarHeight(width, height);
        screen().setPixels(width, height - 2 * bar);
    }

    Vector2 toUnits(float x, float y) const {                  // x, y: fractions of the window's size, from its upper left corner
        auto& screen = world.part<Screen>();
        Vector2 size = screen.size();
        if (!bar) return {x * size.x, (1 - y) * size.y};
        float dark = float(bar) / screen.pixelsInUnit();       // a touch on a dark bar counts as one at the nearest edge of the screen
        return {x * size.x, std::clamp((1 - y) * (size.y + 2 * dark) - dark, 0.f, size.y)};
    }
    Vector2 mouse(int x, int y) const {
        int width = 1, height = 1;
        SDL_GetWindowSize(window, &width, &height);
        return toUnits(float(x) / float(width), float(y) / float(height));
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
        if (isShown && !panels && isPlayerAway() && !world.part<FrameRate>().mayDiffer(untouched, world.hierarchyVersion())) return;
        if (panels) screen().invalidate();     // draws everything again, because the developer panels cover a part of the previous frame
        isShown = !screen().drawWindow(bar);
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        if (panels) panels->draw(width, height - 2 * bar, busySeconds, bar);
    }

    void handle(const SDL_Event&, const std::function<void(const InputEvent&)>& input);
    void setInBackground(bool);
    void handleWindow(const SDL_WindowEvent&);
};

Window::Window(World& world, const Options& options) : mSystem(std::make_shared<System>(world)) {
    findFonts();
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");             // otherwise, SDL would send each touch as a mouse event, too
    if (options.isHidden) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");         // so that a signal always ends a hidden game immediately
    }
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());     // the desktop names the game if it keeps the display on
    connectToDisplay();
    auto& s = *mSystem;
    s.isHidden = options.isHidden;
    s.shouldComeToFront = options.shouldComeToFront;
    s.open(options);
    SDL_GL_SetSwapInterval(1);
    s.updateSize();
    onInput = [&input = world.part<Input>()](const InputEvent& e) { input.take(e); };
    if (s.isHidden) return;
    world.part<Input>().OnTyping.add(&world.part<Input>(), [this](bool isTyping) { setTyping(isTyping); });
    if (world.host.isDevelopment() && DeveloperView::create) s.panels = DeveloperView::create(world);
    world.at(Phase::Drawing, [alive = std::weak_ptr(mSystem)](float) { if (auto system = alive.lock()) system->draw(); });
}

Window::~Window() = default;

bool Window::hasDisplay() {
    auto isSet = [](const char* name) { const char* value = SDL_getenv(name); return value && *value; };
    if (!isSet("DISPLAY") && !isSet("WAYLAND_DISPLAY")) return false;
    if (startVideo()) return false;
    // If the display doesn't respond, SDL uses an invisible one instead.
    std::string_view driver = SDL_GetCurrentVideoDriver();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return driver != "offscreen" && driver != "dummy";
}

void Window::showMessage(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

void Window::setFullScreen(bool isFull) { mSystem->setFullScreen(isFull); }
bool Window::isFullScreen() const { return mSystem->isFullScreen(); }
static std::string localClipboard;             // copied text; used if the system has no clipboard, or refuses the text

void Window::setClipboard(const std::string& text) {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_SetClipboardText(text.c_str())) localClipboard = text;
}

std::string Window::clipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return localClipboard;
    Handle<char, SDL_free> text(SDL_GetClipboardText());
    return text && *text ? text.get() : localClipboard;
}

void showMouse(bool isShown) { SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE); }
bool isMouseShown() { return SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE; }

void Window::setTyping(bool isOn) { if (isOn) SDL_StartTextInput(); else SDL_StopTextInput(); }

void Window::System::setInBackground(bool isNow) {
    isInBackground = isNow;
    world.pause(isNow);
}

void Window::System::handleWindow(const SDL_WindowEvent& e) {
    screen().invalidate();
    isShown = false;
    switch (e.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: return updateSize();
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN: return setInBackground(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_FOCUS_GAINED: return setInBackground(false);
    // Another window is active now, for example after Alt+Tab; it covers the game if the game is in full screen.
    case SDL_WINDOWEVENT_FOCUS_LOST:
        if (isFullScreen()) setInBackground(true);
        return;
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
        send({.kind = kind, .pointer = number, .position = toUnits(e.tfinger.x, e.tfinger.y)});
        if (kind == I::Release) fingers[std::size_t(number) - 1] = -1;
    };
    auto key = [&](I::Kind kind) { send({.kind = kind, .text = SDL_GetKeyName(e.key.keysym.sym)}); };
    // Without a window manager, nothing gives the window the focus back. But if it is touched, it is in front.
    if (isInBackground && (e.type == SDL_MOUSEBUTTONDOWN || e.type == SDL_FINGERDOWN)) setInBackground(false);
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
    constexpr float maxStep = 0.1f;            // longest step of the world in seconds; clocks for real time aren't limited
    auto last = Time::now();
    auto due = last;                           // the time when the next frame may begin
    auto& s = *mSystem;
    while (!s.world.isQuitting()) {
        s.comeToFrontIfAsked();
        if (s.isInBackground) {
            SDL_WaitEventTimeout(nullptr, 300);
            last = Time::now();                // the time that the game spent in the background doesn't count
        }
        for (SDL_Event e; SDL_PollEvent(&e);) s.handle(e, onInput);
        allowScreenSaver(s.isInBackground || isPlayerAway());
        auto now = Time::now();
        float seconds = std::chrono::duration<float>(now - last).count();
        last = now;
        if (s.isInBackground) continue;
        s.world.step(std::min(seconds, maxStep), seconds);
        auto sinceNow = [now] { return std::chrono::duration<float>(Time::now() - now).count(); };
        s.busySeconds = sinceNow();
        if (!s.isShown) SDL_GL_SwapWindow(s.window);
        auto& rate = s.world.part<FrameRate>();
        // The time for a frame includes drawing, but not waiting for the display. In software rendering, SDL_GL_SwapWindow() still draws.
        // With a graphics chip, it only waits.
        rate.addFrameTime(gpu::isSoftware() ? sinceNow() : s.busySeconds);
        rate.addFrame(!s.isShown);
        double untouched = s.world.part<Input>().untouchedSeconds();
        int limit = rate.maxAfter(untouched);
        auto pause = limit > 0 ? std::chrono::microseconds(1000000 / limit) : s.shortestFrameTime();
        // Counts from the time when this frame was due. Otherwise, a late frame would make the next ones late, too, and they could miss the
        // display's next picture.
        due = std::max(due + pause, Time::now() - pause);
        auto millisecondsLeft = std::chrono::duration_cast<std::chrono::milliseconds>(due - Time::now()).count();
        // If there was no input for `idleSeconds`, the next touch ends the pause between two frames, and is answered immediately. While the
        // player goes on touching, the pauses aren't shortened, so that frames come at an even rate.
        constexpr double idleSeconds = 1;
        bool isTouched = untouched > idleSeconds && millisecondsLeft > 0 && SDL_WaitEventTimeout(nullptr, int(millisecondsLeft));
        if (isTouched) due = Time::now();
        std::this_thread::sleep_until(due);
    }
}

}
