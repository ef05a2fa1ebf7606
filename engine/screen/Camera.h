// A camera. It looks from its object's position along the object's z axis, and draws the elements in space into a part of the screen, or
// into a picture.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include <memory>
#include <optional>

namespace engine {

class Drawing;
namespace gpu { class Surface; class Texture; }

class Camera : public Component {
public:
    Rectangle viewport{{0, 0}, {1, 1}};        // part of the screen, 0 to 1; can extend beyond the screen, or be empty
    int order = 0;                             // cameras with a higher order draw over those with a lower one
    // If this colour is transparent, the camera draws over the picture of the cameras before it. If it is opaque and the camera fills the
    // screen, the cameras before it aren't drawn.
    Colour background{0, 0, 0, 0};
    Ref<Object> stage;                         // the camera sees only this object and its descendants; null: everything

    // Size in canvas units of the area that is always visible. The camera sees more if the aspect ratio of its picture is different.
    Vector2 view{1440, 1080};
    bool isFlat = false;                       // true: no perspective, so near and far things have the same size (orthographic)
    float fieldOfView = 60;                    // with perspective: vertical angle of view in degrees
    float nearest = 1, farthest = 10000;       // only things between these distances from the camera are visible

    // Makes the camera draw into a picture of this size in pixels instead of the screen. Images can show the result.
    std::shared_ptr<const Drawing> drawInto(int width, int height);
    // Makes the camera draw only how far away things are, which a light needs for its shadows.
    std::shared_ptr<gpu::Texture> drawDepthInto(int width, int height);
    bool seesOnlyDepth() const { return mSeesOnlyDepth; }
    const std::shared_ptr<gpu::Surface>& surface() const { return mSurface; }
    void drawNow();                            // draws into its picture immediately, even if the camera is disabled
    std::shared_ptr<const Drawing> photograph(int width, int height);          // takes a single picture, and then disables the camera

    // Convert between points on the screen, in screen units, and points in space. toScreen() returns the distance from the camera
    // as z, and null for points behind the camera.
    std::optional<Vector3> toScreen(Vector3 worldPoint) const;
    Vector3 toWorld(Vector2 screenPoint, float distance) const;

    bool fillsScreen() const;
    Vector2 pictureSize() const;               // size of the viewport in screen units, or of the camera's own picture in pixels
    float aspectRatio() const;                 // width divided by height
    Vector2 canvasSize() const;                // size of the visible area in canvas units; at least as large as `view`
    float unitAt(float distance) const;        // length in space of a canvas unit at this distance
    Matrix toClip() const;                     // transforms world coordinates to clip coordinates

private:
    std::shared_ptr<gpu::Surface> mSurface;
    bool mSeesOnlyDepth = false;
    DESCRIBED(Camera);
};

}
