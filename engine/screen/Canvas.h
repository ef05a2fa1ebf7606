// Draws the elements on its object and on the descendants of this object. The object's rectangle gets the size of the screen, or of what
// the camera sees. A World canvas keeps its own size, and so does a canvas inside another one.
#pragma once
#include "engine/core/Component.h"

namespace engine {

class Camera;

// Where a canvas is drawn. Screen: over everything else. Camera: in front of a camera. World: anywhere in space, in its own size, and lit
// like other things there.
ENUM(CanvasKind, Screen, Camera, World)

class Canvas : public Component {
public:
    CanvasKind kind = CanvasKind::Screen;
    // Canvases with a higher order are drawn over those with a lower one. If a canvas is inside another one, its order only counts there:
    // above 0, it is drawn over all elements of the outer canvas.
    int order = 0;
    bool hidesEverythingBehind = false;        // the canvas covers the whole screen, so nothing behind it needs to be drawn
    // True: masks on ancestors don't clip this canvas. If the canvas is inside another one, this only works if its `order` isn't 0.
    bool ignoresMasks = false;
    Ref<engine::Camera> camera;                // for kind Camera: the camera that shows the canvas; null: the one that sees its object
    float distance = 100;                      // for kind Camera: distance from the camera

    void place();                              // takes the current size and position of the screen or camera

private:
    void Created() override;
    void Enabled() override;
    DESCRIBED(Canvas);
};

}
