// The player's first word: how it is chosen, won and bought, where it is kept, and the way back. Where words belong, the word game's own
// hand shows. Nothing waits for us, so whoever leaves, or closes the game, may come back any time.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace Onboarding {

ENUM(OnboardingWordUnlockEventStateIDs, Hidden, Ability, PowerWordTap, PowerWordDrag, AcquirePowerWord, PowerWordsCollection,
    ExitPowerWordsCollection, Exit)

class OnboardingWordUnlockEvent : public OnboardingEventBase<OnboardingWordUnlockEvent, OnboardingWordUnlockEventStateIDs> {
public:
    void Activate() override;
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::WordUnlock; }
    static const Play Routines[];

private:
    Routine Ability();
    Routine Explain();                         // and the game points
    Routine AcquirePowerWord();
    Routine PowerWordsCollection();
    Routine ExitPowerWordsCollection();
    Routine Exit();
    DESCRIBED(OnboardingWordUnlockEvent);
};

}
