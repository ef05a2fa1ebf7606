// A picture on the graphics chip. It comes there when it is first drawn, only as fine as it is shown, and again when it is shown
// larger; and it leaves when nobody has drawn it for a while, or sooner when there are many such. So all that a screen once showed
// doesn't stay in memory.
#pragma once
#include "engine/screen/Atlas.h"
#include <functional>

namespace engine {

class ChipPicture {
public:
    // `read` is called each time it comes, and gives it halved so often; when that throws, which is logged with the name, there is
    // nothing to see. A small one may share a texture with others.
    using Read = std::function<Pixels(int halvings)>;
    ChipPicture(std::string name, Read read, bool mayShare);
    ~ChipPicture();
    ChipPicture(const ChipPicture&) = delete;

    // Where each of its pixels is drawn as wide as so many of the screen's.
    const Atlas::Place& at(float screenPixels);

    // Before something is seen that a canvas still hides: what it shows comes in the next frames, a few pictures in each, so that
    // none of them takes long.
    static void bringAhead();
    static bool isBringing();                  // until all are there

    // For the screen: while one of these lives, what it asks for may stay away, and nothing of it may be shown.
    struct Few {
        Few();
        ~Few();
    };
    static bool hasTime();                     // for whoever paints something with them, to show it later; false: in one of the next frames
    // While one of these lives, what is drawn is needed only once, as for a photograph.
    struct Once {
        Once();
        ~Once();
    };
    static void stopBringing();
    static void frameDone();                   // a frame has been drawn

private:
    Atlas::Place toChip(int halvings) const;
    void leave();
    std::size_t bytes() const;

    std::string mName;
    Read mRead;
    bool mMayShare;
    Atlas::Place mPlace;
    int mHalvings = 0, mSession = 0;           // of the window that it came to; 0: it isn't there
    double mDrawnAt = 0;
};

}
