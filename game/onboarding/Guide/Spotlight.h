// Shade over everything, but for one or two places that lie in the light. Touches get through there, and nowhere else when it
// blocks them: so a tutorial can leave a single button to the player, wherever that button stands.
#pragma once
#include "engine/screen/Graphic.h"
#include "engine/screen/Material.h"
#include "game/Game.h"

class Spotlight : public Graphic {
public:
    List<Rectangle> places;                    // in its own coordinates; more than two are ignored
    bool blocks = false;

    void draw(Painter&) const override;
    bool isAt(Vector2 point) const override;

private:
    mutable std::unique_ptr<Material> mMaterial;
    DESCRIBED(Spotlight);
};
