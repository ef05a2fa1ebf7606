// The things below it go there and back, one behind the other: ducks over a zebra crossing, boats along the horizon, a snail race.
//
//   <object position="4 0 -2"><Parade Way="0 0 8" Speed="0.8" Gap="0.6" Wait="3"/> ... </object>
#pragma once
#include "game/Game.h"

class Parade : public Component {
public:
    Vector3 Way_{10, 0, 0};                    // from its own place to the end
    float Speed_ = 1, Gap_ = 1;                // metres a second; metres between them
    float Wait_ = 0;                           // seconds at both ends
    float Start_ = 0;                          // seconds that have passed when it begins

private:
    void Started() override { mTime = Start_; Step(0); }
    void Step(float seconds) override;
    float mTime = 0;
    DESCRIBED(Parade);
};
