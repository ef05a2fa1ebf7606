// A page of a comic book, on which panels find their places one after the other. Each is a picture, taken in the shape of its place:
// panels fit into any.
//
// It lies behind the panels that play, on a canvas of the theatre's camera. A panel that has been read shrinks into its place while
// the next one opens over it.
#pragma once
#include "game/Game.h"

namespace engine { class Drawing; }
class TheaterActiveComicPanel;

class ComicPage : public Component {
public:
    static constexpr int MostPanels = 6;       // on a page

    void Clear(int panelCount);                // a new page, for so many of the strip's next panels
    void Add(TheaterActiveComicPanel&);                     // which fills the screen, and shrinks into its place
    bool IsFull() const { return mFilled == int(mPlaces.size()); }

    static std::vector<Rectangle> PlacesFor(int panelCount, Vector2 size);     // from the page's lower left corner

private:
    std::vector<Rectangle> mPlaces;
    int mFilled = 0;
    DESCRIBED(ComicPage);
};
