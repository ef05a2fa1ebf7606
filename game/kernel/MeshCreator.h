// A flat strip that widens from a point at its object's place: the tail of a speech bubble.
#pragma once
#include "engine/screen/Drawing.h"
#include "engine/screen/Graphic.h"
#include "game/Game.h"

class MeshCreator : public Graphic {
public:
    std::shared_ptr<const Drawing> drawing;                // none: its plain colour
    void draw(Painter&) const override;
    DESCRIBED(MeshCreator);
};
