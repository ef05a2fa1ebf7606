// Rows, columns and grids: they place the children of their object, and give those a size that ask for one. It happens once a
// frame before drawing, or at once with arrange().
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "engine/screen/Label.h"

namespace engine {

class Object;
class World;

// What a child asks of the list that it stands in. Without it, or where a value is negative, its own size counts.
class LayoutElement : public Component {
public:
    float leastWidth = -1, leastHeight = -1;
    float width = -1, height = -1;
    float share = 0;                           // of the room that is left over along the list
    bool isIgnored = false;                    // stands where it wants
    DESCRIBED(LayoutElement);
};

class Layout : public Component {
public:
    Vector2 padding;                           // left and right, top and bottom
    float spacing = 0;
    Alignment alignment = Alignment::TopLeft;  // of the children in the room
    bool fitsItself = false;                   // takes the size that its children need

    virtual Vector2 neededSize() const = 0;
    virtual void arrange() = 0;

protected:
    void Created() override;
    std::vector<Object*> shown() const;        // the active children that stand in line
    static Vector2 sizeOf(const Object&);
    static void place(Object&, Vector2 topLeft, Vector2 size);
    Vector2 start(Vector2 needed) const;       // where the first child begins, from the upper left corner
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
    int columns = 3;                           // 0: as many as fit into its width
    Vector2 cell{200, 200};
    Vector2 neededSize() const override;
    void arrange() override;
private:
    int across() const;
    DESCRIBED(GridLayout);
};

// Makes its object as large as its own text, picture or list needs.
class FitContent : public Component {
public:
    bool fitsWidth = true, fitsHeight = true;
    Vector2 padding;
    float widest = 0;                          // a text wraps there; 0: nowhere
    void fit();
    DESCRIBED(FitContent);
};

// Makes its object smaller where it would be wider than its parent, as a hand of many cards on a narrow screen.
class ShrinkToFit : public Component {
public:
    float margin = 0;                          // on both sides
    float largest = 1;                         // its scale where there is room enough
private:
    void LateStep(float) override;
    DESCRIBED(ShrinkToFit);
};

// Does all waiting layout below an object now, inner lists first.
void arrange(Object&);
void arrangeAll(World&);                       // the screen does it before each picture

}
