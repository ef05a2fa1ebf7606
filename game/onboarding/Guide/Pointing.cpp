#include "game/onboarding/Guide/Pointing.h"
#include "engine/core/Describe.h"
#include "engine/screen/Ease.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Rest.h"
#include "engine/screen/Screen.h"
#include "game/kernel/Manager.h"
#include "game/kernel/PopupSignals.h"
#include "game/onboarding/Guide/Spotlight.h"
#include <algorithm>
#include <cmath>
#include <numbers>

DESCRIBE(Pointing, MEMBER(target), MEMBER(to), MEMBER(gesture), MEMBER(waits), MEMBER(isDark), MEMBER(blocks), MEMBER(Light_),
    MEMBER(Hand_), MEMBER(Touch_), MEMBER(Arrow_), MEMBER(Ring_), MEMBER(Carried_), MEMBER(BackAfter_), MEMBER(NextAfter_),
    OPERATION_WITH(Tap, Ref<Object>), OPERATION_WITH(Hold, Ref<Object>), OPERATION_WITH(Look, Ref<Object>),
    OPERATION_WITH(DragTo, Ref<Object>), OPERATION(Off))

namespace {

constexpr float TapEvery = 1.5f, HoldEvery = 2.6f, DragEvery = 2.4f;

// How far something has come that lasts from one time to another: 0 to 1.
float Part(float time, float from, float to) { return std::clamp((time - from) / (to - from), 0.f, 1.f); }

Rectangle Grown(const Rectangle& r, float by) { return {r.min - Vector2{by, by}, r.size + Vector2{by, by} * 2}; }

void Turn(Object& o, float degrees) { o.transform.setRotation(Quaternion::euler({0, 0, degrees})); }
void Size(Object& o, float scale) { o.transform.setScale({scale, scale, 1}); }

}

void Pointing::Show(Gesture newGesture, Ref<Object> newTarget, Ref<Object> newTo) {
    gesture = newTarget ? newGesture : Gesture::Nothing;
    target = newTarget;
    to = newTo;
    mTime = -(mIsFollowed ? std::min(waits, NextAfter_) : waits);
    mLit = 0;
    auto word = target && gesture == Gesture::Drag ? target->findBelow<Label>() : nullptr;
    if (!word && gesture == Gesture::Drag) word = target->findBelow<Label>(Find::All);         // its page is about to be shown
    Carried_->findBelow<Label>(Find::All)->text = word ? word->text : "";
}

Rectangle Pointing::PlaceOf(const Object& o) const {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (auto& corner : o.transform.worldCorners()) {
        auto seen = screen().toScreen(o, corner);              // it may stand in the city
        auto here = transform().toLocal(seen ? Vector3(*seen) : corner);
        low = {std::min(low.x, here.x), std::min(low.y, here.y)};
        high = {std::max(high.x, here.x), std::max(high.y, here.y)};
    }
    return {low, high - low};
}

// A popup lies there, or the narrator speaks first: a touch wouldn't get through. What is only to be seen is shown all the same.
bool Pointing::IsCovered() const {
    if (gesture == Gesture::Look) return false;
    auto middle = screen().toScreen(*target, target->transform.toWorld(Vector3(target->transform.rectangle().centre())));
    if (!middle && screen().cameraOf(*target)) return true;    // it is behind the viewer
    auto met = middle ? screen().at(*middle) : std::vector<Ref<Graphic>>();
    auto popup = met.empty() ? nullptr : met.front()->object().findAbove<PopupSignals>();
    return popup && popup != target->findAbove<PopupSignals>();
}

// After a minute in which nobody was there, the finger stays on its target, and nothing has to be drawn any more.
bool Pointing::Rests() const {
    constexpr float minute = 60;
    float time = std::fmod(std::max(mTime, 0.f), TapEvery);
    return gesture == Gesture::Tap && mTime > minute && isNobodyThere() && time > 0.5f && time < 0.62f;
}

void Pointing::LateStep(float seconds) {
    bool isThere = gesture != Gesture::Nothing && target && target->isActive() && !IsCovered();
    if (input().wentDown()) mIsFollowed = isThere && mTime > 0;
    if (input().isBusy() && gesture != Gesture::Look) mTime = std::min(mTime, -BackAfter_);
    if (!Rests()) mTime += seconds;
    bool isSeen = isThere && mTime > 0;
    bool isLook = gesture == Gesture::Look;
    Light_->object().setActive(isThere && (isDark || blocks));
    Hand_->setActive(isSeen && !isLook);
    Touch_->setActive(isSeen && !isLook);
    Ring_->setActive(isThere && !isLook && (isSeen || waits <= 0));
    Arrow_->setActive(isSeen && isLook);
    Carried_->setActive(isSeen && gesture == Gesture::Drag && !Carried_->findBelow<Label>(Find::All)->text.empty());
    if (!isThere) return;
    auto place = PlaceOf(*target), goal = to ? PlaceOf(*to) : place;
    if (gesture == Gesture::Hold) place.min += Inside(place.centre()) - place.centre();
    MoveLight(place, goal, seconds);
    MoveRing(place);
    if (isLook) MoveArrow(std::fmod(mTime, 3.2f) < 1.6f ? place : goal);
    else MoveHand(place, goal);
}

// Who runs there holds a finger on the way, if it is too far to be seen.
Vector2 Pointing::Inside(Vector2 point) const {
    auto room = Grown(transform().rectangle(), -170);
    return {std::clamp(point.x, room.min.x, room.max().x), std::clamp(point.y, room.min.y, room.max().y)};
}

// The light closes in on its place.
void Pointing::MoveLight(const Rectangle& place, const Rectangle& goal, float seconds) {
    mLit = std::min(mLit + seconds / 0.5f, 1.f);
    float margin = 16 + 700 * (1 - eased(Ease::OutCubic, mLit));
    Light_->places = {Grown(place, margin)};
    if (to) Light_->places.push_back(Grown(goal, margin));
    Light_->blocks = blocks;
    Light_->colour.a = isDark ? 0.52f * mLit : 0;
}

// Tall things are touched from their side, wide ones from below, so that what stands on them can be read.
float Pointing::Reach(const Rectangle& place) const {
    auto room = transform().rectangle();
    bool isTall = place.size.y > place.size.x * 1.15f, isLow = place.min.y - room.min.y < 130;
    float angle = isTall ? 78.f : isLow ? 152.f : 28.f;
    return place.centre().x > room.min.x + room.size.x * 0.66f ? -angle : angle;
}

void Pointing::MoveHand(const Rectangle& place, const Rectangle& goal) {
    float angle = Reach(place), turned = angle * std::numbers::pi_v<float> / 180;
    Vector2 wrist{std::sin(turned), -std::cos(turned)};        // from the fingertip
    Vector2 tip = place.centre() + wrist * (std::min(place.size.x, place.size.y) * 0.16f);
    float every = gesture == Gesture::Tap ? TapEvery : gesture == Gesture::Hold ? HoldEvery : DragEvery;
    float time = std::fmod(std::max(mTime, 0.f), every), rest = every - 0.35f;
    float down = eased(Ease::InOutSine, Part(time, 0.1f, 0.5f))
        - eased(Ease::InOutSine, Part(time, gesture == Gesture::Tap ? 0.7f : rest, every));
    float pressed = Part(time, 0.42f, 0.52f) - Part(time, gesture == Gesture::Tap ? 0.62f : rest, gesture == Gesture::Tap ? 0.75f : every);
    Vector2 at = tip + wrist * (80 * (1 - down));
    auto touch = Touch_->get<Image>();
    if (gesture == Gesture::Drag) {
        at += (goal.centre() - place.centre()) * eased(Ease::InOutCubic, Part(time, 0.65f, 1.75f));
        bool isBack = time < 0.1f || time > rest;              // it comes again from where it began
        Hand_->get<CanvasGroup>()->alpha = isBack ? std::min(Part(time, 0, 0.1f), 1 - Part(time, rest, every - 0.05f)) : 1;
        Carried_->transform.setSize(place.size);
        Carried_->transform.setPosition(at - tip + place.centre());
        Carried_->get<CanvasGroup>()->alpha = pressed * 0.85f;
    } else {
        Hand_->get<CanvasGroup>()->alpha = std::min(mTime * 6, 1.f);
    }
    Hand_->transform.setPosition(at);
    Turn(*Hand_, angle);
    Size(*Hand_, 1 - 0.1f * pressed);

    float spread = Part(time, 0.5f, 1.05f);
    bool isHold = gesture == Gesture::Hold;
    Touch_->transform.setPosition(gesture == Gesture::Drag ? at : tip);
    Size(*Touch_, isHold ? 1.15f : 0.35f + 1.1f * eased(Ease::OutQuad, spread));
    touch->fill = isHold ? Part(time, 0.55f, rest) : 1;
    touch->colour.a = isHold ? pressed : spread > 0 ? 1 - spread : 0;
}

// It goes out from the target, again and again.
void Pointing::MoveRing(const Rectangle& place) {
    float part = std::fmod(std::max(mTime + waits, 0.f) + 0.9f, TapEvery) / TapEvery;
    auto ring = Grown(place, 8 + 34 * eased(Ease::OutQuad, part));
    Ring_->transform.setSize(ring.size);
    Ring_->transform.setPosition(ring.centre());
    Ring_->get<Image>()->colour.a = 1 - part * part;
}

void Pointing::MoveArrow(const Rectangle& place) {
    auto room = transform().rectangle();
    Size(*Arrow_, eased(Ease::OutBack, Part(mTime, 0, 0.3f)));
    if (auto middle = place.centre(); !room.contains(middle)) {        // out of sight: the way there
        auto edge = Grown(room, -60 - 20 * std::abs(std::sin(mTime * 4)));
        Vector2 at{std::clamp(middle.x, edge.min.x, edge.max().x), std::clamp(middle.y, edge.min.y, edge.max().y)}, way = middle - at;
        Arrow_->transform.setPosition(at);
        return Turn(*Arrow_, std::atan2(way.x, -way.y) * 180 / std::numbers::pi_v<float>);
    }
    // No room above: it comes from below, or along what is wide, from the screen's middle
    bool isHigh = room.max().y - place.max().y < 130;
    if (isHigh && place.size.x < place.size.y * 1.5f) {
        Arrow_->transform.setPosition(Vector2{place.centre().x, place.min.y - 12 - 26 * std::abs(std::sin(mTime * 4))});
        return Turn(*Arrow_, 180);
    }
    float hop = 12 + 26 * std::abs(std::sin(mTime * 4)), side = place.centre().x < room.centre().x ? 1.f : -1.f;
    Vector2 edge = isHigh ? Vector2{place.centre().x + side * (place.size.x / 2 + hop), place.centre().y}
                          : Vector2{place.centre().x, std::min(place.max().y + hop, room.max().y - 118)};
    Arrow_->transform.setPosition(edge);
    Turn(*Arrow_, isHigh ? -90 * side : 0);
}

void PointAt(Ref<Object> target, bool isOn) {
    auto pointing = manager<Pointing>();
    if (!pointing) return;
    if (isOn) pointing->Tap(target);
    else if (pointing->target == target) pointing->Off();
}
