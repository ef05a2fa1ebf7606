// Base class of everything visible that fills its object's rectangle: a picture, a text, a figure.
//
// Children are drawn over their parents, later siblings over earlier ones, and canvases according to their order. Elements that aren't in a
// canvas stand in space. Cameras draw these from far to near.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"

namespace engine {

class Painter;

class Graphic : public Component {
public:
    Colour colour;                             // tints white areas; dark lines keep their own colour
    bool isTouchable = true;                   // receives touches, for its object or an ancestor; false: touches pass through
    bool facesCamera = false;                  // in space: stands upright and turns towards the camera, like a tree cut out of paper
    // The element fades in as the lamps get brighter, and isn't darkened by shade. Only for elements in space: other elements would become
    // invisible.
    bool shinesAtNight = false;

    virtual void draw(Painter&) const = 0;     // called whenever the element is drawn; uses the coordinates of transform().rectangle()
    virtual bool isAt(Vector2 point) const;    // true if a touch at this point hits the element; usually anywhere in its rectangle
    virtual Vector2 naturalSize(float width) const;        // size that the content needs within this width

    DESCRIBED(Graphic);
};

// Settings for all elements on its object and on the descendants of this object.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool isInteractable = true;                // false: buttons and other controls are disabled
    bool blocksTouches = true;                 // false: touches pass through all elements

    DESCRIBED(CanvasGroup);
};

// Clips the descendants of its object to the shape of the object's own Graphic, or to the object's rectangle if it has no Graphic.
class Mask : public Component {
public:
    bool showsItself = true;                   // false: the Graphic that defines the shape is invisible

    DESCRIBED(Mask);
};

}
