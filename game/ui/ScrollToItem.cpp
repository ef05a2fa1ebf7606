#include "game/ui/ScrollToItem.h"
#include "engine/core/Describe.h"
#include "engine/screen/ScrollList.h"
#include <algorithm>
#include <cmath>

DESCRIBE(ScrollToItem, MEMBER(wordPivotOffset))

float ScrollToItem::AnchorOf(const Object& item) const {
    auto rectangle = item.transform.rectangle();
    return transform().toLocal(item.transform.toWorld({rectangle.centre().x, rectangle.min.y + rectangle.size.y * wordPivotOffset, 0})).y;
}

void ScrollToItem::StartPulse(Ref<Object> item) {
    if (mPulsingItem) mPulsingItem->transform.setScale(mScaleBefore);
    mPulsingItem = item;
    mScaleBefore = item->transform.scale();
    mPulseSeconds = 0;
}

void ScrollToItem::KeepPulsing(float seconds) {
    if (!mPulsingItem) return;
    constexpr float pi = 3.14159f, growth = 0.12f, pulses = 2, duration = 1;
    mPulseSeconds = std::min(mPulseSeconds + seconds, duration);
    mPulsingItem->transform.setScale(mScaleBefore * (1 + growth * std::abs(std::sin(pi * pulses * mPulseSeconds / duration))));
    if (mPulseSeconds == duration) mPulsingItem = nullptr;
}

void ScrollToItem::CenterOnItem(Ref<Object> item) {
    StartPulse(item);
    auto list = object().get<ScrollList>();
    float scrollRange = list->content->transform.rectangle().size.y - transform().rectangle().size.y;
    if (scrollRange <= 0) return;              // the whole list is visible, so there is nothing to scroll
    mDragTargetPostion = std::clamp(list->position().y - (AnchorOf(object()) - AnchorOf(*item)) / scrollRange, 0.f, 1.f);
    mIsDragging = true;
    list->stop();
}

void ScrollToItem::Step(float seconds) {
    KeepPulsing(seconds);
    if (!mIsDragging) return;
    auto list = object().get<ScrollList>();
    auto at = list->position();
    // `rate` is the speed of the scrolling: in each 1/60 second, the list scrolls a tenth of the distance that remains.
    constexpr float nearness = 0.001f, rate = 6.3f;
    float distance = mDragTargetPostion - at.y;
    mIsDragging = std::abs(distance) >= nearness && !list->isDragging();
    if (mIsDragging) list->setPosition({at.x, at.y + distance * (1 - std::exp(-rate * seconds))});
}
