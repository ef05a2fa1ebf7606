#include "game/onboarding/OnboardingManager.h"
#include "engine/core/Describe.h"
#include "engine/system/Preferences.h"
#include "game/MissionsEngine/HeroSettingsManager.h"

namespace Onboarding {

DESCRIBE(OnboardingManager)

namespace {

PlayerProfile& Profile() { return UserSaveDataManager::Get()->ActiveProfile(); }

}

// Returns the state that the player's profile contains as a text. If the text isn't the name of a state, it is ignored.
OnboardingState OnboardingManager::ActualOnboardinState() {
    if (UserSaveDataManager::Get()->DisableOnboarding) return OnboardingState::CompletedAll;
    valueOf(Profile().OnBoardingState, mOnBoardingState);
    return mOnBoardingState;
}

void OnboardingManager::SetActualOnboardinState(OnboardingState state) {
    mOnBoardingState = state;
    Profile().OnBoardingState = nameOf(state);
    UserSaveDataManager::Get()->Save();
}

OnboardingWordUnlockState OnboardingManager::WordUnlockOnboardingState() {
    if (UserSaveDataManager::Get()->DisableOnboarding) return OnboardingWordUnlockState::Done;
    if (!valueOf(Profile().OnboardingWordUnlockState, mOnboardingWordUnlockState)) SetWordUnlockOnboardingState(mOnboardingWordUnlockState);
    return mOnboardingWordUnlockState;
}

void OnboardingManager::SetWordUnlockOnboardingState(OnboardingWordUnlockState state) {
    mOnboardingWordUnlockState = state;
    Profile().OnboardingWordUnlockState = nameOf(state);
    UserSaveDataManager::Get()->Save();
}

void OnboardingManager::Initialize() {
    if (std::exchange(IsInitialize, true)) return;
    if (WordUnlockOnboardingState() != OnboardingWordUnlockState::Done) RestartWordUnlock();
    if (mIsOnboardingActive) SubscribeToListeners();
    CurrentOnboardingProgress = OnboardingProgress::FirstTraversal;
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
}

// Players who have unlocked a word don't need this tutorial. For them, it is marked as done, because an unfinished tutorial keeps parts of
// the screens locked.
void OnboardingManager::RestartWordUnlock() {
    bool isNew = Profile().UnlockedSynonyms.empty();
    SetWordUnlockOnboardingState(isNew ? OnboardingWordUnlockState::NotDone : OnboardingWordUnlockState::Done);
    if (isNew) SubscribeToWordUnlockListeners();
}

void OnboardingManager::ResetOnboarding() {
    Initialize();
    mIsOnboardingActive = true;
    SetActualOnboardinState(OnboardingState::NotPlayed);
    RestartWordUnlock();
    CurrentOnboardingProgress =
        preferences().number(SecondWalkReached) ? OnboardingProgress::SecondTraversal : OnboardingProgress::FirstTraversal;
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
    SubscribeToListeners();
}

void OnboardingManager::SetTutorialHero() {
    auto heroes = HeroSettingsManager::Get();
    if (mOwnHero.empty()) mOwnHero = heroes->GetActiveHeroID();
    heroes->SetHero(HeroSettingsManager::DefaultHeroID);
}

std::string OnboardingManager::WalkEventId() const { return IsSecondHalf() ? "O_001_B" : "O_001_A"; }

void OnboardingManager::CompleteOnboarding() {
    UnsubscribeToListeners();
    if (!mOwnHero.empty()) HeroSettingsManager::Get()->SetHero(std::exchange(mOwnHero, ""));
    mIsOnboardingActive = false;
    SetActualOnboardinState(OnboardingState::CompletedLevel);
    CurrentOnboardingProgress = OnboardingProgress::Done;
    preferences().set(SecondWalkReached, 0);
}

}
