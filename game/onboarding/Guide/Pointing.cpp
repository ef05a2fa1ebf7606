#include "game/onboarding/Guide/Pointing.h"
#include "engine/core/Describe.h"
#include "engine/screen/Ease.h"
#include "engine/screen/Image.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "game/kernel/Manager.h"
#include "game/kernel/PopupSignals.h"
#include "game/onboarding/Guide/Spotlight.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <tuple>

DESCRIBE(Pointing, MEMBER(Light_), MEMBER(Hand_), MEMBER(Touch_), MEMBER(Arrow_), MEMBER(Ring_), MEMBER(Carried_), MEMBER(BackAfter_),
    MEMBER(NextAfter_))

namespace {

constexpr float TapEvery = 1.5f, HoldEvery = 2.6f, DragEvery = 2.4f;

// Returns the part of the time between `from` and `to` that has passed: 0 to 1.
float Progress(float time, float from, float to) { return std::clamp((time - from) / (to - from), 0.f, 1.f); }

Rectangle Expanded(const Rectangle& r, float by) { return {r.min - Vector2{by, by}, r.size + Vector2{by, by} * 2}; }

std::pair<Gesture, Ref<Object>> TargetOf(const HintSettings& hint) {
    if (hint.tap) return {Gesture::Tap, hint.tap};
    if (hint.hold) return {Gesture::Hold, hint.hold};
    if (hint.drag) return {Gesture::Drag, hint.drag};
    return {hint.look ? Gesture::Look : Gesture::Nothing, hint.look};
}

void SetAngle(Object& o, float degrees) { o.transform.setRotation(Quaternion::euler({0, 0, degrees})); }
void Size(Object& o, float scale) { o.transform.setScale({scale, scale, 1}); }

}

Hint Pointing::Show(const HintSettings& settings) {
    if (TargetOf(settings).first == Gesture::Nothing) return nullptr;
    auto hint = std::make_shared<const HintSettings>(settings);
    mHints.push_back(hint);
    ChooseHint();
    return hint;
}

void Pointing::ChooseHint() {
    std::erase_if(mHints, [](auto& each) { return each.expired() || !TargetOf(*each.lock()).second; });
    auto rank = [](auto& hint) { return std::pair(TargetOf(*hint).second->isActive(), hint->isTutorial); };
    Hint best;
    for (auto& each : mHints) if (auto hint = each.lock(); !best || rank(hint) >= rank(best)) best = hint;
    if (best ? best == mShown.lock() : gesture == Gesture::Nothing) return;
    mShown = best;
    mSettings = best ? *best : HintSettings();
    std::tie(gesture, target) = TargetOf(mSettings);
    to = mSettings.to;
    blocks = mSettings.blocks;
    mTime = -(mWasHintFollowed ? std::min(mSettings.after, NextAfter_) : mSettings.after);
    mSpotlightProgress = 0;
    if (gesture != Gesture::Drag) return;
    auto word = target->findBelow<Label>();
    if (!word) word = target->findBelow<Label>(Find::All);     // also finds a word that isn't visible yet
    Carried_->findBelow<Label>(Find::All)->text = word ? word->text : "";
}

Rectangle Pointing::AreaOf(const Object& o) const {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (auto& corner : o.transform.worldCorners()) {
        // If the target is a thing in the city, its corners must be converted from positions in the city to positions on the screen.
        auto screenPoint = screen().toScreen(o, corner);
        auto localPoint = transform().toLocal(screenPoint ? Vector3(*screenPoint) : corner);
        low = {std::min(low.x, localPoint.x), std::min(low.y, localPoint.y)};
        high = {std::max(high.x, localPoint.x), std::max(high.y, localPoint.y)};
    }
    return {low, high - low};
}

// True if a touch wouldn't reach the target, because a popup or the narrator covers it. Targets of `look` needn't be touched.
bool Pointing::IsCovered() const {
    if (gesture == Gesture::Look) return false;
    auto middle = screen().toScreen(*target, target->transform.toWorld(Vector3(target->transform.rectangle().centre())));
    if (!middle && screen().cameraOf(*target)) return true;    // the target is behind the camera
    auto coveringGraphics = middle ? screen().at(*middle) : std::vector<Ref<Graphic>>();
    auto popup = coveringGraphics.empty() ? nullptr : coveringGraphics.front()->object().findAbove<PopupSignals>();
    return popup && popup != target->findAbove<PopupSignals>();
}

// After a minute without input, the hand stops on its target, so that the game doesn't have to draw new pictures all the time.
bool Pointing::IsHandResting() const {
    constexpr float minute = 60;
    float time = std::fmod(std::max(mTime, 0.f), TapEvery);
    return gesture == Gesture::Tap && mTime > minute && isPlayerAway() && time > 0.5f && time < 0.62f;
}

void Pointing::LateStep(float seconds) {
    ChooseHint();
    bool isThere = gesture != Gesture::Nothing && target && target->isActive() && !IsCovered();
    if (input().wentDown()) mWasHintFollowed = isThere && mTime > 0;
    if (input().isBusy() && gesture != Gesture::Look) mTime = std::min(mTime, -BackAfter_);
    if (!IsHandResting()) mTime += seconds;
    bool isSeen = isThere && mTime > 0;
    bool isLook = gesture == Gesture::Look;
    Light_->object().setActive(isThere && (mSettings.isDark || blocks));
    Hand_->setActive(isSeen && !isLook);
    Touch_->setActive(isSeen && !isLook);
    Ring_->setActive(isThere && !isLook && (isSeen || mSettings.after <= 0));
    Arrow_->setActive(isSeen && isLook);
    Carried_->setActive(isSeen && gesture == Gesture::Drag && !Carried_->findBelow<Label>(Find::All)->text.empty());
    if (!isThere) return;
    auto place = AreaOf(*target), goal = to ? AreaOf(*to) : place;
    if (gesture == Gesture::Hold) place.min += ClampToScreen(place.centre()) - place.centre();
    MoveSpotlight(place, goal, seconds);
    MoveRing(place);
    if (isLook) MoveArrow(std::fmod(mTime, 3.2f) < 1.6f ? place : goal);
    else MoveHand(place, goal);
}

// For the gesture Hold, if the target is out of sight: returns a point near the edge of the screen, where the hand appears instead. If the
// player holds a finger there, the hero runs towards the target.
Vector2 Pointing::ClampToScreen(Vector2 point) const {
    auto area = Expanded(transform().rectangle(), -170);
    return {std::clamp(point.x, area.min.x, area.max().x), std::clamp(point.y, area.min.y, area.max().y)};
}

// When the spotlight appears, the lit area shrinks until only the target is lit.
void Pointing::MoveSpotlight(const Rectangle& place, const Rectangle& goal, float seconds) {
    mSpotlightProgress = std::min(mSpotlightProgress + seconds / 0.5f, 1.f);
    float margin = 16 + 700 * (1 - eased(Ease::OutCubic, mSpotlightProgress));
    Light_->litAreas = {Expanded(place, margin)};
    if (to) Light_->litAreas.push_back(Expanded(goal, margin));
    Light_->blocks = blocks;
    Light_->colour.a = mSettings.isDark ? 0.52f * mSpotlightProgress : 0;
}

// The hand points at tall targets from the side, so that the text on them can be read. It points at other targets from below or, near the
// bottom of the screen, from above.
float Pointing::HandAngle(const Rectangle& place) const {
    auto area = transform().rectangle();
    bool isTall = place.size.y > place.size.x * 1.15f, isLow = place.min.y - area.min.y < 130;
    float angle = isTall ? 78.f : isLow ? 152.f : 28.f;
    return place.centre().x > area.min.x + area.size.x * 0.66f ? -angle : angle;
}

void Pointing::MoveHand(const Rectangle& place, const Rectangle& goal) {
    float angle = HandAngle(place), turned = angle * std::numbers::pi_v<float> / 180;
    Vector2 wrist{std::sin(turned), -std::cos(turned)};        // direction from the fingertip to the wrist
    Vector2 tip = place.centre() + wrist * (std::min(place.size.x, place.size.y) * 0.16f);
    float every = gesture == Gesture::Tap ? TapEvery : gesture == Gesture::Hold ? HoldEvery : DragEvery;
    float time = std::fmod(std::max(mTime, 0.f), every), releaseTime = every - 0.35f;
    float down = eased(Ease::InOutSine, Progress(time, 0.1f, 0.5f))
        - eased(Ease::InOutSine, Progress(time, gesture == Gesture::Tap ? 0.7f : releaseTime, every));
    float pressed = Progress(time, 0.42f, 0.52f)
        - Progress(time, gesture == Gesture::Tap ? 0.62f : releaseTime, gesture == Gesture::Tap ? 0.75f : every);
    Vector2 at = tip + wrist * (80 * (1 - down));
    auto touch = Touch_->get<Image>();
    if (gesture == Gesture::Drag) {
        at += (goal.centre() - place.centre()) * eased(Ease::InOutCubic, Progress(time, 0.65f, 1.75f));
        bool isBack = time < 0.1f || time > releaseTime;       // the hand is invisible while it returns to its start
        Hand_->get<CanvasGroup>()->alpha = isBack ? std::min(Progress(time, 0, 0.1f), 1 - Progress(time, releaseTime, every - 0.05f)) : 1;
        Carried_->transform.setSize(place.size);
        Carried_->transform.setPosition(at - tip + place.centre());
        Carried_->get<CanvasGroup>()->alpha = pressed * 0.85f;
    } else {
        Hand_->get<CanvasGroup>()->alpha = std::min(mTime * 6, 1.f);
    }
    Hand_->transform.setPosition(at);
    SetAngle(*Hand_, angle);
    Size(*Hand_, 1 - 0.1f * pressed);

    float spread = Progress(time, 0.5f, 1.05f);
    bool isHold = gesture == Gesture::Hold;
    Touch_->transform.setPosition(gesture == Gesture::Drag ? at : tip);
    Size(*Touch_, isHold ? 1.15f : 0.35f + 1.1f * eased(Ease::OutQuad, spread));
    touch->fill = isHold ? Progress(time, 0.55f, releaseTime) : 1;
    touch->colour.a = isHold ? pressed : spread > 0 ? 1 - spread : 0;
}

// The ring spreads from the target, again and again.
void Pointing::MoveRing(const Rectangle& place) {
    float part = std::fmod(std::max(mTime + mSettings.after, 0.f) + 0.9f, TapEvery) / TapEvery;
    auto ring = Expanded(place, 8 + 34 * eased(Ease::OutQuad, part));
    Ring_->transform.setSize(ring.size);
    Ring_->transform.setPosition(ring.centre());
    Ring_->get<Image>()->colour.a = 1 - part * part;
}

void Pointing::MoveArrow(const Rectangle& place) {
    auto area = transform().rectangle();
    Size(*Arrow_, eased(Ease::OutBack, Progress(mTime, 0, 0.3f)));
    if (auto middle = place.centre(); !area.contains(middle)) {        // the target is out of sight: the arrow shows its direction
        auto edge = Expanded(area, -60 - 20 * std::abs(std::sin(mTime * 4)));
        Vector2 at{std::clamp(middle.x, edge.min.x, edge.max().x), std::clamp(middle.y, edge.min.y, edge.max().y)}, way = middle - at;
        Arrow_->transform.setPosition(at);
        return SetAngle(*Arrow_, std::atan2(way.x, -way.y) * 180 / std::numbers::pi_v<float>);
    }
    // If there isn't enough space above the target, the arrow is below it, or at its side if the target is wide.
    bool isHigh = area.max().y - place.max().y < 130;
    if (isHigh && place.size.x < place.size.y * 1.5f) {
        Arrow_->transform.setPosition(Vector2{place.centre().x, place.min.y - 12 - 26 * std::abs(std::sin(mTime * 4))});
        return SetAngle(*Arrow_, 180);
    }
    float hop = 12 + 26 * std::abs(std::sin(mTime * 4)), side = place.centre().x < area.centre().x ? 1.f : -1.f;
    Vector2 edge = isHigh ? Vector2{place.centre().x + side * (place.size.x / 2 + hop), place.centre().y}
                          : Vector2{place.centre().x, std::min(place.max().y + hop, area.max().y - 118)};
    Arrow_->transform.setPosition(edge);
    SetAngle(*Arrow_, isHigh ? -90 * side : 0);
}

Hint PointAt(const HintSettings& settings) {
    auto pointing = manager<Pointing>();
    return pointing ? pointing->Show(settings) : nullptr;
}
