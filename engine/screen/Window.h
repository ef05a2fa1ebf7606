// The game's window. Without a display, or if the window is hidden, the game can still draw pictures.
#pragma once
#include "engine/core/Vector.h"
#include <functional>
#include <memory>
#include <string>

namespace engine {

class World;

// One input of the player. Positions are in screen units.
struct InputEvent {
    enum Kind { Press, Move, Release, Scroll, KeyPress, KeyRelease, Type } kind;
    int pointer = 0;                           // 0: the mouse; 1 and higher: fingers
    int button = 0;                            // mouse button; 0: left, 1: right, 2: middle
    Vector2 position{}, scroll{};
    std::string text{};                        // name of a key, such as "A", "Return" or "Escape"; or the typed text
};

class Window {
public:
    struct Options {
        std::string title;
        std::string icon{};                    // PNG resource that many desktops show in the taskbar and for Alt+Tab
        int width = 1600, height = 900;        // size of the window when it isn't full screen; limited to the size of the display
        bool isHidden = false;                 // the window is invisible, and frames are only drawn when a picture is requested
        std::function<bool()> shouldComeToFront{};             // called regularly; if it returns true, the window comes to the front
    };
    Window(World&, const Options&);            // throws if the window can't be opened
    ~Window();
    Window(const Window&) = delete;
    static bool hasDisplay();
    static void showMessage(const std::string& title, const std::string& text); // shows a message box, and waits until it is closed

    // The window is full screen by default. Players change that with F11 or Alt+Enter, and their choice is saved.
    void setFullScreen(bool);
    bool isFullScreen() const;
    void setTyping(bool);                      // true: typed characters are also sent as text, and a phone shows its keyboard

    // Access to the clipboard, which is shared with other programs.
    static void setClipboard(const std::string&);
    static std::string clipboard();

    // Called for each event that isn't meant for the window or the developer panels. By default, it passes the event to Input.
    std::function<void(const InputEvent&)> onInput;

    void run();                                // draws frame after frame until the world quits

private:
    struct System;
    std::shared_ptr<System> mSystem;
};

}
