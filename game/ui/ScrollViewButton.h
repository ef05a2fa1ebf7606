// A pair of arrows that glide a list sideways. Each press goes a step further, also while the list is still on its way.
#pragma once
#include "engine/screen/Ease.h"
#include "game/Game.h"

namespace engine { class ScrollList; }

class ScrollViewButton : public Component {
public:
    void ScrollPositive() { Press(ScrollDistance_); }
    void ScrollNegative() { Press(-ScrollDistance_); }

private:
    void Press(float distance);
    Routine Scroll(float destination);

    Ref<ScrollList> ScrollRect_;
    float ScrollDistance_ = 0;                             // of the whole way, which is 1
    float TimeToScroll_ = 0;
    Curve EaseType_ = Curve::Linear;
    float mCurrentDestination = 0;
    DESCRIBED(ScrollViewButton);
};
