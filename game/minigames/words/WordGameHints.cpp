#include "game/minigames/words/WordGameHints.h"
#include "game/kernel/Manager.h"
#include "game/minigames/words/WordGameManager.h"
#include "game/onboarding/Guide/Pointing.h"

namespace {

Ref<Pointing> hand(float patience) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    bool isNew = tutorial && tutorial->WordUnlockOnboardingState() != Onboarding::OnboardingWordUnlockState::Done;
    auto pointing = manager<Pointing>();
    if (pointing) pointing->waits = isNew ? 0.6f : patience;
    return pointing;
}

}

Onboarding::OnboardingWordUnlockState FirstWordLesson() {
    using enum Onboarding::OnboardingWordUnlockState;
    auto tutorial = Onboarding::OnboardingManager::Get();
    bool isOn = tutorial && tutorial->CurrentOnboardingType == Onboarding::OnboardingEventUniqueID::WordUnlock;
    auto state = isOn ? tutorial->WordUnlockOnboardingState() : Done;          // nobody would lead on
    bool isLed = state >= PowerWordCollection || (state != NotDone && WordGameManager::CanBuy());
    return isLed ? state : Done;
}

void HintTap(Ref<Object> target, float patience) { if (auto pointing = hand(patience)) pointing->Tap(target); }
void HintDrag(Ref<Object> target, Ref<Object> to) { if (auto pointing = hand(6)) pointing->Drag(target, to); }
void HideHints() { if (auto pointing = hand(0)) pointing->Off(); }
