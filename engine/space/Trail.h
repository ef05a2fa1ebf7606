// A striped ribbon that streams behind whatever moves, and is gone when that stands still.
#pragma once
#include "engine/core/List.h"
#include "engine/screen/Graphic.h"
#include <vector>

namespace engine {

class Trail : public Graphic {
public:
    List<Colour> stripes;                      // from top to bottom
    float width = 0.5f, height = 0;            // of all stripes where it begins; of its middle over its object's place
    float seconds = 0.35f;                     // that it lasts
    float jump = 3;                            // whoever comes so far in one frame was put somewhere else
    bool turns = false;                        // its stripes lie across the way, wherever that leads; otherwise one above the other

    Trail();
    void draw(Painter&) const override;

private:
    void Enabled() override { mWay.clear(); }
    void LateStep(float seconds) override;
    struct Place { Vector3 at; float age; };
    std::vector<Place> mWay;                   // the newest last
    DESCRIBED(Trail);
};

}
