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

void ScrollToItem::CenterOnItem(Ref<Object> item) {
    auto list = object().get<ScrollList>();
    float more = list->content->transform.rectangle().size.y - transform().rectangle().size.y;
    if (more <= 0) return;                     // all of it is seen
    mDragTargetPostion = std::clamp(list->position().y - (AnchorOf(object()) - AnchorOf(*item)) / more, 0.f, 1.f);
    mIsDragging = true;
    list->stop();
}

void ScrollToItem::Step(float seconds) {
    if (!mIsDragging) return;
    auto list = object().get<ScrollList>();
    auto at = list->position();
    constexpr float nearness = 0.001f, slowness = 6.3f;            // a tenth of the way in a sixtieth of a second
    float left = mDragTargetPostion - at.y;
    mIsDragging = std::abs(left) >= nearness && !list->isDragging();
    if (mIsDragging) list->setPosition({at.x, at.y + left * (1 - std::exp(-slowness * seconds))});
}
