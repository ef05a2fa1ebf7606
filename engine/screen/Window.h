// The game's window. Where there is no display, or nobody is to see it, pictures can be taken all the same.
#pragma once
#include "engine/core/Vector.h"
#include <functional>
#include <memory>
#include <string>

namespace engine {

class World;

// What the player did, as it came. Positions are in the screen's units.
struct InputEvent {
    enum Kind { Press, Move, Release, Cancel, Scroll, KeyPress, KeyRelease, Type } kind;
    int pointer = 0;                           // 0 the mouse, 1 and on the fingers
    int button = 0;                            // of the mouse: 0 left, 1 right, 2 middle
    Vector2 position{}, scroll{};
    std::string text{};                        // a key's name, as "A", "Return", "Escape", or what was typed
};

class Window {
public:
    struct Options {
        std::string title;
        int width = 1600, height = 900;        // while it doesn't fill the screen; no larger than that
        bool isHidden = false;                 // frames are drawn only when a picture is asked for
        std::function<bool()> isCalled{};      // asked now and then: should it come to the front?
    };
    Window(World&, const Options&);            // throws when there can't be one
    ~Window();
    Window(const Window&) = delete;
    static bool hasDisplay();
    static void tell(const std::string& title, const std::string& text);       // in a small window of its own, until it is closed

    // At first it fills the screen. Players change it with F11 or Alt and Enter, and find it as they left it.
    void setFullScreen(bool);
    bool isFullScreen() const;
    void setTyping(bool);                      // what is typed comes as text too; a phone shows its keyboard

    // What people copy and paste, here and in other programs.
    static void copy(const std::string&);
    static std::string copied();

    std::function<void(const InputEvent&)> onInput;            // each event, before the frame in which it counts; goes to Input

    void run();                                // frame after frame, until the world quits

private:
    struct System;
    std::shared_ptr<System> mSystem;
};

}
