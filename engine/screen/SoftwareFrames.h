// Draws frames without a graphics chip. The processor would take too long to draw the whole screen each time. So this class draws only what
// has changed since the last frame, and caches what stands still. Players see the same as with a graphics chip. Only comic panels that are
// still small while they appear, and the view of a moving camera on slow computers, are less sharp.
#pragma once
#include "engine/screen/Batches.h"
#include "engine/screen/Screen.h"

namespace engine {

class SoftwareFrames {
public:
    explicit SoftwareFrames(Screen&);

    // Draws what these cameras see, and the elements over the screen. Returns false, and draws nothing, if there is a graphics chip, if the
    // surface is smoothed, or if the first camera doesn't fill the screen.
    bool draw(const std::vector<Camera*>&, gpu::Surface& into);
    // True if the last frame showed a view that grows until it fills the screen, such as a comic panel that appears.
    bool isViewGrowing() const { return mGrowing && mLastDrawing == mGrowing->drawingId(); }

    // Returns the regions where the window still shows an older frame. These are all regions if draw() hasn't drawn the last frames.
    Parts missingInWindow(int width, int height) const;
    void invalidateWindow() { mViewCache.recentChanges.clear(); }              // from now on, the window may show anything

private:
    void drawChanges(const std::vector<Camera*>&, gpu::Surface& into, bool hasLastFrame);
    Batches::Background collectView(Camera*, const gpu::Surface& into);
    bool updateLayer(bool isMoving, Parts changes, const gpu::Surface& into);
    void drawCoarsely(const Batches::Background&, gpu::Surface& into, float scale);
    void showPicture(const gpu::Surface&, const Rectangle& viewport);          // viewport: part of the screen, 0 to 1
    Camera* growingView(const std::vector<Camera*>&);          // null if there is none
    void drawInFullSize(Camera&, long lastDrawing, const gpu::Surface& into);
    void chooseSharpBand(float width, bool hasLastFrame);
    void showGrowing(const std::vector<Camera*>&, gpu::Surface& into);

    Screen& mScreen;
    Batches &mBatches, &mOverScreen;           // the elements that the first camera sees, and those over the screen
    FrameCache mViewCache, mOverCache;         // caches for the same elements
    long mLastDrawing = 0;                     // Surface::drawingId() of the last frame if the next one can keep a part of it; otherwise 0
    std::unique_ptr<gpu::Surface> mCoarse;     // the view in a lower resolution
    bool mIsCoarse = false;                    // true if the last frame used mCoarse because the view was moving
    std::unique_ptr<gpu::Surface> mGrowing;    // what growingView() shows, in full size; kept as long as further views are prepared
    Rectangle mSharpBand{{-1, -1}, {2, 0}};    // the part of mGrowing that became sharp last; everything above it is sharp, too
    float mGrownTo = 0;                        // width of that view in the last frame, as a part of the screen's width
};

}
