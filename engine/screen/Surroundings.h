// Base class of what cameras see around the elements in space: the sky, solid things, and the effects of light and air.
// engine/space/Light.h is derived from it.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

namespace engine {

class Camera;

// Changes the colours of an element: they are multiplied by `light`, and then mixed with `haze` according to its alpha.
struct Tint {
    Colour light{1, 1, 1, 1}, haze{0, 0, 0, 0};
    float lamps = 0;                           // brightness of the lamps, 0 to 1
    float snow = 0;                            // 0: no snow; 1: snow covers the green areas
    bool operator==(const Tint&) const = default;
};

class Surroundings : public Component {
public:
    virtual void prepare(const Camera&) = 0;                   // draws the pictures that draw() needs, such as shadows
    virtual void draw(const Camera&) const = 0; // called before the elements are drawn; solid things that it draws can hide elements
    virtual long version() const = 0;                          // changes when the view of a camera that doesn't move would look different
    virtual Tint tintAt(Vector3 worldPoint, const Camera&) const = 0;
};

}
