// Moves the child objects back and forth on a line, one behind the other, for example ducks on a zebra crossing or boats on the horizon.
//
//   <object position="4 0 -2"><Parade Way="0 0 8" Speed="0.8" Gap="0.6" Wait="3"/> ... </object>
#include "engine/core/Describe.h"
#include "game/Game.h"
#include <algorithm>
#include <cmath>

class Parade : public Component {
public:
    Vector3 Way_{10, 0, 0};                    // offset from the start of the line to its end, in metres
    // Speed_: metres per second. Gap_: metres from each child to the next one, which is behind it, or ahead if Gap_ is negative.
    float Speed_ = 1, Gap_ = 1;
    float Wait_ = 0;                           // pause of each child at both ends of the line, in seconds
    float Start_ = 0;                          // the parade starts as if it had already been moving for this number of seconds

private:
    void Started() override { mTime = Start_; Step(0); }
    // All children follow the same line at the same speed, each at a distance from the one before. So they also turn round one after
    // the other.
    void Step(float seconds) override {
        mTime += seconds;
        float length = Way_.length(), trip = length / Speed_ + Wait_;
        if (length <= 0 || Speed_ <= 0) return;
        for (std::size_t i = 0; i < object().childCount(); ++i) {
            float time = std::fmod(std::max(0.f, mTime - float(i) * Gap_ / Speed_), 2 * trip);
            bool isBack = time >= trip;
            float part = std::min(1.f, (isBack ? time - trip : time) * Speed_ / length);
            auto& t = object().child(i).transform;
            t.setPosition(Way_ * (isBack ? 1 - part : part));
            t.setRotation(Quaternion::look(isBack ? -Way_ : Way_));
        }
    }
    float mTime = 0;
    DESCRIBED(Parade);
};

DESCRIBE(Parade, MEMBER(Way_), MEMBER(Speed_), MEMBER(Gap_), MEMBER(Wait_), MEMBER(Start_))
