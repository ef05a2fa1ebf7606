#include "game/onboarding/main_tutorial/OnboardingNASEvent.h"
#include "engine/core/Describe.h"
#include "game/kernel/Manager.h"
#include "game/onboarding/Guide/Pointing.h"

namespace Onboarding {

DESCRIBE(OnboardingNASEvent)

using enum NarratorLocation;

using Event = OnboardingNASEvent;
const Event::Play Event::Routines[]{nullptr, &Event::Objectives, &Event::CloseObjectives, &Event::TapThief, &Event::Remark,
    &Event::TurnCounter, &Event::Remark, &Event::TapTrashcan, &Event::Remark, &Event::Remark, &Event::Remark, &Event::WordGame,
    &Event::Remark, &Event::Remark};

void OnboardingNASEvent::Activate() {
    if (auto hand = manager<Pointing>()) mWord = hand->target, mPlace = hand->to;
    bool isFirst = OnboardingManager::Get()->CurrentOnboardingProgress == OnboardingProgress::FirstEvent;
    Begin(isFirst ? States::Objectives : States::TapTrashcan);
}

// ---- the first event

Routine OnboardingNASEvent::Objectives() {
    Look(InView("ObjectiveText"));
    co_await Tell(Left_Middle);
    Mention(Left_Middle, "ShowObjectives");
    Tap(InView("ObjectivesButton"));           // the list is open: CloseObjectives
}

Routine OnboardingNASEvent::CloseObjectives() {
    Mention(Left_Middle);
    Tap(InView("ObjectivesButton"));           // and shut again: TurnCounter
    co_return;
}

Routine OnboardingNASEvent::TurnCounter() {
    Look(InView("TurnCounter"));
    co_await Tell(Left_Middle);
    OnboardingManager::Get()->TapThiefOnboarding();
}

Routine OnboardingNASEvent::TapThief() {
    Mention(Left_Middle);
    ShowDrag();
    co_return;
}

// ---- the second

Routine OnboardingNASEvent::TapTrashcan() {
    co_await Tell(Left_Middle);
    ShowDrag();
}

// ---- both

Routine OnboardingNASEvent::Remark() {
    Mention(Left_Middle);
    co_return;
}

// The matching game's own hand shows where the first word goes.
Routine OnboardingNASEvent::WordGame() { return Tell(Left_Bottom); }

void OnboardingNASEvent::ShowDrag() const {
    auto hand = manager<Pointing>();
    if (hand && mWord && mPlace) hand->Drag(mWord, mPlace);
}

}
