// Something to see that fills its object's rectangle: a picture, a text, a figure.
//
// Children are drawn over their parents, later siblings over earlier ones, canvases in their order. Outside of canvases,
// elements stand in space, and cameras draw the far ones first.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

namespace engine {

class Painter;

class Graphic : public Component {
public:
    Colour colour;                             // what is white in it takes this colour; ink stays ink
    bool isTouchable = true;                   // touches end here, on this object or what is above it; otherwise they go through
    bool facesCamera = false;                  // in space: stands upright and turns to whoever looks, as a tree cut out of card
    bool shinesAtNight = false;                // in space: seen only as much as the lamps are on, and never in the shade

    virtual void draw(Painter&) const = 0;     // each time it is seen, in the coordinates of transform().rectangle()
    virtual bool isAt(Vector2 point) const;    // whether a touch there meets it; usually the whole rectangle
    virtual Vector2 naturalSize(float width) const;        // that it would like to have, if it were that wide at most

    DESCRIBED(Graphic);
};

// Holds for everything on its object and below it.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool isInteractable = true;                // buttons and other controls work
    bool blocksTouches = true;                 // otherwise touches go through all of it

    DESCRIBED(CanvasGroup);
};

// Shows what is below its object only within the object's own element, or its rectangle when there is none.
class Mask : public Component {
public:
    bool showsItself = true;                   // the element that gives the shape

    DESCRIBED(Mask);
};

}
