// Particles: many small drawings that fly about and soon disappear, such as snow, dust, sparks or soap bubbles. They start anywhere in the
// object's rectangle.
//
//   <Specks drawing="Scenery/Specks/Flake" rate="30" life="6" speed="0 -1.2" size="0.1"/>     continuously
//   dust->burst(12);                                                                         12 particles together
#pragma once
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"
#include <vector>

namespace engine {

class Specks : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;
    float rate = 0;                            // new particles per second
    float life = 1;                            // seconds until a particle disappears
    float size = 0.2f, growth = 1;             // size: of the largest ones; growth: factor by which their size changes during their life
    Vector2 speed;                             // velocity of all particles, in units per second
    float spread = 0;                          // highest additional speed of a particle, in a random direction
    float fall = 0;                            // downward acceleration, in units per second squared
    float spin = 0;                            // highest rotation speed, in degrees per second
    bool staysBehind = false;                  // true: particles that have started don't move with the object

    Specks() { isTouchable = false; }
    void burst(int count);
    void draw(Painter&) const override;

private:
    void Enabled() override;
    void Step(float seconds) override;
    // A particle. `number` determines its random values. `from` is the position of the object in the world when the particle started.
    struct Speck { int number; float age; Vector3 from; };
    std::vector<Speck> mSpecks;
    int mNextNumber = 0;
    float mDueCount = 0;
    DESCRIBED(Specks);
};

}
