#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include "engine/core/Describe.h"
#include "game/minigames/words/WordGameUI.h"
#include "game/ui/UIPopupCollection.h"

namespace Onboarding {

DESCRIBE(OnboardingWordUnlockEvent)

using enum NarratorLocation;

Routine OnboardingWordUnlockEvent::Play(States state) {
    switch (state) {
    case States::Ability: return Tell(Left_Bottom);            // she stands before the shelves
    case States::AcquirePowerWord: return AcquirePowerWord();
    case States::PowerWordsCollection: return PowerWordsCollection();
    case States::ExitPowerWordsCollection: return ExitPowerWordsCollection();
    case States::Exit: return Exit();
    default: return Remark(Left_Bottom);       // and the game points
    }
}

void OnboardingWordUnlockEvent::Activate() {
    OnboardingManager::Get()->SetWordUnlockOnboardingState(OnboardingWordUnlockState::AbilitySelect);
    Begin(States::Ability);
}

// Below the comic is what the word means, and behind the line its hero: so the line goes once it was read. The hand stays.
Routine OnboardingWordUnlockEvent::AcquirePowerWord() {
    constexpr double reading = 6;
    Mention(Left_Middle);
    co_await seconds(reading);
    Tarnwick::NASPickACard::GamePlay::Hush();
}

// Where the word is kept: once it was admired.
Routine OnboardingWordUnlockEvent::PowerWordsCollection() {
    auto won = FindPopup(WordGameUIViewPopups::WordUnlock);
    auto isAdmired = [won] { return !won || !won->IsVisible(); };
    co_await until(isAdmired);
    Mention(Left_Bottom);
    Tap(InView("MyPowerWordsButton"));
}

// There it lies. After a look at it the hand leads back, and from the shop to the street.
Routine OnboardingWordUnlockEvent::ExitPowerWordsCollection() {
    constexpr double look = 6;
    Mention(Left_Bottom);
    co_await seconds(look);
    Tap(InView("BackButton"));
}

Routine OnboardingWordUnlockEvent::Exit() {
    Mention(Left_Bottom);
    co_await nextFrame();                      // the shop is shown again, and has a hand of its own
    Tap(InView("BackButton"));
}

}
