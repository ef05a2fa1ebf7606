// The page of a comic book, which is visible behind the current panel. After the player has read a panel, a picture of this panel shrinks
// into the next free place on the page, while the next panel opens in front of the page.
//
// Each picture has the aspect ratio of its place, so every panel fits into every place. The page is drawn on a canvas in front of the
// theatre's camera.
#pragma once
#include "game/Game.h"

namespace engine { class Drawing; }
class TheaterActiveComicPanel;

class ComicPage : public Component {
public:
    static constexpr int MaxPanels = 6;        // maximum number of panels on a page

    void Clear(int panelCount);                // starts a new page for this number of panels
    void Add(TheaterActiveComicPanel&);                     // adds a picture of the panel, which shrinks from full screen into its place
    bool IsFull() const { return mFilledCount == int(mPanelRectangles.size()); }

    // Returns the places for the panels, relative to the page's lower left corner.
    static std::vector<Rectangle> PanelRectangles(int panelCount, Vector2 size);

private:
    std::vector<Rectangle> mPanelRectangles;
    int mFilledCount = 0;
    DESCRIBED(ComicPage);
};
