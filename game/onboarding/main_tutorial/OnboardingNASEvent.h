// The tutorial's two sentence events: the goals, the turns, and the sentence that we have in mind. Others work as well.
#pragma once
#include "game/onboarding/main_tutorial/OnboardingEventBase.h"

namespace Onboarding {

ENUM(OnboardingNASEventStateIDs, Hidden, Objectives, CloseObjectives, TapThief, SelectGrab, TurnCounter, SelectAdverb, TapTrashcan,
    TapThrow, SelectThrowAdverb, SelectThrowTarget, WordGame, RecentlyUnlockedWord, GrabMercenary)

class OnboardingNASEvent : public OnboardingEventBase<OnboardingNASEvent, OnboardingNASEventStateIDs> {
public:
    void Activate() override;                  // the room is seen, and its first names are offered
    OnboardingEventUniqueID GetOnboardingEventType() const override { return OnboardingEventUniqueID::NAS; }

private:
    Routine Play(States) override;
    bool HoldsPlayer() const override { return IsActive(); }                   // its rooms have no arrow back
    Routine Objectives();
    Routine CloseObjectives();
    Routine TurnCounter();
    Routine TapThief();
    Routine TapTrashcan();
    DESCRIBED(OnboardingNASEvent);
};

}
