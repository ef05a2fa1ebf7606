#include "game/onboarding/OnboardingManager.h"
#include "engine/core/Describe.h"
#include "game/kernel/Manager.h"

namespace Onboarding {

DESCRIBE(OnboardingManager)

namespace {

PlayerProfile& Profile() { return UserSaveDataManager::Get()->ActiveProfile(); }

}

// A text in the profile that names no state counts as none.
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
    CurrentOnboardingProgress = OnboardingProgress::FirstTraversal;
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
}

// Who has a word knows how to get one, and would find its screens locked by a tutorial that never comes.
void OnboardingManager::RestartWordUnlock() {
    SetWordUnlockOnboardingState(Profile().UnlockedSynonyms.empty() ? OnboardingWordUnlockState::NotDone : OnboardingWordUnlockState::Done);
}

void OnboardingManager::ResetOnboarding() {
    Initialize();
    mIsOnboardingActive = true;
    SetActualOnboardinState(OnboardingState::NotPlayed);
    RestartWordUnlock();
    CurrentOnboardingProgress = OnboardingProgress::FirstTraversal;
    CurrentOnboardingType = OnboardingEventUniqueID::Traversal;
}

void OnboardingManager::CompleteOnboarding() {
    mIsOnboardingActive = false;
    SetActualOnboardinState(OnboardingState::CompletedLevel);
    CurrentOnboardingProgress = OnboardingProgress::Done;
}

}
