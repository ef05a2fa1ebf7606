// A picture in graphics memory. It is loaded when it is first drawn, only in the resolution that is needed, and again when it is drawn
// larger. It is evicted when it hasn't been drawn for 20 seconds, or earlier if there are many such pictures. So pictures of pages
// that were closed don't stay in memory.
#pragma once
#include "engine/screen/Atlas.h"
#include <functional>

namespace engine {

class CachedPicture {
public:
    // `read` is called whenever the picture is loaded, and returns it halved `halvings` times. If it throws, the error is logged with
    // `name`, and the picture is invisible. With `mayShare`, a small picture is stored in the atlas, in a texture with others.
    using Read = std::function<Pixels(int halvings)>;
    CachedPicture(std::string name, Read read, bool mayShare);
    ~CachedPicture();
    CachedPicture(const CachedPicture&) = delete;

    // Returns the picture, and loads it first if needed. `screenPixels`: how many screen pixels wide one pixel of the full picture is
    // drawn.
    const Atlas::Patch& at(float screenPixels);
    bool isReady() const;                      // false if a FrameBudget is used up, and the picture hasn't been loaded
    // False if a FrameBudget is used up, and at() returns the picture in a lower resolution than needed.
    bool isSharp(float screenPixels) const;
    static void frameDone();                   // call it after each frame; evicts pictures that aren't needed

    // Loads the pictures of a page before it is shown, while a canvas still hides it. A few pictures are loaded in each of the next frames,
    // so that no frame takes long.
    static void startPreloading();
    static bool isPreloading();                // true until all pictures of the page are loaded
    static void stopPreloading();              // ends preloading before all pictures are loaded, because the page is visible now
    static void loadAllInNextFrame();          // the next frame has no FrameBudget, so that a page is complete when it is uncovered

    // Used by Screen for preloading. While an instance exists, at() loads pictures for 8 ms, and then returns a white placeholder instead.
    // So the player must not see what is drawn during that time.
    struct LoadingBudget {
        LoadingBudget();
        ~LoadingBudget();
    };
    // While an instance exists, pictures are loaded for about 30 ms (150 ms in software rendering), and the others stay invisible until one
    // of the next frames. So a page with many pictures appears bit by bit instead of stopping the game.
    struct FrameBudget {
        FrameBudget();
        ~FrameBudget();
    };
    // False if the loading time for this frame is used up. Pictures that are made by drawing other pictures, such as those of figures, then
    // have to wait for one of the next frames.
    static bool hasLoadingTime();

    // While an instance exists, pictures that are drawn count as needed only this once, as for a photograph. So they may be evicted after
    // the frame.
    struct SingleUseScope {
        SingleUseScope();
        ~SingleUseScope();
    };

private:
    Atlas::Patch load(int halvings) const;
    void evict();
    static void evictIdle();
    static void evictNotDrawnSince(double time);
    std::size_t bytes() const;

    std::string mName;
    Read mRead;
    bool mMayShare;
    Atlas::Patch mPatch;
    int mHalvings = 0;                         // how often the loaded version was halved
    int mSession = 0;                          // gpu::session() for which the picture was loaded; 0: not loaded
    double mDrawnAt = 0;                       // time when it was last drawn, in real time; an earlier time if it was needed only once
};

}
