// A pair of arrows that glide a list sideways. Each press goes a step further, also while the list is still on its way. An arrow is there
// while there is more on its side.
//
//   <template from="Prefabs/Controls/RowArrows"><ScrollViewButton ScrollRect="Shelf" ScrollDistance="0.4"/></template>
#pragma once
#include "engine/screen/Ease.h"
#include "game/Game.h"

namespace engine { class ScrollList; }

class ScrollViewButton : public Component {
public:
    void ScrollPositive() { Press(ScrollDistance_); }
    void ScrollNegative() { Press(-ScrollDistance_); }

private:
    void Started() override;
    void Step(float) override;
    void Press(float distance);
    Routine Scroll(float destination);

    Ref<ScrollList> ScrollRect_;
    float ScrollDistance_ = 0;                             // of the whole way, which is 1
    float TimeToScroll_ = 0;
    Curve EaseType_ = Curve::Linear;
    Ref<Object> Back_, Next_;                              // the two arrows
    bool IsHint_ = false;                                  // they go for good once somebody has pushed the list along
    float mCurrentDestination = 0;
    bool mWasPushed = false;                               // by a finger, since the last press
    DESCRIBED(ScrollViewButton);
};
