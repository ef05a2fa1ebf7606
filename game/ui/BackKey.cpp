#include "game/ui/BackKey.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Graphic.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"

DESCRIBE(BackKey)

static double handledAt = -1;
static bool backKeyWentDown() { return input().keyWentDown("Escape") || input().keyWentDown("AC Back"); }

static bool isUnhandled() { return backKeyWentDown() && handledAt != host().clock.now(); }

bool BackKey::TakeUnhandled() {
    if (!isUnhandled()) return false;
    handledAt = host().clock.now();
    return true;
}

void BackKey::Step(float) {
    if (!isUnhandled()) return;                // another button has already reacted
    auto& buttonTransform = object().transform;
    auto middle = screen().toScreen(object(), buttonTransform.toWorld(Vector3(buttonTransform.rectangle().centre())));
    if (!middle) return;
    auto touched = screen().at(*middle);
    if (touched.empty() || touched.front()->object().findAbove<BackKey>() != Ref<BackKey>(this)) return;
    handledAt = host().clock.now();
    for (auto kind : {InputEvent::Press, InputEvent::Release}) input().take({.kind = kind, .position = *middle});
}
