// In the street of a card run: if the hero stands still for a while, a hand on the ground shows the way, which always leads to the right.
#pragma once
#include "game/onboarding/Guide/Pointing.h"

class DirectionHint : public Component {
public:
    void ShowNow();                            // shows the hand without waiting

private:
    void Step(float seconds) override;
    static constexpr float hintAfterSeconds = 6;
    float mIdleSeconds = 0;                    // seconds for which the hero has stayed near mPlace
    Hint mHint;
    Vector3 mPlace;
    DESCRIBED(DirectionHint);
};
