// Panels over the game for its developers, in development builds: the objects with their settings, the log, and the times of the last
// frames. F1 shows and hides them.
#pragma once
#include "engine/screen/Window.h"
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Lets other code show the panels without F1, and draw lines over the game. Each set of lines gets a checkbox in the panels.
struct DeveloperPanels {
    using Line = std::function<void(Vector2 from, Vector2 to, Colour)>;    // draws a line over the game, in the screen's units
    struct Lines { std::string name; std::function<void(const Line&)> draw; bool areShown = false; };

    explicit DeveloperPanels(World&) {}
    bool areShown = false;
    std::vector<Lines> lines;
};

class DeveloperView {
public:
    // Creates the panels. Null in released games, which don't contain DeveloperView.cpp.
    static inline std::unique_ptr<DeveloperView> (*create)(World&) = nullptr;
    virtual ~DeveloperView() = default;

    virtual bool take(const InputEvent&) = 0;  // returns true if the event was meant for a panel, not for the game
    // Draws the panels over the game. `width`, `height` and `bottom` are in pixels; `bottom` is the distance from the window's lower edge.
    // `busySeconds` is the time that it took to compute the last frame.
    virtual void draw(int width, int height, float busySeconds, int bottom = 0) = 0;
};

}
