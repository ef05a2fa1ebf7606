// A drawing that stands upright at its object's position, like a figure cut out of paper: a tree, a duck, a boat. It faces the camera,
// unless `facesCamera` is set to false. 100 units of the drawing are 1 unit in space.
//
//   <object position="3 0 4"><Cutout drawing="Scenery/Park/Oak" sway="0.05"/></object>
#pragma once
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"

namespace engine {

class Cutout : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;
    float belowGround = 7;                     // how far the drawing reaches below the object's position, in units of the drawing
    float sway = 0;                            // how far the top moves to each side in the wind, in units of space
    float opacity = 1;                         // ThingsInTheWay lowers it while the cutout hides a camera's target
    bool canFaceLeft = false;                  // true: the drawing, which faces right, is mirrored while the object faces left in the view

    Cutout();
    void draw(Painter&) const override;
    Vector2 naturalSize(float) const override;

private:
    DESCRIBED(Cutout);
};

}
