#include "game/minigames/words/WordGameHints.h"
#include "game/kernel/Manager.h"
#include "game/minigames/words/WordGameManager.h"
#include "game/onboarding/Guide/Pointing.h"

namespace {

Ref<Pointing> hand(float delay) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    bool isNew = tutorial && tutorial->WordUnlockOnboardingState() != Onboarding::OnboardingWordUnlockState::Done;
    auto pointing = manager<Pointing>();
    if (pointing) pointing->waits = isNew ? 0.6f : delay;
    return pointing;
}

}

Onboarding::OnboardingWordUnlockState FirstWordTutorialStep() {
    using enum Onboarding::OnboardingWordUnlockState;
    auto tutorial = Onboarding::OnboardingManager::Get();
    bool isOn = tutorial && tutorial->CurrentOnboardingType == Onboarding::OnboardingEventUniqueID::WordUnlock;
    auto state = isOn ? tutorial->WordUnlockOnboardingState() : Done;          // Done if the tutorial for the first word isn't running
    bool isGuided = state >= PowerWordCollection || (state != NotDone && WordGameManager::CanBuy());
    return isGuided ? state : Done;
}

void HintTap(Ref<Object> target, float delay) { if (auto pointing = hand(delay)) pointing->Tap(target); }
void HintDrag(Ref<Object> target, Ref<Object> to) { if (auto pointing = hand(6)) pointing->Drag(target, to); }
void HideHints() { if (auto pointing = hand(0)) pointing->Off(); }
