#include "tests/WildHands.h"
#include "engine/core/Host.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include <cstdlib>

int settingOr(const char* name, int usual) {
    auto* text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

void WildHands::play(double seconds) {
    for (double end = host().clock.now() + seconds; host().clock.now() < end;) act();
    for (int finger = 0; finger < 4; ++finger) send(InputEvent::Release, finger, {1, 1});
    screen().setPixels(1920, 1080);
    wait(1);
}

void WildHands::send(InputEvent::Kind kind, int finger, Vector2 at) { input().take({.kind = kind, .pointer = finger, .position = at}); }

Vector2 WildHands::point() {
    auto all = mGame.findAll<ClickHandler>();
    auto* one = all.empty() || any(3) == 0 ? nullptr : dynamic_cast<Component*>(all[std::size_t(any(int(all.size())))].get());
    auto at = one ? screen().toScreen(one->object(), one->object().transform.toWorld(Vector3(one->object().transform.rectangle().centre())))
                  : std::nullopt;
    last.push_back(currentMode() + (at ? ": " + one->object().path() : ": anywhere"));
    if (last.size() > 15) last.erase(last.begin());
    if (!at) at = screen().size() * Vector2{float(any(120) - 10) / 100, float(any(120) - 10) / 100};
    bool leadsBack = at->x < 200 && at->y > screen().size().y - 180;
    return neverGoesBack && leadsBack ? point() : *at;
}

void WildHands::act() {
    static const char* keys[] = {"Escape", "Return", "Space", "Left", "Backspace", "F2"};
    int finger = any(4), what = any(100);
    Vector2 at = point();
    if (what < 55) {
        for (int taps = any(5) ? 1 : 5; taps > 0; --taps) {
            send(InputEvent::Press, finger, at);
            wait(any(3));
            at += Vector2{float(any(49) - 24), float(any(49) - 24)};           // the finger slips
            send(InputEvent::Move, finger, at);
            send(InputEvent::Release, finger, at);
            wait(any(3));
        }
    } else if (what < 65) send(InputEvent::Press, finger, at);                 // keeps the finger down
    else if (what < 80) send(InputEvent::Move, finger, at);
    else if (what < 88) send(InputEvent::Release, finger, at);
    else if (what < 94) {
        auto* key = keys[neverGoesBack ? 1 + any(5) : any(6)];
        for (auto kind : {InputEvent::KeyPress, InputEvent::Type, InputEvent::KeyRelease}) input().take({.kind = kind, .text = key});
    } else if (what < 96) input().take({.kind = InputEvent::Scroll, .position = at, .scroll = {0, float(any(7) - 3)}});
    else if (what < 98) screen().setPixels(300 + any(2300), 200 + any(1300));
    else for (bool isAway : {true, false}) mGame.pause(isAway);
    wait(any(10) ? any(10) : 60);
}
