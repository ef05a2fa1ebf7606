// Darkens the screen except for one or two places. With `blocks`, only these places can be touched. For example, a tutorial can lock
// everything except one button.
#pragma once
#include "engine/screen/Graphic.h"
#include "engine/screen/Material.h"
#include "game/Game.h"

class Spotlight : public Graphic {
public:
    List<Rectangle> litAreas;                  // the places that stay bright, at most two, in local coordinates
    bool blocks = false;

    void draw(Painter&) const override;
    bool isAt(Vector2 point) const override;

private:
    mutable std::unique_ptr<Material> mMaterial;
    DESCRIBED(Spotlight);
};
