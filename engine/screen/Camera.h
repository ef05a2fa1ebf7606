// Looks from its object's position along its z, and draws what stands in space into a part of the screen or into a drawing.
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
    Rectangle viewport{{0, 0}, {1, 1}};        // parts of the screen, 0 to 1; may lie partly off it, or be empty
    int order = 0;                             // later ones draw over earlier ones
    Colour background{0, 0, 0, 0};             // clear: over what is there. Behind an opaque one that fills the screen, nothing is drawn
    Ref<Object> stage;                         // it sees only what is below; none: everything

    // It always has these units in sight, in the middle, and more where its picture's shape is another.
    Vector2 view{1440, 1080};
    bool isFlat = false;                       // everything looks as large as it is, near and far
    float fieldOfView = 60;                    // otherwise: degrees from bottom to top
    float nearest = 1, farthest = 10000;       // what it sees lies between

    // Draws into a picture of this size instead of the screen, which images can show.
    std::shared_ptr<const Drawing> drawInto(int width, int height);
    // Likewise, but only the shapes of what it sees, and how far they are: what a light needs for its shadows.
    std::shared_ptr<gpu::Texture> drawShapesInto(int width, int height);
    bool seesOnlyShapes() const { return mSeesOnlyShapes; }
    const std::shared_ptr<gpu::Surface>& surface() const { return mSurface; }
    void drawNow();                            // what it sees at this moment, also when it is switched off
    std::shared_ptr<const Drawing> photograph(int width, int height);          // likewise, once; then it rests

    // Between points of the screen, in its units, and space. z is the distance from the camera; behind it there is none.
    std::optional<Vector3> toScreen(Vector3 worldPoint) const;
    Vector3 toWorld(Vector2 screenPoint, float distance) const;

    bool fillsScreen() const;
    Vector2 pictureSize() const;               // of its viewport or its drawing, in units
    float shape() const;                       // its width divided by its height
    Vector2 canvasSize() const;                // what it has in sight, in units of a canvas: `view`, or more
    float unitAt(float distance) const;        // how long such a unit is in space, at a distance
    Matrix toClip() const;                     // from the world to what graphics chips want

private:
    std::shared_ptr<gpu::Surface> mSurface;
    bool mSeesOnlyShapes = false;
    DESCRIBED(Camera);
};

}
