#include "game/minigames/skill/CircleSpriteTap.h"
#include "engine/core/Describe.h"
#include "engine/screen/Animator.h"

DESCRIBE(CircleSpriteTap)

void CircleSpriteTap::Play(const char* trigger) { if (auto look = object().get<Animator>()) look->setTrigger(trigger); }
void CircleSpriteTap::SetDarker(bool isDarker) { Play(isDarker ? "Dark" : "Lit"); }

void CircleSpriteTap::CallClickEvent() {
    if (!mIsInteractable) {
        Play("Miss");
        return OnClickNonInteractable();
    }
    OnClick();
    OnClickCircleObject(this);
}
