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
    if (ScrollRect_->isDragging()) stopRoutines();
    constexpr float end = 0.02f;
    float position = ScrollRect_->position().x;
    bool canScroll = ScrollRect_->canScroll();
    if (Back_) Back_->setActive(canScroll && position > end);
    if (Next_) Next_->setActive(canScroll && position < 1 - end);
}

// Starts from the list's current position, or from the destination of the last press if the list is still on its way there.
void ScrollViewButton::Press(float direction) {
    constexpr float repeated = 0.15f;          // fraction of the visible part that stays visible, so that players don't lose their place
    float visible = ScrollRect_->transform().rectangle().size.x, hidden = ScrollRect_->content->transform.rectangle().size.x - visible;
    float distance = std::min(ScrollDistance_, visible * (1 - repeated) / std::max(hidden, 1.f));
    float from = mScrolling ? mCurrentDestination : ScrollRect_->position().x;
    stopRoutines();
    ScrollRect_->stop();
    mCurrentDestination = std::clamp(from + direction * distance, 0.f, 1.f);
    mScrolling = start(Scroll(mCurrentDestination));
}

Routine ScrollViewButton::Scroll(float destination) {
    Vector2 position = ScrollRect_->position();
    float from = position.x;
    for (float time = 0; time < TimeToScroll_; time += clock().frameSeconds()) {
        position.x = from + easeOut(time / TimeToScroll_, EaseType_) * (destination - from);
        ScrollRect_->setPosition(position);
        co_await nextFrame();
    }
    position.x = destination;
    ScrollRect_->setPosition(position);
}
