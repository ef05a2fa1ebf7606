#include "game/ui/ScrollViewButton.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/ScrollList.h"
#include <algorithm>

DESCRIBE(ScrollViewButton, MEMBER(ScrollRect_), MEMBER(ScrollDistance_), MEMBER(TimeToScroll_), MEMBER(EaseType_),
    OPERATION(ScrollPositive), OPERATION(ScrollNegative))

void ScrollViewButton::Press(float distance) {
    stopRoutines();
    mCurrentDestination = std::clamp(mCurrentDestination + distance, 0.f, 1.f);
    start(Scroll(mCurrentDestination));
}

Routine ScrollViewButton::Scroll(float destination) {
    Vector2 place = ScrollRect_->position();
    float from = place.x;
    for (float time = 0; time < TimeToScroll_; time += clock().frameSeconds()) {
        place.x = from + easeOut(time / TimeToScroll_, EaseType_) * (destination - from);
        ScrollRect_->setPosition(place);
        co_await nextFrame();
    }
    place.x = destination;
    ScrollRect_->setPosition(place);
}
