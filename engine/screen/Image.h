// Shows a drawing, or without one its colour.
#pragma once
#include "engine/core/Own.h"
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Material.h"

namespace engine {

ENUM(ImageKind, Plain, Tiled, Filled)          // stretched, but for the drawing's borders; repeated; a part of it
ENUM(FillFrom, Left, Right, Bottom, Top, Clock)            // Clock: around the middle, from the top

class Image : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;
    Own<Material> material;                    // its own copy; none: drawn plainly
    ImageKind kind = ImageKind::Plain;
    float fill = 1;                            // 0 to 1, when it is Filled
    FillFrom fillFrom = FillFrom::Left;
    bool keepsShape = false;                   // as large as fits into the rectangle, in its middle

    void draw(Painter&) const override;
    Vector2 naturalSize(float width) const override;

private:
    const Drawing* shown() const;
    Rectangle place() const;
    DESCRIBED(Image);
};

}
