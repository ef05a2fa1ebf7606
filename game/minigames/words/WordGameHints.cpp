#include "game/minigames/words/WordGameHints.h"
#include "game/minigames/words/WordGameManager.h"

Onboarding::OnboardingWordUnlockState FirstWordTutorialStep() {
    using enum Onboarding::OnboardingWordUnlockState;
    auto tutorial = Onboarding::OnboardingManager::Get();
    bool isOn = tutorial->CurrentOnboardingType == Onboarding::OnboardingEventUniqueID::WordUnlock;
    auto state = isOn ? tutorial->WordUnlockOnboardingState() : Done;          // Done if the tutorial for the first word isn't running
    bool isGuided = state >= PowerWordCollection || (state != NotDone && WordGameManager::CanBuy());
    return isGuided ? state : Done;
}

static float delay(float usual) {
    bool isNew = Onboarding::OnboardingManager::Get()->WordUnlockOnboardingState() != Onboarding::OnboardingWordUnlockState::Done;
    return isNew ? 0.6f : usual;
}

Hint HintTap(Ref<Object> target, float after) { return PointAt({.tap = target, .after = delay(after)}); }
Hint HintDrag(Ref<Object> target, Ref<Object> to, float after) { return PointAt({.drag = target, .to = to, .after = delay(after)}); }
