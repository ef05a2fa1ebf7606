// Everything to see, in the order in which it is drawn. Touches go through it from its end.
#pragma once
#include "engine/core/World.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Surroundings.h"
#include <vector>

namespace engine {

bool isBelow(const Object&, const Object* stage);              // everything is below none

class DrawOrder {
public:
    struct Element {
        Graphic* graphic;
        int group, shape;                      // the nearest around it, or -1
    };
    // What is drawn as one: a canvas, or an element in space with all below it.
    struct Layer {
        Object* object;
        Canvas* canvas;                        // none: elements in space
        int above;                             // the layer that it stands in, or -1
        std::vector<int> rank;                 // its canvas's order, after those of the ones it stands in
        float distance;                        // from the camera that draws it now
        std::vector<Element> elements;
    };
    struct Group { CanvasGroup* group; int above; float alpha; bool blocksTouches; };
    struct Shape { Mask* mask; Graphic* graphic; int above; };

    // Up to date until an object or component comes, goes or moves.
    void refresh(const World&);
    bool isEmpty() const;

    std::vector<Layer*> overScreen, inSpace;   // by their canvases' order, lowest first
    // The one over the screen that hides all before it and all in space, or none.
    const Layer* cover() const;
    void sortByDistance(const Camera&);        // those in space: of the same order, the farthest first
    Surroundings* around(const Camera&) const; // the first that it sees, or none
    std::vector<Camera*> onScreen() const;     // cameras that draw into the screen, without those that an opaque one hides
    std::vector<Camera*> cameras;              // in their order
    std::vector<Surroundings*> surroundings;
    std::vector<Canvas*> canvases;
    std::vector<Group> groups;
    std::vector<Shape> shapes;

private:
    struct Around { int layer = -1, group = -1, shape = -1; };
    void collect(Object&, Around);
    int startLayer(Object&, Canvas*, int above);
    void sort();

    std::vector<Layer> mLayers;
    struct Nested { Canvas* canvas; bool isLayer; };           // it is one when it has an order of its own
    std::vector<Nested> mNested;
    long mVersion = -1;
};

}
