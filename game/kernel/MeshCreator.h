// Draws a tail for a speech bubble: a flat strip that begins with a sharp point, at the position of its object, and becomes wider.
#pragma once
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"
#include "game/Game.h"

class MeshCreator : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;                // fills the tail; null: the tail is filled with the object's colour
    void draw(Painter&) const override;
    DESCRIBED(MeshCreator);
};
