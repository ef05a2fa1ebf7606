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
    case States::WordGame: return ShowOnlyAside(Left_Top);     // further down, the text would cover the words of the matching game
    default: return ShowOnlyAside(Left_Middle);                // in all other states, the text says what to choose next
    }
}

void OnboardingNASEvent::Activate() {
    bool isFirst = OnboardingManager::Get()->CurrentOnboardingProgress == OnboardingProgress::FirstEvent;
    Begin(isFirst ? States::Objectives : States::TapTrashcan);
}

// ---- steps in the tutorial's first event

Routine OnboardingNASEvent::Objectives() {
    HighlightWithArrow(FindInView("ObjectiveText"));
    co_await ShowEscapableDialog();
    ShowAside(Left_Middle, "ShowObjectives");
    RequireTap(FindInView("ObjectivesButton"));                // when the player opens the list, the state CloseObjectives follows
}

Routine OnboardingNASEvent::CloseObjectives() {
    ShowAside(Left_Bottom);                    // the text appears below the objectives, so that the player can read them
    RequireTap(FindInView("ObjectivesButton"), FindInView("Bars"));            // when the player closes the list, TurnCounter follows
    co_return;
}

Routine OnboardingNASEvent::TurnCounter() {
    HighlightWithArrow(FindInView("TurnCounter"));
    co_await ShowEscapableDialog();
    OnboardingManager::Get()->TapThiefOnboarding();
}

Routine OnboardingNASEvent::TapThief() {
    ShowAside(Left_Middle);
    OnboardingManager::AnimateOnboardingHand();
    co_return;
}

// ---- steps in the tutorial's second event

Routine OnboardingNASEvent::TapTrashcan() {
    co_await ShowEscapableDialog();
    ShowAside(Left_Middle, "ThrowSomethingSoft");
    OnboardingManager::AnimateOnboardingHand();
}

}
