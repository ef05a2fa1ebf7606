#include "game/ui/ScrollViewButton.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/ScrollList.h"
#include <algorithm>

DESCRIBE(ScrollViewButton, MEMBER(ScrollRect_), MEMBER(ScrollDistance_), MEMBER(TimeToScroll_), MEMBER(EaseType_),
    MEMBER(Back_), MEMBER(Next_), MEMBER(IsHint_), OPERATION(ScrollPositive), OPERATION(ScrollNegative))

void ScrollViewButton::Started() {
    if (IsHint_ && ScrollRect_) ScrollRect_->OnDragStarted.add(this, [this] { object().setActive(false); });
}

void ScrollViewButton::Step(float) {
    if (ScrollRect_->isDragging()) {
        stopRoutines();
        mWasPushed = true;
    }
    constexpr float end = 0.02f;
    float place = ScrollRect_->position().x;
    bool hasMore = ScrollRect_->hasMore();
    if (Back_) Back_->setActive(hasMore && place > end);
    if (Next_) Next_->setActive(hasMore && place < 1 - end);
}

// From where the last press leads to; or from where a finger has left the list since.
void ScrollViewButton::Press(float distance) {
    if (std::exchange(mWasPushed, false)) mCurrentDestination = ScrollRect_->position().x;
    stopRoutines();
    ScrollRect_->stop();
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
