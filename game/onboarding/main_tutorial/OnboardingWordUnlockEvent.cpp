#include "game/onboarding/main_tutorial/OnboardingWordUnlockEvent.h"
#include "engine/core/Describe.h"
#include "game/minigames/words/WordGameUI.h"
#include "game/ui/UIPopupCollection.h"

namespace Onboarding {

DESCRIBE(OnboardingWordUnlockEvent)

using enum NarratorLocation;

Routine OnboardingWordUnlockEvent::Play(States state) {
    switch (state) {
    case States::Ability: return Ability();
    case States::AcquirePowerWord: return ShowOnlyAside(Left_Middle);          // at the bottom, the text would cover the button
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

// Welcomes the player, who then has to choose a category of words.
Routine OnboardingWordUnlockEvent::Ability() {
    co_await ShowDialog(Left_Bottom);
    ShowAside(Left_Bottom, "ChooseShelf");
}

// Shows where the word is kept, after the popup with the new word was closed.
Routine OnboardingWordUnlockEvent::PowerWordsCollection() {
    auto won = FindPopup(WordGameUIViewPopups::WordUnlock);
    auto isAdmired = [won] { return !won || !won->IsVisible(); };
    co_await until(isAdmired);
    ShowAside(Left_Bottom);
    Tap(FindInView("MyPowerWordsButton"));
}

// Shows the word in the collection. After a while, the hand points at the button that leads to the word shop.
Routine OnboardingWordUnlockEvent::ExitPowerWordsCollection() {
    constexpr double lookSeconds = 6;
    ShowAside(Left_Bottom);
    co_await seconds(lookSeconds);
    Tap(FindInView("ToShop"));
}

// Shows the way from the word shop to the street.
Routine OnboardingWordUnlockEvent::Exit() {
    ShowAside(Left_Bottom);
    co_await nextFrame();                      // the word shop appears again in this frame, and would replace the hand with its own
    Tap(FindInView("BackButton"));
}

}
