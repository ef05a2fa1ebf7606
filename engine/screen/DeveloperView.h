// Panels over the game for who works on it, in development builds: the objects with their settings, the log, and the times of
// the last frames. F1 shows and hides them.
#pragma once
#include "engine/screen/Window.h"
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// For who has another way to them than F1, or more to show: lines over the game, with a switch among the panels.
struct DeveloperPanels {
    using Line = std::function<void(Vector2 from, Vector2 to, Colour)>;    // in the screen's units
    struct Lines { std::string name; std::function<void(const Line&)> draw; bool areShown = false; };

    explicit DeveloperPanels(World&) {}
    bool areShown = false;
    std::vector<Lines> lines;
};

class DeveloperView {
public:
    explicit DeveloperView(World&);
    ~DeveloperView();

    bool take(const InputEvent&);              // true when it was meant for a panel, not for the game
    // Over what was drawn, in pixels, so far above the lower edge; busy: what the last frame took to make
    void draw(int width, int height, float busySeconds, int up = 0);

private:
    struct Panels;
    std::unique_ptr<Panels> mPanels;
};

}
