// Repeats a small movement of its object, so that players notice it: a hiccup, a snore, a shiver.
//
//   <Fidget every="1.9" seconds="0.3" hops="60"/>
#pragma once
#include "game/Game.h"

class Fidget : public Component {
public:
    // `every` is the time from the start of one movement to the start of the next; `seconds` is the duration of a movement.
    float every = 2.4f, seconds = 0.5f;
    // `hops` is the height of a jump. `swells` is the growth, as a part of the size. `sways` is the rotation to both sides, in degrees.
    float hops = 0, swells = 0, sways = 0;
    Vector2 strays;                            // distance that the object moves away before it returns
    float delay = 0;                           // seconds until the first movement starts

private:
    void LateStep(float seconds) override;
    bool mHasRestPose = false;
    Vector3 mPosition, mScale;
    Quaternion mRotation;
    float mTime = 0;
    DESCRIBED(Fidget);
};
