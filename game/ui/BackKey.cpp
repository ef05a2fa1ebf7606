#include "game/ui/BackKey.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"

DESCRIBE(BackKey)

namespace {

struct HandledBackKey {
    explicit HandledBackKey(World&) {}
    long frame = -1;                           // the last frame in which something has reacted to the back key
};

bool isUnhandled() {
    bool wentDown = input().keyWentDown("Escape") || input().keyWentDown("AC Back");
    return wentDown && World::current().part<HandledBackKey>().frame != World::current().frame();
}
void markAsHandled() { World::current().part<HandledBackKey>().frame = World::current().frame(); }

}

bool BackKey::TakeUnhandled() {
    if (!isUnhandled()) return false;
    markAsHandled();
    return true;
}

void BackKey::Step(float) {
    if (!isUnhandled()) return;                // another button has already reacted
    auto middle = screen().toScreen(object(), transform().worldCentre());
    if (!middle) return;
    auto touched = screen().at(*middle);
    if (touched.empty() || touched.front()->object().findAbove<BackKey>() != Ref<BackKey>(this)) return;
    markAsHandled();
    for (auto kind : {InputEvent::Press, InputEvent::Release}) input().take({.kind = kind, .position = *middle});
}
