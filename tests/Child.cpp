#include "tests/Child.h"
#include "engine/core/Host.h"
#include "engine/screen/Button.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include "game/Launch.h"
#include "game/kernel/GameContextManager.h"

using namespace engine;

namespace {

// How much a child wants to touch it.
int appeal(const Object& object, bool givesUp) {
    const std::pair<const char*, int> known[] = {{"PlayButton", 2}, {"ContineButton", 6}, {"RetryButton", 6}, {"MapButton", givesUp ? 3 : 0}, {"BtnBackWidgets", givesUp ? 1 : 0}};
    for (auto* o = &object; o; o = o->parent().get()) for (auto& [name, wish] : known) if (o->name == name) return wish;
    return 1;
}

bool isBelow(const Object* o, const Object* above) {
    for (; o; o = o->parent().get()) if (o == above) return true;
    return false;
}

}

std::vector<Vector2> Child::chances() const {
    std::vector<Vector2> all;
    for (auto& one : mWorld.findAll<ClickHandler>()) {
        auto* component = dynamic_cast<Component*>(one.get());
        auto* button = dynamic_cast<Button*>(component);
        if (!component || (button && !button->isUsable())) continue;
        auto& object = component->object();
        auto middle = screen().toScreen(object, object.transform.toWorld(Vector3(object.transform.rectangle().centre())));
        auto met = middle ? screen().at(*middle) : std::vector<Ref<Graphic>>();
        if (!met.empty() && isBelow(&met.front()->object(), &object)) all.insert(all.end(), std::size_t(appeal(object, givesUp)), *middle);
    }
    return all;
}

void Child::run(double seconds) { for (double t = 0; t < seconds; t += 1. / frameRate) mWorld.step(1.f / float(frameRate)); }

void Child::press(Vector2 at, double seconds) {
    input().take({.kind = InputEvent::Press, .pointer = 1, .position = at});
    run(seconds);
    input().take({.kind = InputEvent::Release, .pointer = 1, .position = at});
    run(0.15);
}

void Child::act() {
    auto all = chances();
    auto size = screen().size();
    if (all.empty()) press(size * Vector2{0.88f, any(0.26f, 0.32f)}, any(0.5, 1.5));
    else press(all[std::size_t(any(0, int(all.size())))], 0.08);
}

void Child::touchAnything() {
    auto size = screen().size();
    Vector2 at = size * Vector2{any(0.f, 1.f), any(0.f, 1.f)};
    press(at, any(0, 3) == 0 ? any(0.1, 2.0) : any(0.0, 0.1));
}

bool Child::playUntil(const std::string& what, double seconds) {
    double start = host().clock.now();
    auto isThere = [&] {
        auto modes = GameContextManager::Get();
        bool isMode = modes && modes->GetGameContext(EnumName(what));
        return isMode ? currentMode() == what && !modes->IsMiddleOfContextChange() : bool(mPlayer.find(what));
    };
    while (!isThere()) {
        if (host().clock.now() - start > seconds) return false;
        act();
    }
    return true;
}
