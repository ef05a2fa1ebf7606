#include "engine/screen/Draggable.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Screen.h"
#include "engine/screen/ScrollList.h"
#include <algorithm>
#include <cmath>

namespace engine {

DESCRIBE(Draggable, MEMBER(tile), MEMBER(slots), MEMBER(isAvailable), MEMBER(OnPress), MEMBER(OnTap), MEMBER(OnLift), MEMBER(OnDrop),
    MEMBER(OnMiss), OPERATION(goHome))
DESCRIBE(DropSlot, MEMBER(reach), MEMBER(field), MEMBER(tileSize), MEMBER(OnDrop))

namespace {

constexpr Vector2 aboveFinger{0, 64};

// Returns the distance of a screen point from the object's rectangle, in the object's units. Null if the object's plane isn't visible
// there.
std::optional<float> distance(const Object& object, Vector2 point) {
    auto world = screen().toWorld(object, point);
    if (!world) return {};
    auto box = object.transform.rectangle();
    Vector2 at = object.transform.toLocal(*world).xy();
    return (at - Vector2{std::clamp(at.x, box.min.x, box.max().x), std::clamp(at.y, box.min.y, box.max().y)}).length();
}

}

std::optional<float> DropSlot::distanceTo(Vector2 point) const {
    auto away = distance(object(), point);
    bool isOverField = field && distance(*field, point) == 0.f;
    return isOverField || (away && *away <= reach) ? away : std::nullopt;
}

// ---- dragging

void Draggable::Started() {
    if (!tile) throw std::logic_error("the Draggable needs a `tile`: the visible child that players drag");
    if (!tile->get<Canvas>()) tile->add<Canvas>();
}

void Draggable::Pressed(const Pointer&) {
    if (!isAvailable) return;
    mIsPressed = true;
    OnPress();
}

// Called after a tap, but also after a drag that ends over the same tile. This isn't a tap, so OnTap isn't called then.
void Draggable::Clicked(const Pointer&) { if (isAvailable && !mIsDragged) OnTap(); }

bool Draggable::leadsToSlot(const Pointer& pointer) const {
    constexpr float nearly = 0.94f;            // cosine of 20 degrees: the largest angle between the drag and the way to the slot
    auto direction = Vector3(pointer.position - pointer.start).normalized();
    return std::ranges::any_of(slots, [&](auto& slot) {
        if (!slot || !slot->isActive()) return false;
        auto at = screen().toScreen(slot->object(), slot->transform().worldCentre());
        return at && dot(direction, Vector3(*at - pointer.start).normalized()) > nearly;
    });
}

bool Draggable::WantsDrag(const Pointer& pointer) const {
    auto list = object().findAbove<ScrollList>();
    bool isForList = list && list->isHorizontal != list->isVertical && list->canScroll() && list->WantsDrag(pointer)
        && !leadsToSlot(pointer);
    return isAvailable && tile && !isForList;
}

void Draggable::DragStarted(const Pointer& pointer) {
    if (!isAvailable || !tile) return;
    leaveHome();
    mIsDragged = true;
    mSlot = nullptr;
    mPointer = pointer.number;
    mFingerPosition = pointer.position;
    mTrail = mOffset;
    mLift = mOffset - offsetToFinger();
    OnLift();
}

void Draggable::leaveHome() {
    if (std::exchange(mIsAway, true)) return;
    mHome = tile->transform.position().xy();
    mOffset = {};
}

void Draggable::Dragged(const Pointer& pointer) { mFingerPosition = pointer.position; }

void Draggable::DragEnded(const Pointer&) {
    if (!mIsDragged) return;
    mIsDragged = mIsPressed = mHasArrived = false;
    mSlot = nearestSlot();
    if (!mSlot) OnMiss();
}

void Draggable::Disabled() {
    mIsPressed = mIsDragged = false;           // ends the drag now: inactive objects aren't told when the finger is lifted
}

void Draggable::goHome() {
    mSlot = nullptr;
    if (!isActive()) arriveHome();
}

void Draggable::arriveHome() {
    if (!std::exchange(mIsAway, false)) return;
    tile->transform.setPosition(mHome);
    tile->transform.setRotation({});
    tile->transform.setScale({1, 1, 1});
    auto layer = tile->get<Canvas>();
    layer->order = 0;
    layer->ignoresMasks = false;
}

void Draggable::goTo(Ref<DropSlot> slot) {
    leaveHome();
    mIsDragged = mHasArrived = false;
    mSlot = slot;
}

// Returns the slot that is nearest to the finger, or to the place of the tile above the finger. (The tile itself may still be on its way,
// if the frame rate is low.) If both are over a slot, the finger's slot counts. `preferredSlot` wins if it is near enough.
Ref<DropSlot> Draggable::nearestSlot() const {
    Ref<DropSlot> nearest;
    float leastDistance = 0;
    std::vector<Ref<DropSlot>> all = slots;
    if (all.empty()) all = world().findAll<DropSlot>();
    for (auto point : {mFingerPosition, mFingerPosition + aboveFinger})
        for (auto& slot : all) {
            auto away = slot && slot->isActive() ? slot->distanceTo(point) : std::nullopt;
            if (away && slot == preferredSlot) return slot;
            if (!away || (nearest && *away >= leastDistance)) continue;
            nearest = slot;
            leastDistance = *away;
        }
    return nearest;
}

// ---- moving the tile

Vector2 Draggable::offsetTo(Vector3 worldPoint) const {
    auto& t = transform();
    return mOffset + (t.toLocal(worldPoint) - t.toLocal(tile->transform.worldPosition())).xy();
}

Vector2 Draggable::offsetToFinger() const {
    auto finger = screen().toWorld(object(), mFingerPosition + aboveFinger);
    return finger ? offsetTo(*finger) : Vector2();
}

void Draggable::LateStep(float seconds) {
    if (!tile) return;
    if (mSlot && !mSlot->isActive()) goHome();
    auto part = [&](float pace) { return 1 - std::exp(-seconds * pace); };         // fraction of the remaining way to go in this frame
    Vector2 wanted;
    float size = mIsPressed ? 1.12f : 1, turn = 0;
    if (mIsDragged) {
        input().keepActive(mPointer);
        wanted = offsetToFinger();
        mLift = mLift * (1 - part(26));
        mTrail += (wanted - mTrail) * part(26);
        turn = std::clamp((mTrail.x - wanted.x) * 0.08f, -12.f, 12.f);
        if (nearestSlot()) size = 1;
    } else if (mSlot) {
        wanted = offsetTo(mSlot->transform().worldCentre());
        size = mSlot->tileSize;
    }

    auto& tileTransform = tile->transform;
    float now = tileTransform.scale().x;
    if (now != size) now = std::abs(size - now) < 0.001f ? size : now + (size - now) * part(14);
    if (now != tileTransform.scale().x) tileTransform.setScale({now, now, 1});
    if (!mIsAway) return;

    mOffset = mIsDragged ? wanted + mLift : mSlot && mHasArrived ? wanted : mOffset + (wanted - mOffset) * part(13);
    bool isAtGoal = !mIsDragged && (wanted - mOffset).length() <= 2;
    mIsAway = mSlot || !isAtGoal;
    tileTransform.setPosition(mIsAway ? mHome + mOffset : mHome);
    tileTransform.setRotation(Quaternion::euler({0, 0, turn}));
    auto layer = tile->get<Canvas>();
    layer->order = mIsAway ? 5 : 0;
    layer->ignoresMasks = mIsAway;
    if (!mSlot || !isAtGoal || std::exchange(mHasArrived, true)) return;
    Ref<Draggable> self = this;
    auto slot = mSlot;
    OnDrop(slot);
    if (self && slot) slot->OnDrop(self);
}

}
