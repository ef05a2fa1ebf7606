// All visible elements, in the order in which they are drawn. Touches are checked in reverse order.
#pragma once
#include "engine/core/World.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Surroundings.h"
#include <vector>

namespace engine {

bool isBelow(const Object&, const Object* stage); // true if the object is `stage` or a descendant of it; always true if `stage` is null

class DrawOrder {
public:
    struct Element {
        Graphic* graphic;
        // Indices in `groups` and `shapes`; -1: none. `group` is the nearest CanvasGroup on the element's object or an ancestor. `shape` is
        // the nearest Mask on an ancestor.
        int group, shape;
    };
    // Elements that are drawn together: those of a canvas, or an element in space with all of its descendants.
    struct Layer {
        Object* object;
        Canvas* canvas;                        // null: the layer is an element in space with its descendants
        int above;                             // index of the layer that contains this one; -1: none
        std::vector<int> rank;                 // Canvas::order of each layer around this one, outermost first, then its own; no canvas: 0
        float distance;                        // distance from the camera whose view is being drawn
        std::vector<Element> elements;
    };
    // `above`: index of the next outer group or shape; -1: none.
    struct Group { CanvasGroup* group; int above; float alpha; bool blocksTouches; };
    struct Shape { Mask* mask; Graphic* graphic; int above; };

    // Updates the lists below. They are valid until an object or component is added, removed, moved to another parent, or
    // switched on or off.
    void refresh(const World&);
    bool isEmpty() const;

    std::vector<Layer*> overScreen, inSpace;   // layers over the screen, lowest order first; layers in space, see sortByDistance()
    // Returns the layer over the screen that hides all layers before it and everything in space, or null.
    const Layer* cover() const;
    void sortByDistance(const Camera&);        // sorts inSpace by order; layers with the same order from far to near
    Surroundings* surroundingsOf(const Camera&) const;         // the first Surroundings that the camera sees; null: none
    std::vector<Camera*> visibleCameras() const; // cameras that draw on the screen, except those behind an opaque one that fills it
    std::vector<Camera*> cameras;              // sorted by Camera::order
    std::vector<Surroundings*> surroundings;
    std::vector<Canvas*> canvases;
    std::vector<Group> groups;
    std::vector<Shape> shapes;

private:
    struct Parents { int layer = -1, group = -1, shape = -1; };
    void collect(Object&, Parents);
    int startLayer(Object&, Canvas*, int above);
    void sort();

    std::vector<Layer> mLayers;
    struct Nested { Canvas* canvas; bool isLayer; };           // isLayer: true if the canvas has an order other than 0
    std::vector<Nested> mNested;
    long mVersion = -1;
};

}
