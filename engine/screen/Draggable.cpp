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

// None where the object isn't seen.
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

// ---- the finger

void Draggable::Started() {
    if (!tile) throw std::logic_error("a Draggable needs a tile, a child that is seen and moves");
    if (!tile->get<Canvas>()) tile->add<Canvas>();
}

void Draggable::Pressed(const Pointer&) {
    if (!isAvailable) return;
    mIsPressed = true;
    OnPress();
}

// A drag that ends over its own tile is no tap
void Draggable::Clicked(const Pointer&) { if (isAvailable && !mIsDragged) OnTap(); }

bool Draggable::leadsToSlot(const Pointer& pointer) const {
    constexpr float nearly = 0.94f;            // the cosine of 20 degrees
    auto way = Vector3(pointer.position - pointer.start).normalized();
    return std::ranges::any_of(slots, [&](auto& slot) {
        if (!slot || !slot->isActive()) return false;
        auto& place = slot->transform();
        auto at = screen().toScreen(slot->object(), place.toWorld(Vector3(place.rectangle().centre())));
        return at && dot(way, Vector3(*at - pointer.start).normalized()) > nearly;
    });
}

bool Draggable::WantsDrag(const Pointer& pointer) const {
    auto list = object().findAbove<ScrollList>();
    bool isForList = list && list->isHorizontal != list->isVertical && list->hasMore() && list->WantsDrag(pointer) && !leadsToSlot(pointer);
    return isAvailable && tile && !isForList;
}

void Draggable::DragStarted(const Pointer& pointer) {
    if (!isAvailable || !tile) return;
    leaveHome();
    mIsDragged = true;
    mSlot = nullptr;
    mHand = pointer.number;
    mFinger = pointer.position;
    mTrail = mWay;
    mLift = mWay - wayIntoHand();
    OnLift();
}

void Draggable::leaveHome() {
    if (std::exchange(mIsAway, true)) return;
    mHome = tile->transform.position().xy();
    mWay = {};
}

void Draggable::Dragged(const Pointer& pointer) { mFinger = pointer.position; }

void Draggable::DragEnded(const Pointer&) {
    if (!mIsDragged) return;
    mIsDragged = mIsPressed = mHasArrived = false;
    mSlot = nearestSlot();
    if (!mSlot) OnMiss();
}

void Draggable::Disabled() {
    mIsPressed = mIsDragged = false;           // nobody holds what isn't there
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
    layer->leavesMasks = false;
}

void Draggable::goTo(Ref<DropSlot> slot) {
    leaveHome();
    mIsDragged = mHasArrived = false;
    mSlot = slot;
}

// Of the finger and the tile above it, the better one counts.
Ref<DropSlot> Draggable::nearestSlot() const {
    auto shown = screen().toScreen(*tile, tile->transform.worldPosition());
    Ref<DropSlot> nearest;
    float least = 0;
    std::vector<Ref<DropSlot>> all = slots;
    if (all.empty()) all = world().findAll<DropSlot>();
    for (auto& slot : all) {
        if (!slot || !slot->isActive()) continue;
        for (auto point : {std::optional(mFinger), shown}) {
            auto away = point ? slot->distanceTo(*point) : std::nullopt;
            if (away && slot == favourite) return slot;
            if (!away || (nearest && *away >= least)) continue;
            nearest = slot;
            least = *away;
        }
    }
    return nearest;
}

// ---- the tile

Vector2 Draggable::wayTo(Vector3 worldPoint) const {
    auto& t = transform();
    return mWay + (t.toLocal(worldPoint) - t.toLocal(tile->transform.worldPosition())).xy();
}

Vector2 Draggable::wayIntoHand() const {
    auto held = screen().toWorld(object(), mFinger + aboveFinger);
    return held ? wayTo(*held) : Vector2();
}

void Draggable::LateStep(float seconds) {
    if (!tile) return;
    if (mSlot && !mSlot->isActive()) goHome();
    auto part = [&](float pace) { return 1 - std::exp(-seconds * pace); };
    Vector2 wanted;
    float size = mIsPressed ? 1.12f : 1, turn = 0;
    if (mIsDragged) {
        input().keep(mHand);
        wanted = wayIntoHand();
        mLift = mLift * (1 - part(26));
        mTrail += (wanted - mTrail) * part(26);
        turn = std::clamp((mTrail.x - wanted.x) * 0.08f, -12.f, 12.f);
        if (nearestSlot()) size = 1;
    } else if (mSlot) {
        wanted = wayTo(mSlot->transform().toWorld(Vector3(mSlot->transform().rectangle().centre())));
        size = mSlot->tileSize;
    }

    auto& shown = tile->transform;
    float now = shown.scale().x;
    if (now != size) now = std::abs(size - now) < 0.001f ? size : now + (size - now) * part(14);
    if (now != shown.scale().x) shown.setScale({now, now, 1});
    if (!mIsAway) return;

    mWay = mIsDragged ? wanted + mLift : mSlot && mHasArrived ? wanted : mWay + (wanted - mWay) * part(13);
    bool isThere = !mIsDragged && (wanted - mWay).length() <= 2;
    mIsAway = mSlot || !isThere;
    shown.setPosition(mIsAway ? mHome + mWay : mHome);
    shown.setRotation(Quaternion::euler({0, 0, turn}));
    auto layer = tile->get<Canvas>();
    layer->order = mIsAway ? 5 : 0;
    layer->leavesMasks = mIsAway;
    if (!mSlot || !isThere || std::exchange(mHasArrived, true)) return;
    Ref<Draggable> self = this;
    auto slot = mSlot;
    OnDrop(slot);
    if (self && slot) slot->OnDrop(self);
}

}
