#include "engine/screen/Input.h"
#include "engine/core/Lookup.h"
#include "engine/core/World.h"
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Screen.h"
#include <algorithm>

namespace engine {
namespace {

constexpr double secondTouchSeconds = 0.65;    // longest time in seconds between two touches that are meant as one
constexpr float fingerSlip = 40;               // distance in units by which children's fingers slip during a tap, and a little more
constexpr float secondTouchDistance = 70;      // largest distance between two touches that are meant as one, in units

// Returns the active handlers on the object and its ancestors, nearest first.
template<class T> std::vector<Ref<T>> handlersOf(Object* object) {
    std::vector<Ref<T>> all;
    for (auto* o = object; o; o = o->parent().get())
        for (auto& c : o->components()) if (c->isActive()) if (auto* found = dynamic_cast<T*>(c.get())) all.push_back(found);
    return all;
}

template<class T> Ref<T> handlerOf(Object* object) {
    auto all = handlersOf<T>(object);
    return all.empty() ? nullptr : all.front();
}

bool isWorking(Target* handler) {
    auto* component = dynamic_cast<Component*>(handler);
    return !component || component->isActive();
}

Ref<ClickHandler> clickableAt(Vector2 point) {
    auto under = screen().at(point);
    return under.empty() ? nullptr : handlerOf<ClickHandler>(&under.front()->object());
}

// True if the point is over the pressed control. Controls shrink while they are pressed, but their original edge counts, too.
bool isOver(const Ref<ClickHandler>& pressed, Vector2 point) {
    constexpr float shrinkage = 0.08f;         // fraction by which controls shrink, and a little more
    auto isAt = [&](Vector2 there) { return clickableAt(there) == pressed; };
    if (isAt(point)) return true;
    auto* button = dynamic_cast<Component*>(pressed.get());
    if (!button) return false;
    auto middle = screen().toScreen(button->object(), button->transform().worldCentre());
    return middle && isAt(point + (*middle - point) * shrinkage);
}

template<class T, class F> void callHandler(const Ref<T>& handler, F call) {
    if (!handler || !isWorking(dynamic_cast<Target*>(handler.get()))) return;
    guarded("touch on " + className(typeid(*handler)), [&] { call(*handler); });
}

}

Input& input() { return World::current().part<Input>(); }

Input::Input(World& world) {
    world.at(Phase::Input, [this](float) { begin(); });
    world.OnPause.add(this, [this](bool isPaused) { if (isPaused) cancelAll(); });
}

void Input::cancelAll() {
    for (auto presses = mPresses; auto& p : presses) cancel(p.pointer);
    mSecondTouches.clear();
    mKeys.clear();
}

void Input::begin() {
    std::erase_if(mPointers, [](auto& p) { return !p.isDown; });
    for (auto& p : mPointers) {
        p.wentDown = false;
        p.moved = {};
    }
    mPrimary.wentDown = mPrimary.wentUp = mAnythingWentDown = false;
    mPrimary.moved = {};
    mKeysDown.clear();
    mKeysUp.clear();
    auto isMeant = [this](auto& event) {       // false for moves of resting fingers, because a palm is never quite still
        auto* press = event.kind == InputEvent::Move ? pressOf(event.pointer) : nullptr;
        return !press || !onlyRests(*press);
    };
    if (isAnythingDown() || std::ranges::any_of(mWaiting, isMeant)) mLastUsed = host().clock.realNow();
    // keyWentDown() doesn't tell which of two keys was pressed first, or that one was pressed twice. So the second key, and everything after
    // it, waits for the next frame. Keys that are typed into a field arrive one by one anyway.
    auto mustWait = [this](const InputEvent& event) {
        return event.kind == InputEvent::KeyPress && !mFocus && !mKeysDown.empty() && !mKeys.contains(event.text);
    };
    for (auto count = mWaiting.size(); count > 0 && !mustWait(mWaiting.front()); --count) {
        auto event = std::move(mWaiting.front());
        mWaiting.pop_front();
        handle(event);
    }
    countHeldTouches();
}

void Input::handle(const InputEvent& event) {
    switch (event.kind) {
    case InputEvent::Press: return press(event);
    case InputEvent::Move: return move(event);
    case InputEvent::Release: return release(event.pointer, event.position, false);
    case InputEvent::Scroll: {
        auto under = screen().at(event.position);
        if (!under.empty()) callHandler(handlerOf<ScrollHandler>(&under.front()->object()), [&](auto& h) { h.Scrolled(event.scroll); });
        return;
    }
    case InputEvent::KeyPress:
    case InputEvent::KeyRelease:
    case InputEvent::Type: return key(event);
    }
}

Pointer* Input::find(int number) { return firstIn(mPointers, [&](auto& p) { return p.number == number && p.isDown; }); }

bool Input::isDrag(const Pointer& pointer) {
    return (pointer.position - pointer.start).length() >= (pointer.number ? fingerSlip : dragThreshold);
}

void Input::ignoreSecondTouch() {
    // If a page closes by itself, and the last touch was long ago, the next one is meant. Movements of the mouse are no touches.
    constexpr double restlessSeconds = 1;      // an impatient child touches a page again and again, with pauses shorter than this
    double lastTouchedAt = mLastTouch.until - secondTouchSeconds;
    bool isTouching = mPrimary.isDown || mPrimary.wentUp;
    if (!isTouching && host().clock.realNow() - lastTouchedAt > restlessSeconds) return;
    bool isTap = !isDrag(mPrimary);
    mIgnoredTouch = {isTap ? mPrimary.start : mPrimary.position, host().clock.realNow() + secondTouchSeconds, nullptr};
}

// True for the unintended second touch of a child who touches twice. If a page or a list has moved since the first touch, another button
// may now be under the finger. The child doesn't mean that button, so the touch is ignored. But a button next to the first one may be
// meant, because it was already there.
bool Input::isSecondTouch(Vector2 at) const {
    auto follows = [&](const FirstTouch& first) {
        return host().clock.realNow() < first.until && (at - first.at).length() < secondTouchDistance;
    };
    if (follows(mIgnoredTouch)) return true;
    if (!follows(mLastTouch)) return false;
    auto next = clickableAt(at);
    return next.as<Button>() && next != mLastTouch.handler && next == clickableAt(mLastTouch.at);
}

void Input::keepActive(int pointer) { if (auto* press = pressOf(pointer)) press->restingSince = host().clock.realNow(); }

bool Input::onlyRests(const Press& press) {
    constexpr double restSeconds = 2;
    return host().clock.realNow() - press.restingSince > restSeconds;
}

Input::Press* Input::pressOf(int number) { return firstIn(mPresses, [&](auto& p) { return p.pointer == number; }); }

void Input::press(const InputEvent& event) {
    cancel(event.pointer);                     // ends an older press of the same pointer, in case there was no event for its release
    if (isSecondTouch(event.position)) mSecondTouches.push_back({event.pointer, event.position, host().clock.realNow()});
    else startPress(event.pointer, event.position, true);
}

// A child who has tapped a text away may touch the same place again at once to steer, and keep the finger there.
void Input::countHeldTouches() {
    constexpr double longestTap = 0.4;         // in seconds
    for (auto touches = mSecondTouches; auto& touch : touches) {
        bool isHeld = host().clock.realNow() - touch.since > longestTap;
        if (!isHeld || isSecondTouch(touch.position) || clickableAt(touch.position)) continue;
        std::erase_if(mSecondTouches, [&](auto& t) { return t.pointer == touch.pointer; });
        startPress(touch.pointer, touch.position, false);
    }
}

void Input::startPress(int number, Vector2 at, bool wentDown) {
    auto allowsOtherPresses = [](auto& p) { return p.press && p.press->AllowsOtherPresses(); };
    auto under = screen().at(at);
    auto* object = under.empty() ? nullptr : &under.front()->object();
    Press press{number, at, host().clock.realNow(), handlerOf<PressHandler>(object), handlerOf<ClickHandler>(object),
        handlersOf<DragHandler>(object), nullptr};
    bool isForControl = press.click || allowsOtherPresses(press);
    // A resting finger gives way, unless both presses can go on at the same time.
    for (auto presses = mPresses; auto& p : presses) if (onlyRests(p) && !(isForControl && allowsOtherPresses(p))) cancel(p.pointer);
    bool isFirst = mPresses.empty();
    if (!isFirst && !allowsSeveralTouches && !(isForControl && std::ranges::all_of(mPresses, allowsOtherPresses))) return;
    mAnythingWentDown |= wentDown;

    Pointer pointer{.number = number, .position = at, .start = at, .isDown = true, .wentDown = wentDown};
    pointer.object = object;
    if (object) pointer.camera = screen().cameraOf(*object);
    mPointers.push_back(pointer);
    if (isFirst) mPrimary = pointer;
    mPresses.push_back(press);
    if (mFocus && !(press.click && press.click.as<TypingHandler>() == mFocus)) focus(nullptr);
    callHandler(press.press, [&](auto& h) { h.Pressed(pointer); });
}

void Input::move(const InputEvent& event) {
    for (auto& touch : mSecondTouches) if (touch.pointer == event.pointer) touch.position = event.position;
    auto* known = find(event.pointer);
    if (!known) {
        if (!mPrimary.isDown) mPrimary.position = event.position;         // usually, this is a mouse whose button isn't pressed
        return;
    }
    Pointer pointer = *known;
    pointer.moved = event.position - known->position;
    pointer.position = event.position;
    for (auto* each : {known, &mPrimary}) {
        if (each->number != event.pointer) continue;
        each->moved += pointer.moved;
        each->position = event.position;
    }

    auto* press = pressOf(event.pointer);
    if (!press) return;
    if ((pointer.position - press->restPosition).length() >= dragThreshold) {
        press->restPosition = pointer.position;
        press->restingSince = host().clock.realNow();
    }
    if (!press->drag && isDrag(pointer)) startDrag(*press, pointer);
    if (auto* now = pressOf(event.pointer)) callHandler(Ref(now->drag), [&](auto& h) { h.Dragged(pointer); });
}

void Input::startDrag(Press& press, const Pointer& pointer) {
    for (auto& candidate : press.drags) {
        bool wants = false;
        callHandler(candidate, [&](auto& h) { wants = h.WantsDrag(pointer); });
        if (!wants) continue;
        press.drag = candidate;
        break;
    }
    if (!press.drag) return;
    // If another component handles the drag, for example a list that contains the pressed button, the press ends.
    auto drag = press.drag;
    auto isDragged = [&](auto& handler) { return handler && dynamic_cast<void*>(handler.get()) == dynamic_cast<void*>(drag.get()); };
    if (!isDragged(press.click)) press.click = nullptr;
    if (!isDragged(press.press)) callHandler(std::exchange(press.press, nullptr), [&](auto& h) { h.Released(pointer); });
    callHandler(drag, [&](auto& h) { h.DragStarted(pointer); });
}

void Input::cancel(int pointer) {
    auto* known = find(pointer);
    release(pointer, known ? known->position : Vector2{}, true);
}

void Input::cancelPressesOn(const Object& object) {
    auto isOn = [&](const Object* pressed) {
        while (pressed && pressed != &object) pressed = pressed->parent().get();
        return pressed != nullptr;
    };
    for (auto pointers = mPointers; auto& p : pointers) if (p.isDown && isOn(p.object.get())) cancel(p.number);
}

void Input::release(int number, Vector2 position, bool isCancelled) {
    std::erase_if(mSecondTouches, [&](auto& touch) { return touch.pointer == number; });
    auto* known = find(number);
    if (!known) return;
    for (auto* each : {known, &mPrimary}) {
        if (each->number != number) continue;
        each->position = position;
        each->isDown = false;
        each->wentUp = true;
    }
    Pointer pointer = *known;
    auto* found = pressOf(number);
    if (!found) return;
    Press press = *found;
    std::erase_if(mPresses, [&](auto& p) { return p.pointer == number; });
    if (!press.drag && !isCancelled) mLastTouch = {pointer.start, host().clock.realNow() + secondTouchSeconds, press.click};

    callHandler(press.press, [&](auto& h) { h.Released(pointer); });
    // A finger that has slipped off a small control still means it, unless it was dragged away.
    bool isClick = press.click && !isCancelled
        && (isOver(press.click, position) || (!isDrag(pointer) && isOver(press.click, pointer.start)));
    if (isClick) callHandler(press.click, [&](auto& h) { h.Clicked(pointer); });
    callHandler(press.drag, [&](auto& h) { h.DragEnded(pointer); });
}

void Input::key(const InputEvent& event) {
    if (event.kind == InputEvent::KeyPress) {
        if (mKeys.insert(event.text).second) {
            if (!mFocus) mKeysDown.insert(event.text);                     // keyWentDown() ignores keys that are typed into a field
            mAnythingWentDown = true;
        }
        callHandler(mFocus, [&](auto& h) { h.KeyPressed(event.text); });   // called repeatedly while a key is held
    } else if (event.kind == InputEvent::KeyRelease) {
        mKeys.erase(event.text);
        mKeysUp.insert(event.text);
    } else {
        callHandler(mFocus, [&](auto& h) { h.Typed(event.text); });
    }
}

bool Input::isBusy() const {
    return isDown() && std::ranges::any_of(mPresses, [this](auto& p) { return p.pointer == mPrimary.number && !onlyRests(p); });
}

bool Input::isAnythingDown() const {
    return !mKeys.empty() || !std::ranges::all_of(mPresses, onlyRests);
}

void Input::keepAwake() { mLastUsed = host().clock.realNow(); }
double Input::untouchedSeconds() const { return host().clock.realNow() - mLastUsed; }
bool isPlayerAway() { return input().untouchedSeconds() > 60; }

bool Input::isOverElement() const { return !screen().at(mPrimary.position).empty(); }

void Input::focus(Ref<TypingHandler> handler) {
    if (mFocus == handler) return;
    auto old = std::exchange(mFocus, handler);
    if (old) guarded("focus", [&] { old->FocusLost(); });
    if (bool(old) != bool(mFocus)) OnTyping(bool(mFocus));
}

bool isInteractable(const Object& object) {
    for (auto* o = &object; o; o = o->parent().get()) {
        auto group = o->get<CanvasGroup>();
        if (group && group->isEnabled() && !group->isInteractable) return false;
    }
    return true;
}

}
