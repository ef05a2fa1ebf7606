// A disc that the finger turns. Each full turn to the right is reported; who turns it back begins anew.
#pragma once
#include "engine/screen/Input.h"
#include "game/Game.h"

class CircleSpriteRotation : public Component, public DragHandler {
public:
    Event<> OnRevolution;

private:
    void DragStarted(const Pointer&) override;
    void Dragged(const Pointer&) override;
    void DragEnded(const Pointer&) override {}
    float AngleOf(const Pointer&) const;       // in degrees, around its middle

    float mFinger = 0, mTurned = 0;
    DESCRIBED(CircleSpriteRotation);
};
