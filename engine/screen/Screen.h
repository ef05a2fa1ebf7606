// What the player sees. It is 1080 units high and as wide as the window's shape makes it, and everything on it is measured
// in these units: positions, drags, sizes. (0, 0) is the lower left corner.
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
struct Still;

class Screen : public Target {
public:
    explicit Screen(World&);
    ~Screen() override;

    static constexpr float height = 1080;
    Vector2 size() const { return mSize; }
    void setPixels(int width, int height);     // the window does this; it gives the screen its shape
    float pixelsInUnit() const { return float(mHeight) / height; }
    Event<> OnResized;

    Ref<Camera> mainCamera() const;            // the one that draws first into the screen; none when there is none

    // Every element that a touch at this point meets, front first.
    std::vector<Ref<Graphic>> at(Vector2 point) const;
    // The world point under a point of the screen, on the plane of an object's rectangle. For what lies over the screen that is
    // the point itself. None where the plane isn't seen.
    std::optional<Vector3> toWorld(const Object& plane, Vector2 point) const;
    // Where a point of an object is seen.
    std::optional<Vector2> toScreen(const Object&, Vector3 worldPoint) const;
    Ref<Camera> cameraOf(const Object&) const;             // that shows it; none for what lies over the screen

    bool drawWindow(int bar = 0);              // now, between two dark bars; false when it shows all of it already
    void showAnew();                           // it may have lost what it showed
    void draw(gpu::Surface& into);             // the same, into a picture, which stays as it was while there is nothing to see
    void draw(Camera&);                        // what one camera sees, into its own drawing
    Pixels picture();                          // what the player sees now, with or without a display
    void savePicture(const std::filesystem::path& path) { writePng(path, picture()); }

private:
    void placeCanvases() const;
    const DrawOrder& order() const;            // as it is now
    void drawCamera(Camera&, gpu::Surface& into);
    void drawChanges(const std::vector<Camera*>& seen, gpu::Surface& into, bool isAsLeft);     // the first of them fills the screen
    void drawCoarsely(const std::function<void(gpu::Surface&)>& behind, gpu::Surface& into);
    void drawOthers(const std::vector<Camera*>& seen, gpu::Surface& into);
    void drawElements(const Camera*, Batches&);                // none: those over the screen
    World& mWorld;
    Vector2 mSize{1920, height};
    int mWidth = 1920, mHeight = 1080;         // in pixels
    std::unique_ptr<DrawOrder> mOrder;
    std::unique_ptr<Batches> mBatches, mOver;
    std::unique_ptr<gpu::Surface> mPicture;    // for the window
    std::unique_ptr<gpu::Surface> mCoarse;     // a street that moves, on an old laptop
    bool mIsCoarse = false;                    // the last frame was
    std::unique_ptr<Still> mStill, mStillOver; // what lies farthest behind: seen by the first camera, and over it
    long mLastAt = 0;                          // the picture that was drawn last, as Surface::drawnAt tells
    long mLeftAt = 0;                          // the same, if only what changes has to be drawn again
    int mSamples = 0;                          // as many as it was drawn with
    int mSession = 0;                          // of the window that both belong to
};

Screen& screen();                              // of the running world

}
