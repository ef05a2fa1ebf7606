#include "game/minigames/words/WordGameHints.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"
#include "game/onboarding/OnboardingManager.h"

namespace {

Ref<Pointing> hand(float patience) {
    auto tutorial = Onboarding::OnboardingManager::Get();
    bool isNew = tutorial && tutorial->WordUnlockOnboardingState() != Onboarding::OnboardingWordUnlockState::Done;
    auto pointing = manager<Pointing>();
    if (pointing) pointing->waits = isNew ? 0.6f : patience;
    return pointing;
}

}

void HintTap(Ref<Object> target) { if (auto pointing = hand(3)) pointing->Tap(target); }
void HintDrag(Ref<Object> target, Ref<Object> to) { if (auto pointing = hand(6)) pointing->Drag(target, to); }
void HideHints() { if (auto pointing = hand(0)) pointing->Off(); }
