// Where elements are drawn. Its object's rectangle is as large as the screen, or as what its camera sees.
#pragma once
#include "engine/core/Component.h"

namespace engine {

class Camera;

// Over the screen; in front of a camera; anywhere in space, as large as it is, and in its light
ENUM(CanvasKind, Screen, Camera, World)

class Canvas : public Component {
public:
    CanvasKind kind = CanvasKind::Screen;
    int order = 0;                             // higher ones are drawn over lower ones; within another canvas, over its elements
    bool hidesRest = false;                    // it fills the whole screen, so that what is behind it needs no drawing
    bool leavesMasks = false;                  // with an order of its own, it is seen outside of the masks around it
    Ref<engine::Camera> camera;                // that it stands in front of; none: the one that sees it
    float distance = 100;                      // from that camera

    void place();                              // takes the screen's or the camera's size and place now, not at the frame's end

private:
    void Created() override;
    void Enabled() override;
    DESCRIBED(Canvas);
};

}
