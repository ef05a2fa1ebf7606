// Tells a new player how the hero runs, and lets them go. In the streets of later runs it shows the way to who stands still for long.
#pragma once
#include "game/Game.h"

class OnBoardingControlSystem : public Component {
public:
    Ref<Object> Ahead;                         // where the first step leads

private:
    void Started() override;
    void Step(float seconds) override;
    Routine StartOnBoarding();
    void ShowWay(bool isOn) const;
    bool mIsFirstRun = false, mIsPointing = false;
    float mRest = 0;                           // seconds since the hero last moved
    Vector3 mPlace;                            // theirs
    DESCRIBED(OnBoardingControlSystem);
};
