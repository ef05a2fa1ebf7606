// A stuck door with two wings. With each IconState the door has more cracks and stands open a little further. Open() opens the door
// completely.
#pragma once
#include "game/Game.h"

ENUM(IconState, Intact, SmashLow, SmashMedium, SmashHigh)

class TapIcon : public Component {
public:
    void ChangeState(IconState);
    void Open();
    IconState State() const { return mState; }

private:
    void Turn(float open, float seconds);      // turns both wings; `open`: 0 is shut, 1 is wide open

    Ref<Object> Left_, Right_, Cracks_;        // Left_, Right_: the wings; Cracks_: has a child for each state after Intact
    IconState mState{};
    float mOpen = 0;
    DESCRIBED(TapIcon);
};
