#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include "engine/core/Describe.h"
#include "game/minigames/words/WordGameUI.h"
#include "game/ui/UIPopupCollection.h"

namespace Onboarding {

DESCRIBE(OnboardingWordUnlockEvent)

using enum NarratorLocation;

Routine OnboardingWordUnlockEvent::Play(States state) {
    switch (state) {
    case States::Ability: return ShowDialog(Left_Bottom);      // the narrator asks the player to choose a category of words
    case States::AcquirePowerWord: return AcquirePowerWord();
    case States::PowerWordsCollection: return PowerWordsCollection();
    case States::ExitPowerWordsCollection: return ExitPowerWordsCollection();
    case States::Exit: return Exit();
    default: return ShowOnlyAside(Left_Bottom);                // the pointing hand comes from the word game, not from the tutorial
    }
}

void OnboardingWordUnlockEvent::Activate() {
    OnboardingManager::Get()->SetWordUnlockOnboardingState(OnboardingWordUnlockState::AbilitySelect);
    Begin(States::Ability);
}

// The text is in the middle of the screen, because the word's meaning is shown at the bottom. But in the middle, the text covers the hero
// in the comic, so it disappears after the player had time to read it. The hand stays.
Routine OnboardingWordUnlockEvent::AcquirePowerWord() {
    constexpr double readingSeconds = 6;
    ShowAside(Left_Middle);
    co_await seconds(readingSeconds);
    Tarnwick::NASPickACard::GamePlay::EndNarratorAside();
}

// Shows where the word is kept, after the popup with the new word was closed.
Routine OnboardingWordUnlockEvent::PowerWordsCollection() {
    auto won = FindPopup(WordGameUIViewPopups::WordUnlock);
    auto isAdmired = [won] { return !won || !won->IsVisible(); };
    co_await until(isAdmired);
    ShowAside(Left_Bottom);
    Tap(FindInView("MyPowerWordsButton"));
}

// Shows the word in the collection. After a while, the hand points at the way back to the word shop.
Routine OnboardingWordUnlockEvent::ExitPowerWordsCollection() {
    constexpr double lookSeconds = 6;
    ShowAside(Left_Bottom);
    co_await seconds(lookSeconds);
    Tap(FindInView("BackButton"));
}

// Shows the way from the word shop to the street.
Routine OnboardingWordUnlockEvent::Exit() {
    ShowAside(Left_Bottom);
    co_await nextFrame();                      // the word shop appears again in this frame, and would replace the hand with its own
    Tap(FindInView("BackButton"));
}

}
