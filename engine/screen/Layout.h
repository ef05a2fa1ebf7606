// Rows, columns and grids, which place the children of their object. In rows and columns, children can ask for a size with a LayoutElement.
// In grids, all children get the same size. Layouts run once per frame before drawing, or immediately with arrange().
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "engine/screen/Label.h"

namespace engine {

class Object;
class World;

// Asks the parent's layout for a size. Without a LayoutElement, or if a value is negative, the child's own size is used.
class LayoutElement : public Component {
public:
    float leastWidth = -1, leastHeight = -1;
    float width = -1, height = -1;
    float share = 0;                           // weight with which the child gets free space along the row or column; 0: none
    bool isIgnored = false;                    // the layout neither moves nor resizes this child
    DESCRIBED(LayoutElement);
};

class Layout : public Component {
public:
    Vector2 padding;                           // free space around the children; x: at the left and right; y: at the top and bottom
    float spacing = 0;
    Alignment alignment = Alignment::TopLeft;  // where the children are placed in the rectangle
    bool fitsItself = false;                   // resizes its object to the size that the children need

    virtual Vector2 neededSize() const = 0;
    virtual void arrange() = 0;

protected:
    void Created() override;
    std::vector<Object*> shownChildren() const;                // the active children, except those with LayoutElement::isIgnored
    static Vector2 sizeOf(const Object&);
    static void placeChild(Object&, Vector2 topLeft, Vector2 size);
    Vector2 contentOffset(Vector2 needed) const;               // offset of the first child from the upper left corner
    DESCRIBED(Layout);
};

class LineLayout : public Layout {
public:
    bool fillsAcross = false;                  // children are as wide as the column, or as high as the row
    Vector2 neededSize() const override;
    void arrange() override;
protected:
    virtual bool isRow() const = 0;
    DESCRIBED(LineLayout);
};
class HorizontalLayout : public LineLayout { bool isRow() const override { return true; } DESCRIBED(HorizontalLayout); };
class VerticalLayout : public LineLayout { bool isRow() const override { return false; } DESCRIBED(VerticalLayout); };

class GridLayout : public Layout {
public:
    int columns = 3;                           // number of columns; 0: as many as fit into the grid's width
    Vector2 cell{200, 200};
    Vector2 neededSize() const override;
    void arrange() override;
private:
    int across() const;
    DESCRIBED(GridLayout);
};

// Resizes its object to fit the text, picture or layout on the same object.
class FitContent : public Component {
public:
    bool fitsWidth = true, fitsHeight = true;
    Vector2 padding;
    float widest = 0;                          // maximum width, at which a text wraps; 0: unlimited
    void fit();
    DESCRIBED(FitContent);
};

// Scales its object down if it would be wider than its parent, for example a hand of many cards on a narrow screen.
class ShrinkToFit : public Component {
public:
    float margin = 0;                          // smallest free space on the left and right of the object
    float largest = 1;                         // scale of the object if there is enough space
private:
    void LateStep(float) override;
    DESCRIBED(ShrinkToFit);
};

// Runs all layouts on an object and its descendants immediately, inner ones first.
void arrange(Object&);
void arrangeAll(World&);                       // called by Screen in each frame, before drawing

}
