#include "engine/screen/ScrollList.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(ScrollList, MEMBER(content), MEMBER(isHorizontal), MEMBER(isVertical), MEMBER(isCentred), MEMBER(movement), MEMBER(hasInertia),
    MEMBER(wheelStep), MEMBER(OnMove), MEMBER(OnDragStarted), MEMBER(OnDragged), MEMBER(OnDragEnded))

namespace {

// Returns the rectangle of `content` in the coordinates of `window`.
Rectangle rectangleIn(const Transform& window, const Transform& content) {
    auto corners = content.worldCorners();
    Vector2 low = window.toLocal(corners[0]).xy(), high = window.toLocal(corners[2]).xy();
    return {{std::min(low.x, high.x), std::min(low.y, high.y)}, {std::abs(high.x - low.x), std::abs(high.y - low.y)}};
}

// Returns how far the content must move to cover the window, which is the list's own rectangle. If the content is smaller than the window,
// returns how far it must move to be aligned: with `alignment` 0 at the low end, with 1 at the high end.
float missing(float windowLow, float windowHigh, float low, float high, float alignment) {
    if (high - low <= windowHigh - windowLow) return (windowLow - low) * (1 - alignment) + (windowHigh - high) * alignment;
    if (low > windowLow) return windowLow - low;
    return high < windowHigh ? windowHigh - high : 0;
}

}

Vector2 ScrollList::scrollRange() const {
    if (!content) return {};
    auto larger = rectangleIn(transform(), content->transform).size - transform().rectangle().size;
    return {std::max(larger.x, 0.f), std::max(larger.y, 0.f)};
}

Vector2 ScrollList::offsetIntoLimits() const {
    if (!content || movement == ScrollMovement::Unrestricted) return {};
    auto window = transform().rectangle(), c = rectangleIn(transform(), content->transform);
    return {isHorizontal ? missing(window.min.x, window.max().x, c.min.x, c.max().x, isCentred ? 0.5f : 0) : 0,
        isVertical ? missing(window.min.y, window.max().y, c.min.y, c.max().y, 1) : 0};
}

Vector2 ScrollList::position() const {
    if (!content) return {};
    Vector2 larger = scrollRange(), hidden = transform().rectangle().min - rectangleIn(transform(), content->transform).min;
    return {larger.x > 0 ? hidden.x / larger.x : 0, larger.y > 0 ? hidden.y / larger.y : 0};
}

void ScrollList::setPosition(Vector2 position) {
    if (!content) return;
    Vector2 by = (this->position() - position) * scrollRange();
    moveBy({isHorizontal ? by.x : 0, isVertical ? by.y : 0});
}

bool ScrollList::bringIntoSight(const Object& item, float seconds) {
    if (!content) return true;
    constexpr float tolerance = 1, speed = 6.3f;               // speed: a tenth of the remaining distance in 1/60 second
    constexpr float edge = 0.1f;               // fraction of the list's rectangle at each end that may be covered by arrows
    auto window = transform().rectangle(), place = rectangleIn(transform(), item.transform),
         all = rectangleIn(transform(), content->transform);
    auto outside = [&](float Vector2::*axis) {
        float low = window.min.*axis, high = window.max().*axis, free = window.size.*axis * edge;
        float by = std::max(place.max().*axis - high + free, 0.f) + std::min(place.min.*axis - low - free, 0.f);
        return std::clamp(by, std::min(all.min.*axis - low, 0.f), std::max(all.max().*axis - high, 0.f));
    };
    Vector2 missing{isHorizontal ? outside(&Vector2::x) : 0, isVertical ? outside(&Vector2::y) : 0};
    if (missing.length() < tolerance) return true;
    moveBy(missing * -(1 - std::exp(-speed * seconds)));
    return false;
}

void ScrollList::moveBy(Vector2 by) { content->transform.setPosition(content->transform.position().xy() + by); }

// ---- dragging

bool ScrollList::canScroll() const { return (isHorizontal && scrollRange().x > 0.5f) || (isVertical && scrollRange().y > 0.5f); }

bool ScrollList::WantsDrag(const Pointer& pointer) const {
    Vector2 drag = pointer.position - pointer.start;
    bool isAcross = isHorizontal ? std::abs(drag.y) > std::abs(drag.x) : std::abs(drag.x) > std::abs(drag.y);
    return canScroll() && (isHorizontal == isVertical || !isAcross);
}

void ScrollList::DragStarted(const Pointer&) {
    mIsDragging = true;
    mDragDistance = velocity = {};
    OnDragStarted();
}

void ScrollList::Dragged(const Pointer& pointer) {
    if (!content || !mIsDragging) return;
    Vector2 by{isHorizontal ? pointer.moved.x : 0, isVertical ? pointer.moved.y : 0};
    Vector2 pull = offsetIntoLimits();
    if (movement == ScrollMovement::Elastic) by = {pull.x * by.x < 0 ? by.x * 0.4f : by.x, pull.y * by.y < 0 ? by.y * 0.4f : by.y};
    moveBy(by);
    if (movement == ScrollMovement::Clamped) moveBy(offsetIntoLimits());
    mDragDistance += by;
    OnDragged();
}

void ScrollList::DragEnded(const Pointer&) {
    mIsDragging = false;
    OnDragEnded();
}

void ScrollList::Scrolled(Vector2 steps) {
    if (!content) return;
    velocity = {};
    float sideways = isVertical ? steps.x : steps.x - steps.y;                 // most mice have a vertical wheel only
    moveBy({isHorizontal ? -sideways * wheelStep : 0, isVertical ? -steps.y * wheelStep : 0});
    moveBy(offsetIntoLimits());
}

// ---- inertia, and moving back from beyond the ends

void ScrollList::LateStep(float seconds) {
    if (!content || seconds <= 0) return;
    if (mIsDragging || mDragDistance != Vector2()) {           // a flick may begin and end within one long frame
        float lasted = std::max(seconds, host().clock.realFrameSeconds());
        velocity = mix(velocity, std::exchange(mDragDistance, Vector2()) * (1 / lasted), std::min(1.f, lasted * 12));
    }
    if (!mIsDragging) {
        if (!hasInertia) velocity = {};
        if (velocity.length() < 8) velocity = {}; else moveBy(velocity * seconds);
        velocity = velocity * std::pow(0.05f, seconds);
        Vector2 pull = offsetIntoLimits();
        if (pull.x != 0) velocity.x = 0;
        if (pull.y != 0) velocity.y = 0;
        bool jumps = movement == ScrollMovement::Clamped || pull.length() < 0.5f;
        if (pull != Vector2()) moveBy(pull * (jumps ? 1 : std::min(1.f, seconds * 12)));
    }
    Vector2 now = position();
    if (now == mLastPosition) return;
    mLastPosition = now;
    OnMove(now);
}

}
