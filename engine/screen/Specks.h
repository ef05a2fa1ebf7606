// Many little drawings that fly about and are gone after a moment: snow, dust, sparks, soap bubbles. They are born anywhere in its
// object's rectangle.
//
//   <Specks drawing="Scenery/Flake" rate="30" life="6" speed="0 -1.2" size="0.1"/>     all the time
//   dust->burst(12);                                                                  at once
#pragma once
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"
#include <vector>

namespace engine {

class Specks : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;
    float rate = 0;                            // so many are born in a second
    float life = 1;                            // seconds
    float size = 0.2f, growth = 1;             // of the largest ones at first; so many times as large at the end
    Vector2 speed;                             // all have it,
    float spread = 0;                          // and each goes so much faster in a direction of its own
    float fall = 0;                            // they get so much faster downwards in a second
    float spin = 0;                            // degrees a second, at most
    bool staysBehind = false;                  // where it was born in space, when the object moves on

    Specks() { isTouchable = false; }
    void burst(int count);
    void draw(Painter&) const override;

private:
    void Enabled() override;
    void Step(float seconds) override;
    struct Speck { int number; float age; Vector3 from; };     // the number tells all that differs between them
    std::vector<Speck> mSpecks;
    int mBorn = 0;
    float mDue = 0;
    DESCRIBED(Specks);
};

}
