#include "game/ui/ScrollToItem.h"
#include "engine/core/Describe.h"
#include "engine/screen/ScrollList.h"
#include <algorithm>
#include <cmath>

DESCRIBE(ScrollToItem, MEMBER(wordPivotOffset))

float ScrollToItem::AnchorOf(const Object& item) const {
    auto room = item.transform.rectangle();
    return transform().toLocal(item.transform.toWorld({room.centre().x, room.min.y + room.size.y * wordPivotOffset, 0})).y;
}

void ScrollToItem::Nod(Ref<Object> item) {
    if (mNodding) mNodding->transform.setScale(mOwnScale);
    mNodding = item;
    mOwnScale = item->transform.scale();
    mNodded = 0;
}

void ScrollToItem::KeepNodding(float seconds) {
    if (!mNodding) return;
    constexpr float pi = 3.14159f, grows = 0.12f, nods = 2, length = 1;
    mNodded = std::min(mNodded + seconds, length);
    mNodding->transform.setScale(mOwnScale * (1 + grows * std::abs(std::sin(pi * nods * mNodded / length))));
    if (mNodded == length) mNodding = nullptr;
}

void ScrollToItem::CenterOnItem(Ref<Object> item) {
    Nod(item);
    auto list = object().get<ScrollList>();
    float more = list->content->transform.rectangle().size.y - transform().rectangle().size.y;
    if (more <= 0) return;                     // all of it is seen
    mDragTargetPostion = std::clamp(list->position().y - (AnchorOf(object()) - AnchorOf(*item)) / more, 0.f, 1.f);
    mIsDragging = true;
    list->stop();
}

void ScrollToItem::Step(float seconds) {
    KeepNodding(seconds);
    if (!mIsDragging) return;
    auto list = object().get<ScrollList>();
    auto at = list->position();
    constexpr float nearness = 0.001f, slowness = 6.3f;            // a tenth of the way in a sixtieth of a second
    float left = mDragTargetPostion - at.y;
    mIsDragging = std::abs(left) >= nearness && !list->isDragging();
    if (mIsDragging) list->setPosition({at.x, at.y + left * (1 - std::exp(-slowness * seconds))});
}
