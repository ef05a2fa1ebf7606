// The picture that the player sees. It is always 1080 units high; its width depends on the window's aspect ratio. Positions and
// distances on the screen are measured in these units. (0, 0) is the lower left corner.
#pragma once
#include "engine/core/Event.h"
#include "engine/screen/Pixels.h"
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Batches;
class Camera;
class DrawOrder;
class Graphic;
class Object;
class World;
namespace gpu { class Surface; }
struct FrameCache;

class Screen : public Target {
public:
    explicit Screen(World&);
    ~Screen() override;

    static constexpr float height = 1080;
    Vector2 size() const { return mSize; }
    void setPixels(int width, int height);     // called by the window; sets the aspect ratio
    float pixelsInUnit() const { return float(mHeight) / height; }
    Event<> OnResized;

    Ref<Camera> mainCamera() const;            // the first camera that draws on the screen; null: there is none

    // Returns all elements that a touch at this point hits, frontmost first.
    std::vector<Ref<Graphic>> at(Vector2 point) const;
    // Converts a point on the screen to a point in the world, on the plane of an object's rectangle. If the object is over the screen, both
    // points are the same. Null if the plane isn't visible at this point.
    std::optional<Vector3> toWorld(const Object& plane, Vector2 point) const;
    // Converts a world point on an object to a point in screen units, which can be outside the screen. Null if the world point is behind
    // the camera.
    std::optional<Vector2> toScreen(const Object&, Vector3 worldPoint) const;
    Ref<Camera> cameraOf(const Object&) const;             // the camera that shows the object; null for objects over the screen

    bool drawWindow(int bar = 0); // `bar`: height in pixels of the dark bars above and below; returns false if nothing has changed
    void invalidate();                         // draws the whole window again in the next frames, because it may have lost its content
    void draw(gpu::Surface& into);             // draws into a surface; while there is nothing to draw, the surface keeps its last picture
    void draw(Camera&);                        // draws what a camera sees into the camera's own picture
    // Names a view that will appear soon, such as the next panel of a comic; null: none. Its objects are still hidden. Meanwhile, its
    // pictures are loaded, a few in each frame that leaves time for it.
    void prepare(Ref<Camera> next);
    Pixels picture();                          // what the player sees now, with or without a display
    void savePicture(const std::filesystem::path& path) { writePng(path, picture()); }

private:
    void placeCanvases() const;
    const DrawOrder& order() const;            // the current drawing order
    void drawCamera(Camera&, gpu::Surface& into, const std::vector<Rectangle>& parts);     // draws only in these regions
    // Draws only what has changed since the last frame; with several cameras, draws everything. The first camera has to fill the screen.
    void drawChanges(const std::vector<Camera*>& cameras, gpu::Surface& into, bool hasLastFrame);
    void drawCoarsely(const std::function<void(gpu::Surface&)>& drawBackground, gpu::Surface& into, float scale);
    void drawOthers(const std::vector<Camera*>& cameras, gpu::Surface& into);
    // These functions draw a view that grows until it fills the screen, such as a comic panel that appears.
    Camera* growingView(const std::vector<Camera*>& cameras);  // null if there is none
    void drawInFullSize(Camera&, long lastDrawing, int width, int height);
    void sharpenGrowing(float width, bool hasLastFrame);
    void showGrowing(const std::vector<Camera*>& cameras, gpu::Surface& into);
    void loadPicturesOfNextView();
    void drawHidden(const Object&);            // goes through the elements of an object that is switched off
    void showPicture(const gpu::Surface&, const Rectangle& viewport);          // viewport: part of the screen, 0 to 1
    Matrix toClip() const;                     // transforms positions on the screen to clip coordinates
    void drawElements(const Camera*, Batches&);                // draws what this camera sees; null: the elements over the screen
    World& mWorld;
    Vector2 mSize{1920, height};
    int mWidth = 1920, mHeight = 1080;         // size of the screen in pixels
    std::unique_ptr<DrawOrder> mOrder;
    std::unique_ptr<Batches> mBatches, mOverScreen;
    std::unique_ptr<gpu::Surface> mPicture;    // picture of the whole screen, which is copied to the window
    std::unique_ptr<gpu::Surface> mCoarse;     // the view of a moving camera in a lower resolution, for slow computers
    bool mIsCoarse = false;                    // true if the last frame used mCoarse
    std::unique_ptr<gpu::Surface> mGrowing;    // what growingView() shows, in full size; kept as long as further views are prepared
    Rectangle mSharpened{{-1, -1}, {2, 0}};    // the part of mGrowing that became sharp last; everything above it is sharp, too
    float mGrownTo = 0;                        // width of that view in the last frame, as a part of the screen's width
    Ref<Camera> mNextView;                     // see prepare()
    double mPreparedAt = 0;                    // time when all pictures of mNextView were loaded; 0: some are missing
    std::unique_ptr<FrameCache> mSpaceCache, mScreenCache;     // caches for the elements of the first camera, and for those over the screen
    long mLastDrawing = 0;                     // Surface::drawingId() of the last picture
    long mReusableDrawing = 0;                 // mLastDrawing if only changes have to be drawn in the next frame; otherwise 0
    int mSamples = 0;                          // gpu::samples() when mPicture was created
    int mSession = 0;                          // gpu::session() of the last picture
};

Screen& screen();                              // the current world's instance

}
