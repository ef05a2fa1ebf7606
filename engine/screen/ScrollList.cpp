#include "engine/screen/ScrollList.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(ScrollList, MEMBER(content), MEMBER(isHorizontal), MEMBER(isVertical), MEMBER(isCentred), MEMBER(movement), MEMBER(hasInertia),
    MEMBER(wheelStep), MEMBER(OnMove), MEMBER(OnDragStarted), MEMBER(OnDragged), MEMBER(OnDragEnded))

namespace {

// The content's rectangle, in the window's coordinates.
Rectangle within(const Transform& window, const Transform& content) {
    auto corners = content.worldCorners();
    Vector2 low = window.toLocal(corners[0]).xy(), high = window.toLocal(corners[2]).xy();
    return {{std::min(low.x, high.x), std::min(low.y, high.y)}, {std::abs(high.x - low.x), std::abs(high.y - low.y)}};
}

// How far it must move to cover the window; when it is smaller, to stand where it should: 0 at the low end, 1 at the high one.
float missing(float windowLow, float windowHigh, float low, float high, float place) {
    if (high - low <= windowHigh - windowLow) return (windowLow - low) * (1 - place) + (windowHigh - high) * place;
    if (low > windowLow) return windowLow - low;
    return high < windowHigh ? windowHigh - high : 0;
}

}

Vector2 ScrollList::room() const {
    if (!content) return {};
    auto larger = within(transform(), content->transform).size - transform().rectangle().size;
    return {std::max(larger.x, 0.f), std::max(larger.y, 0.f)};
}

Vector2 ScrollList::beyond() const {
    if (!content || movement == ScrollMovement::Unrestricted) return {};
    auto window = transform().rectangle(), c = within(transform(), content->transform);
    return {isHorizontal ? missing(window.min.x, window.max().x, c.min.x, c.max().x, isCentred ? 0.5f : 0) : 0,
        isVertical ? missing(window.min.y, window.max().y, c.min.y, c.max().y, 1) : 0};
}

Vector2 ScrollList::position() const {
    if (!content) return {};
    Vector2 larger = room(), hidden = transform().rectangle().min - within(transform(), content->transform).min;
    return {larger.x > 0 ? hidden.x / larger.x : 0, larger.y > 0 ? hidden.y / larger.y : 0};
}

void ScrollList::setPosition(Vector2 position) {
    if (!content) return;
    Vector2 by = (this->position() - position) * room();
    moveBy({isHorizontal ? by.x : 0, isVertical ? by.y : 0});
}

bool ScrollList::bringIntoSight(const Object& item, float seconds) {
    if (!content) return true;
    constexpr float nearness = 1, slowness = 6.3f;             // a tenth of the way in a sixtieth of a second
    constexpr float edge = 0.1f;               // of the window, where arrows may lie over it
    auto window = transform().rectangle(), place = within(transform(), item.transform), all = within(transform(), content->transform);
    auto outside = [&](float Vector2::*way) {
        float low = window.min.*way, high = window.max().*way, free = window.size.*way * edge;
        float by = std::max(place.max().*way - high + free, 0.f) + std::min(place.min.*way - low - free, 0.f);
        return std::clamp(by, std::min(all.min.*way - low, 0.f), std::max(all.max().*way - high, 0.f));
    };
    Vector2 missing{isHorizontal ? outside(&Vector2::x) : 0, isVertical ? outside(&Vector2::y) : 0};
    if (missing.length() < nearness) return true;
    moveBy(missing * -(1 - std::exp(-slowness * seconds)));
    return false;
}

void ScrollList::moveBy(Vector2 by) { content->transform.setPosition(content->transform.position().xy() + by); }

// ---- dragging

bool ScrollList::hasMore() const { return (isHorizontal && room().x > 0.5f) || (isVertical && room().y > 0.5f); }

bool ScrollList::WantsDrag(const Pointer& pointer) const {
    Vector2 way = pointer.position - pointer.start;
    bool isAcross = isHorizontal ? std::abs(way.y) > std::abs(way.x) : std::abs(way.x) > std::abs(way.y);
    return isHorizontal == isVertical || !isAcross;
}

void ScrollList::DragStarted(const Pointer&) {
    mIsDragging = true;
    mDragged = velocity = {};
    OnDragStarted();
}

void ScrollList::Dragged(const Pointer& pointer) {
    if (!content || !mIsDragging) return;
    Vector2 by{isHorizontal ? pointer.moved.x : 0, isVertical ? pointer.moved.y : 0};
    Vector2 pull = beyond();
    if (movement == ScrollMovement::Elastic) by = {pull.x * by.x < 0 ? by.x * 0.4f : by.x, pull.y * by.y < 0 ? by.y * 0.4f : by.y};
    moveBy(by);
    if (movement == ScrollMovement::Clamped) moveBy(beyond());
    mDragged += by;
    OnDragged();
}

void ScrollList::DragEnded(const Pointer&) {
    mIsDragging = false;
    OnDragEnded();
}

void ScrollList::Scrolled(Vector2 steps) {
    if (!content) return;
    velocity = {};
    moveBy({isHorizontal ? -steps.x * wheelStep : 0, isVertical ? -steps.y * wheelStep : 0});
    moveBy(beyond());
}

// ---- rolling on, and back from beyond the ends

void ScrollList::LateStep(float seconds) {
    if (!content || seconds <= 0) return;
    if (mIsDragging || mDragged != Vector2()) {                // a flick may begin and end within one long frame
        float lasted = std::max(seconds, host().clock.realFrameSeconds());
        velocity = mix(velocity, std::exchange(mDragged, Vector2()) * (1 / lasted), std::min(1.f, lasted * 12));
    }
    if (!mIsDragging) {
        if (!hasInertia) velocity = {};
        if (velocity.length() < 8) velocity = {}; else moveBy(velocity * seconds);
        velocity = velocity * std::pow(0.05f, seconds);
        Vector2 pull = beyond();
        if (pull.x != 0) velocity.x = 0;
        if (pull.y != 0) velocity.y = 0;
        bool isThere = movement == ScrollMovement::Clamped || pull.length() < 0.5f;
        if (pull != Vector2()) moveBy(pull * (isThere ? 1 : std::min(1.f, seconds * 12)));
    }
    Vector2 now = position();
    if (now == mLastPosition) return;
    mLastPosition = now;
    OnMove(now);
}

}
