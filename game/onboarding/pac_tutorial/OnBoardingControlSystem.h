// Tells a new player how the hero runs, and lets them go. From then on it shows the way to who stands still for long.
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
    bool mIsLearning = false, mIsPointing = false;
    float mRest = 0;                           // seconds that the hero has been about here
    Vector3 mPlace;
    DESCRIBED(OnBoardingControlSystem);
};
