// Moves the child objects back and forth on a line, one behind the other, for example ducks on a zebra crossing or boats on the horizon.
//
//   <object position="4 0 -2"><Parade Way="0 0 8" Speed="0.8" Gap="0.6" Wait="3"/> ... </object>
#pragma once
#include "game/Game.h"

class Parade : public Component {
public:
    Vector3 Way_{10, 0, 0};                    // offset from the start of the line to its end, in metres
    // Speed_: metres per second. Gap_: metres from each child to the next one, which is behind it, or ahead if Gap_ is negative.
    float Speed_ = 1, Gap_ = 1;
    float Wait_ = 0;                           // pause of each child at both ends of the line, in seconds
    float Start_ = 0;                          // the parade starts as if it had already been moving for this number of seconds

private:
    void Started() override { mTime = Start_; Step(0); }
    void Step(float seconds) override;
    float mTime = 0;
    DESCRIBED(Parade);
};
