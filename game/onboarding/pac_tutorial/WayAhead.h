// In the street of a run: who stands still for long is shown the way ahead by a finger on the ground. It goes where the hero goes.
#pragma once
#include "game/Game.h"

class WayAhead : public Component {
public:
    void ShowNow();

private:
    void Step(float seconds) override;
    static constexpr float patience = 6;       // seconds
    float mRest = 0;                           // the same, since the hero has been about here
    bool mIsPointing = false;
    Vector3 mPlace;
    DESCRIBED(WayAhead);
};
