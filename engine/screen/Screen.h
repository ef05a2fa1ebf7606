// The picture that the player sees. It is always 1080 units high; its width depends on the window's aspect ratio. Positions and
// distances on the screen are measured in these units. (0, 0) is the lower left corner.
#pragma once
#include "engine/core/Event.h"
#include "engine/screen/Pixels.h"
#include <memory>
#include <optional>
#include <vector>

namespace engine {

class Batches;
class Camera;
class Canvas;
class DrawOrder;
class Graphic;
class Object;
class SoftwareFrames;
class World;
namespace gpu { class Surface; }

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
    friend class SoftwareFrames;               // draws in place of this class if there is no graphics chip
    void placeCanvases() const;
    const DrawOrder& order() const;            // the current drawing order
    Matrix toClip() const;                     // transforms positions on the screen to clip coordinates
    void drawElements(const Camera*, Batches&);                // draws what this camera sees; null: the elements over the screen
    void collectOverScreen();                  // puts the elements over the screen into mOverScreen
    struct PixelArea { int left, bottom, width, height; };
    static PixelArea pixelAreaOf(const Camera&, const gpu::Surface& in);                   // can extend beyond the picture
    void drawCamera(Camera&, gpu::Surface& into, const std::vector<Rectangle>& parts);     // draws only in these regions
    void loadPicturesBehind(Canvas&);
    void loadPicturesOfNextView();
    void drawHidden(const Object&);            // goes through the elements of an object that is switched off

    World& mWorld;
    Vector2 mSize{1920, height};
    int mWidth = 1920, mHeight = 1080;         // size of the screen in pixels
    std::unique_ptr<DrawOrder> mOrder;
    std::unique_ptr<Batches> mBatches, mOverScreen;            // what a camera sees, and the elements over the screen
    std::unique_ptr<SoftwareFrames> mSoftware;
    std::unique_ptr<gpu::Surface> mPicture;    // picture of the whole screen, which is copied to the window
    Ref<Camera> mNextView;                     // see prepare()
    double mPreparedAt = 0;                    // time when all pictures of mNextView were loaded; 0: some are missing
    long mLastDrawing = 0;                     // Surface::drawingId() of the last picture
    int mSamples = 0;                          // gpu::samples() when mPicture was created
    int mSession = 0;                          // gpu::session() of the last picture
};

Screen& screen();                              // the current world's instance

}
