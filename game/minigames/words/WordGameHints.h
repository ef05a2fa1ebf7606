// A hand that helps players who wait: it shows what they can do next and, after a longer time, where a word belongs. Players who have never
// won a word see the hand almost immediately.
#pragma once
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"

// Returns the current step of the tutorial for the player's first word. Until this step is Done, the hand points at the button that the
// step needs, and most other buttons are disabled or hidden. Also returns Done for players who have no token to buy their first word with,
// so that nothing is disabled for them.
Onboarding::OnboardingWordUnlockState FirstWordTutorialStep();

[[nodiscard]] Hint HintTap(Ref<Object> target, float after = 3);
[[nodiscard]] Hint HintDrag(Ref<Object> target, Ref<Object> to, float after = 6);
