// A door that is stuck. The more it is knocked at, the more it gives way, and the more light comes through; at last it flies open.
#pragma once
#include "game/Game.h"

ENUM(IconState, Intact, SmashLow, SmashMedium, SmashHigh)

class TapIcon : public Component {
public:
    void ChangeState(IconState);
    void Open();
    IconState State() const { return mState; }

private:
    void Turn(float open, float seconds);      // both wings: 0 shut, 1 wide open

    Ref<Object> Left_, Right_, Cracks_;        // the wings; what is seen on them, by state
    IconState mState{};
    float mOpen = 0;
    DESCRIBED(TapIcon);
};
