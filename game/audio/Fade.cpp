#include "game/audio/Fade.h"
#include "engine/core/Host.h"
#include <algorithm>

Routine Fade(FadePlan plan) {
    float elapsed = 0, value = plan.from;
    for (float part = 0; part < 1;) {
        elapsed += host().clock.frameSeconds();
        part = plan.seconds > 0 ? std::min(elapsed / plan.seconds, 1.f) : 1;
        if (plan.easesOut && plan.read) value = plan.read();
        value = part == 1 ? plan.to : mix(plan.easesOut ? value : plan.from, plan.to, part);
        plan.set(value);
        co_await endOfFrame();
    }
    if (plan.whenDone) plan.whenDone();
}
