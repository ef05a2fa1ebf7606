#include "game/ui/HoldButton.h"
#include "engine/core/Describe.h"
#include "engine/screen/Image.h"
#include <algorithm>

DESCRIBE(HoldButton, BASE(Control), MEMBER(seconds), REQUIRED(fill), MEMBER(OnHeld))

void HoldButton::Pressed(const Pointer& pointer) {
    Control::Pressed(pointer);
    mIsHeld = isUsable();
}

void HoldButton::Released(const Pointer& pointer) {
    Control::Released(pointer);
    mIsHeld = false;
}

void HoldButton::Enabled() {
    mIsHeld = false;
    fill->fill = mHeld = 0;
}

void HoldButton::Step(float passed) {
    constexpr float releaseFactor = 4;         // after a release, the image empties four times as fast as it was filled
    mHeld = std::clamp(mHeld + (mIsHeld ? passed : -passed * releaseFactor), 0.f, seconds);
    fill->fill = mHeld / seconds;
    if (!mIsHeld || mHeld < seconds) return;
    mIsHeld = false;
    OnHeld();
}
