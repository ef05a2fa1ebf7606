// A striped ribbon behind a moving object. It disappears when the object stands still.
#pragma once
#include "engine/core/List.h"
#include "engine/screen/Graphic.h"
#include <vector>

namespace engine {

class Trail : public Graphic {
public:
    List<Colour> stripes;                      // colours of the stripes, from top to bottom
    // Width of the whole ribbon at the object; height of the ribbon's centre above the object's position.
    float width = 0.5f, height = 0;
    float seconds = 0.35f;                     // time until a point of the ribbon disappears
    float jump = 3;                            // a longer move in one frame is a teleport, and starts a new ribbon
    // False: the ribbon's width is always vertical; true: the width is at a right angle to the path.
    bool tiltsWithPath = false;

    Trail();
    void draw(Painter&) const override;

private:
    void Enabled() override { mPath.clear(); }
    void LateStep(float seconds) override;
    struct Point { Vector3 at; float age; };
    std::vector<Point> mPath;                  // recent positions, newest last
    DESCRIBED(Trail);
};

}
