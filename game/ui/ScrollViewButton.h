// Two arrows that scroll a list sideways. Each press scrolls a step further, even while the list is still moving. An arrow is shown only if
// there is more of the list on its side.
//
//   <template from="Prefabs/Controls/RowArrows"><ScrollViewButton ScrollRect="Shelf" ScrollDistance="0.4"/></template>
#pragma once
#include "engine/screen/Ease.h"
#include "game/Game.h"

namespace engine { class ScrollList; }

class ScrollViewButton : public Component {
public:
    void ScrollPositive() { Press(1); }
    void ScrollNegative() { Press(-1); }

private:
    void Started() override;
    void Step(float) override;
    void Press(float direction);
    Routine Scroll(float destination);

    Ref<ScrollList> ScrollRect_;
    // How far one press scrolls; 1 scrolls from one end of the list to the other. In long lists, it is less, so that nothing is skipped.
    float ScrollDistance_ = 0;
    float TimeToScroll_ = 0;
    Curve EaseType_ = Curve::Linear;
    Ref<Object> Back_, Next_;                              // the two arrows
    bool IsHint_ = false; // true: the arrows are only a hint, and disappear for good when the player drags the list
    float mCurrentDestination = 0;
    Ref<Run> mScrolling;                                   // null while the list isn't scrolled by a press
    DESCRIBED(ScrollViewButton);
};
