// Shows a drawing. An Image without a drawing shows a rectangle in one colour.
#pragma once
#include "engine/core/Own.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Material.h"

namespace engine {

// How the drawing fills the rectangle. Plain: stretched, except for the drawing's borders. Tiled: repeated. Filled: only a part of it is
// visible, see Image::fill.
ENUM(ImageKind, Plain, Tiled, Filled)
ENUM(FillFrom, Left, Right, Bottom, Top, Clock)            // Clock: clockwise around the centre, from the top

class Image : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;
    Own<Material> material;                    // each Image has its own copy; null: drawn without an effect
    ImageKind kind = ImageKind::Plain;
    float fill = 1;                            // for the kind Filled: how much of the drawing is visible, 0 to 1
    FillFrom fillFrom = FillFrom::Left;
    bool keepsShape = false;                   // keeps the drawing's aspect ratio, and centres it in the rectangle

    void draw(Painter&) const override;
    Vector2 naturalSize(float width) const override;

private:
    const Drawing* shownDrawing() const;
    Rectangle drawnRectangle() const;
    DESCRIBED(Image);
};

}
