// A hand that shows those who wait what can be done next and, after some thought, where a word belongs. Who never won
// a word needn't wait.
#pragma once
#include "game/Game.h"
#include "game/onboarding/OnboardingManager.h"

// How far who wins their first word has come. Until it is Done, what isn't its turn can't be pressed, or isn't there; the hand shows what
// can. Who has no coin for a word is kept from nothing.
Onboarding::OnboardingWordUnlockState FirstWordLesson();

void HintTap(Ref<Object> target, float patience = 3);
void HintDrag(Ref<Object> target, Ref<Object> to);
void HideHints();
