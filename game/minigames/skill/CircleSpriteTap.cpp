#include "game/minigames/skill/CircleSpriteTap.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Animator.h"

DESCRIBE(CircleSpriteTap)

void CircleSpriteTap::Play(const char* state) { if (auto look = object().get<Animator>()) look->play(state); }
void CircleSpriteTap::SetDarker(bool isDarker) { Play(isDarker ? "Dark" : "Lit"); }

void CircleSpriteTap::CallClickEvent() {
    constexpr double twice = 0.45;             // seconds: many children touch twice, and mean it once
    double now = host().clock.now(), before = std::exchange(mTouched, now);
    if (!mIsInteractable) {
        if (now - before < twice) return;
        if (auto look = object().get<Animator>(); look && look->state() == "Dark") Play("Miss");          // otherwise it is busy
        return OnClickNonInteractable();
    }
    OnClick();
    OnClickCircleObject(this);
}
