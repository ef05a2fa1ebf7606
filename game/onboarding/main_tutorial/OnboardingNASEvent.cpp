#include "game/onboarding/main_tutorial/OnboardingNASEvent.h"
#include "engine/core/Describe.h"

namespace Onboarding {

DESCRIBE(OnboardingNASEvent)

using enum NarratorLocation;

Routine OnboardingNASEvent::Play(States state) {
    switch (state) {
    case States::Objectives: return Objectives();
    case States::CloseObjectives: return CloseObjectives();
    case States::TurnCounter: return TurnCounter();
    case States::TapThief: return TapThief();
    case States::TapTrashcan: return TapTrashcan();
    case States::WordGame: return Tell(Left_Bottom);           // the matching game's own hand shows where the first word goes
    default: return Remark(Left_Middle);       // on a word that was chosen
    }
}

void OnboardingNASEvent::Activate() {
    bool isFirst = OnboardingManager::Get()->CurrentOnboardingProgress == OnboardingProgress::FirstEvent;
    Begin(isFirst ? States::Objectives : States::TapTrashcan);
}

// ---- the first event

Routine OnboardingNASEvent::Objectives() {
    Light(InView("ObjectiveText"));
    co_await Explain();
    Mention(Left_Middle, "ShowObjectives");
    Press(InView("ObjectivesButton"));         // the list is open: CloseObjectives
}

Routine OnboardingNASEvent::CloseObjectives() {
    Mention(Left_Bottom);                      // below the goals, which want to be read
    Press(InView("ObjectivesButton"), InView("Bars"));         // and shut again: TurnCounter
    co_return;
}

Routine OnboardingNASEvent::TurnCounter() {
    Light(InView("TurnCounter"));
    co_await Explain();
    OnboardingManager::Get()->TapThiefOnboarding();
}

Routine OnboardingNASEvent::TapThief() {
    Mention(Left_Middle);
    OnboardingManager::AnimateOnboardingHand();
    co_return;
}

// ---- the second

Routine OnboardingNASEvent::TapTrashcan() {
    co_await Explain();
    OnboardingManager::AnimateOnboardingHand();
}

}
