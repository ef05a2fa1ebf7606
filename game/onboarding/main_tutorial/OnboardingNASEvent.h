// Explains the tutorial's two NAS events, which are played in rooms: the objectives, the turns, and one sentence that works. The player can
// also choose other sentences.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace Onboarding {

ENUM(OnboardingNASEventStateIDs, Hidden, Objectives, CloseObjectives, TapThief, SelectGrab, TurnCounter, SelectAdverb, TapTrashcan,
    TapThrow, SelectThrowAdverb, SelectThrowTarget, WordGame, RecentlyUnlockedWord, GrabMercenary)

class OnboardingNASEvent : public OnboardingEventBase<OnboardingNASEvent, OnboardingNASEventStateIDs> {
public:
    void Activate() override;                  // called when the room is visible, and the player can choose things in it
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::NAS; }

private:
    Routine Play(States) override;
    bool LocksScreen() const override { return IsActive(); }   // the rooms of these events have no back button
    Routine Objectives();
    Routine CloseObjectives();
    Routine TurnCounter();
    Routine TapThief();
    Routine TapTrashcan();
    DESCRIBED(OnboardingNASEvent);
};

}
