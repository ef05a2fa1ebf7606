#include "tests/Player.h"
#include "engine/screen/Canvas.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Label.h"
#include "engine/screen/Screen.h"
#include "tests/Pace.h"
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>

using namespace engine;

namespace {

constexpr float frame = usualFrame;

std::string plain(const std::string& name) { return name.starts_with('"') ? name.substr(1, name.find('"', 1) - 1) : name; }

float alphaOf(const Object& object) {
    float alpha = 1;
    for (auto* o = &object; o; o = o->parent().get())
        if (auto group = o->get<CanvasGroup>(); group && group->isEnabled()) alpha *= group->alpha;
    return alpha;
}

std::optional<Vector2> middleOf(const Object& o) {
    return screen().toScreen(o, o.transform.toWorld(Vector3(o.transform.rectangle().centre())));
}

bool isSeen(const Object& o) {
    if (!o.isActive() || o.isDoomed() || alphaOf(o) < 0.05f) return false;
    auto middle = middleOf(o);
    return middle && Rectangle{{0, 0}, screen().size()}.contains(*middle);
}

bool isBelow(const Object* o, const Object* above) {
    for (; o; o = o->parent().get()) if (o == above) return true;
    return false;
}

}

void Player::fail(const std::string& what) const { throw std::runtime_error(what + whatIsVisible()); }

void Player::run(double seconds) { passTime(mWorld, seconds); }

void Player::wait(const std::string& name, double seconds) {
    for (double t = 0; t <= seconds; t += double(frame)) {
        if (find(name)) return;
        run(frame);
    }
    fail("waited " + std::to_string(int(seconds)) + " s for " + plain(name));
}

// ---- touches and keys

void Player::send(InputEvent::Kind kind, Vector2 at) { input().take({.kind = kind, .pointer = 1, .position = at}); }

void Player::tap(const std::string& name) {
    auto object = find(name);
    Vector2 at = placeOf(name);
    if (!object) return tap(at);               // `name` is a point, such as "960,300"
    auto met = screen().at(at);
    auto* front = met.empty() ? nullptr : &met.front()->object();
    if (!front) fail(plain(name) + " can't be touched");
    if (!isBelow(front, object.get()) && !isBelow(object.get(), front))
        fail(front->path() + " is in front of " + object->path() + " at " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
    tap(at);
}

// Children's fingers slip during a tap, and stay for a while.
void Player::tap(Vector2 at) {
    constexpr float slip = 34;                 // screen units; 4 mm on a tablet
    float direction = float(std::fmod(mWorld.host.clock.now() * 7, 6.283));    // in radians; a different one for each tap
    send(InputEvent::Press, at);
    run(0.1);
    at += Vector2{std::cos(direction), std::sin(direction)} * slip;
    send(InputEvent::Move, at);
    run(0.1);
    send(InputEvent::Release, at);
    run(frame);
}

void Player::hold(const std::string& name) {
    mFinger = placeOf(name);
    send(InputEvent::Press, mFinger);
    run(0.05);
}

void Player::dragTo(const std::string& name) {
    Vector2 start = mFinger, end = placeOf(name);
    constexpr int steps = 20;
    for (int i = 1; i <= steps; ++i) {
        mFinger = start + (end - start) * (float(i) / steps);
        send(InputEvent::Move, mFinger);
        run(frame);
    }
}

void Player::letGo() {
    send(InputEvent::Release, mFinger);
    run(frame);
}

// "Ctrl+A" presses A while Ctrl is down.
void Player::press(const std::string& keys) {
    auto plus = keys.find('+');
    std::string held = plus < keys.size() - 1 ? "Left " + keys.substr(0, plus) : "", key = held.empty() ? keys : keys.substr(plus + 1);
    auto send = [this](InputEvent::Kind kind, const std::string& key) {
        if (key.empty()) return;
        input().take({.kind = kind, .text = key});
        run(frame);
    };
    send(InputEvent::KeyPress, held);
    send(InputEvent::KeyPress, key);
    send(InputEvent::KeyRelease, key);
    send(InputEvent::KeyRelease, held);
}

void Player::type(const std::string& text) {
    input().take({.kind = InputEvent::Type, .text = text});
    run(frame);
}

// ---- visible objects

// Finds an object by its name, by a path such as "Garden/Gate", or by its text in quotes: the whole text, or one of its lines.
Ref<Object> Player::find(const std::string& name) const {
    if (name.starts_with('"')) {
        auto wanted = "\n" + plain(name) + "\n";
        for (auto& label : mWorld.findAll<Label>())
            if (("\n" + label->plainText() + "\n").find(wanted) != wanted.npos && isSeen(label->object())) return &label->object();
        return nullptr;
    }
    auto slash = name.find('/');
    auto first = name.substr(0, slash), rest = slash == name.npos ? "" : name.substr(slash + 1);
    std::function<Ref<Object>(Object&)> below = [&](Object& o) -> Ref<Object> {
        if (!o.isSwitchedOn()) return nullptr;
        auto meant = o.name != first ? nullptr : rest.empty() ? Ref<Object>(&o) : o.find(rest);
        if (meant && isSeen(*meant) && meant->findBelow<Graphic>()) return meant;
        for (std::size_t i = 0; i < o.childCount(); ++i) if (auto found = below(o.child(i))) return found;
        return nullptr;
    };
    for (auto* scene : mWorld.scenes.loaded()) for (auto& root : scene->roots()) if (auto found = below(*root)) return found;
    return nullptr;
}

Vector2 Player::placeOf(const std::string& name) const {
    float x, y;
    if (std::sscanf(name.c_str(), "%f,%f", &x, &y) == 2) return {x, y};
    auto object = find(name);
    if (!object) fail(plain(name) + " isn't visible");
    return *middleOf(*object);
}

std::vector<std::string> Player::texts() const {
    std::vector<std::string> all;
    for (auto& label : mWorld.findAll<Label>()) {
        auto text = label->plainText();
        if (!text.empty() && label->colour.a > 0 && isSeen(label->object())) all.push_back(text);
    }
    return all;
}

bool Player::sees(const std::string& words) const {
    auto all = texts();
    return std::any_of(all.begin(), all.end(), [&](auto& text) { return text.find(words) != text.npos; });
}

std::vector<std::string> Player::touchable() const {
    std::vector<std::string> all;
    for (auto& button : mWorld.findAll<ClickHandler>())
        if (auto* c = dynamic_cast<Component*>(button.get()); c && isSeen(c->object())) all.push_back(c->object().name);
    return all;
}

std::string Player::whatIsVisible() const {
    std::string all = "\n  to be read:";
    for (auto& text : texts()) all += " \"" + text + "\"";
    all += "\n  to be touched:";
    for (auto& name : touchable()) all += " " + name;
    return all;
}
