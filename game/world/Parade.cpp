#include "game/world/Parade.h"
#include "engine/core/Describe.h"
#include <algorithm>
#include <cmath>

// All children follow the same line at the same speed, each at a distance from the one before. So they also turn round one after the other.
void Parade::Step(float seconds) {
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

DESCRIBE(Parade, MEMBER(Way_), MEMBER(Speed_), MEMBER(Gap_), MEMBER(Wait_), MEMBER(Start_))
