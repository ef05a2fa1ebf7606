// What cameras see around the elements in space: the sky, solid things, and what light and air do to all of it.
// engine/space/Light.h is one.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

namespace engine {

class Camera;

// What becomes of an element's colours: first they are multiplied by the light, then the haze covers a part of them.
struct Tint {
    Colour light{1, 1, 1, 1}, haze{0, 0, 0, 0};
    float lamps = 0;                           // how bright they are, 0 to 1
    float snow = 0;                            // 1: it lies on what is green
    bool operator==(const Tint&) const = default;
};

class Surroundings : public Component {
public:
    virtual void prepare(const Camera&) = 0;                   // draws what that needs, into pictures of its own
    virtual void draw(const Camera&) const = 0;                // before the elements, which it may hide
    virtual long version() const = 0;                          // changes when a camera that stands still would see something else
    virtual Tint tintAt(Vector3 worldPoint, const Camera&) const = 0;
};

}
