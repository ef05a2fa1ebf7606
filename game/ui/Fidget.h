// What its object does again and again, so that the eye finds it: a hiccup, a snore, a shiver.
//
//   <Fidget every="1.9" seconds="0.3" hops="60"/>
#pragma once
#include "game/Game.h"

class Fidget : public Component {
public:
    float every = 2.4f, seconds = 0.5f;        // from one to the next; how long one takes
    float hops = 0, swells = 0, sways = 0;     // so high; grown by this part; turned by these degrees, to both sides
    Vector2 strays;                            // so far, and back
    float starts = 0;                          // in so many seconds

private:
    void LateStep(float seconds) override;
    bool mIsKnown = false;
    Vector3 mPlace, mScale;
    Quaternion mTurn;
    float mTime = 0;
    DESCRIBED(Fidget);
};
