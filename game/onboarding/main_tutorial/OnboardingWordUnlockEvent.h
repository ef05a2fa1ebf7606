// Explains how the player gets a first word: how the word is chosen, won and bought, where it is kept, and the way back to the street. The
// function FirstWordTutorialStep() tells the word game what to point at and what to lock. If the game is closed before the end, this
// tutorial can start again later.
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
    bool LocksScreen() const override { return IsActive(); }
    Routine Ability();
    Routine PowerWordsCollection();
    Routine ExitPowerWordsCollection();
    Routine Exit();
    DESCRIBED(OnboardingWordUnlockEvent);
};

}
