#include "game/minigames/skill/CircleSpriteTap.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Animator.h"

DESCRIBE(CircleSpriteTap)

void CircleSpriteTap::Play(const char* state) { if (auto animator = object().get<Animator>()) animator->play(state); }
void CircleSpriteTap::SetDarker(bool isDarker) { Play(isDarker ? "Dark" : "Lit"); }

void CircleSpriteTap::CallClickEvent() {
    constexpr double doubleTap = 0.65;         // seconds; a second tap within this time is no mistake, because many children tap twice
    double now = host().clock.now(), before = std::exchange(mLastTap, now);
    if (!mIsInteractable) {
        if (now - before < doubleTap) return;
        // Shows the miss on dark targets only: a lit one must stay lit, and other animations aren't interrupted.
        if (auto animator = object().get<Animator>(); animator && animator->state() == "Dark") Play("Miss");
        return OnClickNonInteractable();
    }
    OnClick();
    OnClickCircleObject(this);
}
