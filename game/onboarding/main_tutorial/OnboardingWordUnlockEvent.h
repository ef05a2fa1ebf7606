// The player's first word: how it is chosen, won and bought, where it is kept, and the way back. Where words belong, the word game's own
// hand shows, and it holds back what isn't its turn (FirstWordLesson). Whoever leaves, or closes the game, may come back any time.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace Onboarding {

ENUM(OnboardingWordUnlockEventStateIDs, Hidden, Ability, PowerWordTap, PowerWordDrag, AcquirePowerWord, PowerWordsCollection,
    ExitPowerWordsCollection, Exit)

class OnboardingWordUnlockEvent : public OnboardingEventBase<OnboardingWordUnlockEvent, OnboardingWordUnlockEventStateIDs> {
public:
    void Activate() override;
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::WordUnlock; }

private:
    Routine Play(States) override;
    bool HoldsPlayer() const override { return IsActive(); }
    Routine AcquirePowerWord();
    Routine PowerWordsCollection();
    Routine ExitPowerWordsCollection();
    Routine Exit();
    DESCRIBED(OnboardingWordUnlockEvent);
};

}
