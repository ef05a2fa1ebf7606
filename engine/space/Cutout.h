// A drawing cut out of card, which stands upright on its object's place and turns to whoever looks: a tree, a duck, a boat. A hundred
// of its units are one in space, so that a new thing needs its drawing and nothing else.
//
//   <object position="3 0 4"><Cutout drawing="Scenery/Park/Oak" sway="0.05"/></object>
#pragma once
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"

namespace engine {

class Cutout : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;
    float root = 7;                            // so many of its lowest units are the paper's edge, and below the ground
    float sway = 0;                            // how far its top goes to both sides in the wind
    float shown = 1;                           // less while it would hide somebody from a ChaseCamera
    bool turns = false;                        // it looks to the right in its drawing, and to the left when its object does

    Cutout();
    void draw(Painter&) const override;
    Vector2 naturalSize(float) const override;

private:
    DESCRIBED(Cutout);
};

}
