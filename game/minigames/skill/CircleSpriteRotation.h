// A disc that the player turns with a finger. OnRevolution is called after each full clockwise turn. If the player turns the disc back,
// this angle is subtracted from the current turn.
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
    float AngleOf(const Pointer&) const;       // angle of the finger around the disc's centre, in degrees

    float mFingerAngle = 0, mTurnedAngle = 0;
    DESCRIBED(CircleSpriteRotation);
};
