#include "game/onboarding/flags/OnBoardingManagerPAC.h"
#include "engine/core/Describe.h"
#include "game/kernel/IAnalytics.h"

DESCRIBE(OnBoadingUserSaveData, MEMBER(OnBoadingProgress))
DESCRIBE(OnBoardingManagerPAC)

void OnBoadingUserSaveData::AddMissing() {
    for (auto flag : valuesOf<OnBoardingEventUniqueId>()) if (!OnBoadingProgress.contains(flag)) OnBoadingProgress[flag] = false;
}

void OnBoardingManagerPAC::Created() {
    VelmoSingleton::Created();
    Initialize();
}

void OnBoardingManagerPAC::Initialize() { if (!IsInitialize) LoadUserSaveData(); }

void OnBoardingManagerPAC::LoadUserSaveData() {
    IsInitialize = true;
    bool isKnown = mFile.Load();
    mUserOnboadingSaveData.AddMissing();
    if (!isKnown) SaveUserData();
}

void OnBoardingManagerPAC::SaveUserData() { mFile.Save(); }

bool OnBoardingManagerPAC::GetOnboadingEventStatus(OnBoardingEventUniqueId flag) {
    Initialize();
    return mUserOnboadingSaveData.OnBoadingProgress[flag];
}

void OnBoardingManagerPAC::MarkEventDone(OnBoardingEventUniqueId flag) {
    Initialize();
    mUserOnboadingSaveData.OnBoadingProgress[flag] = true;
    SaveUserData();
    ReportScreen(nameOf(flag), PACScreenClass::FTUE);
}

void OnBoardingManagerPAC::RestAllEvents() {
    for (auto& [flag, isDone] : mUserOnboadingSaveData.OnBoadingProgress) isDone = false;
}

bool IsOnboardingDone(OnBoardingEventUniqueId flag) {
    auto flags = OnBoardingManagerPAC::Get();
    return flags && flags->GetOnboadingEventStatus(flag);
}

void MarkOnboardingDone(OnBoardingEventUniqueId flag) {
    if (auto flags = OnBoardingManagerPAC::Get()) flags->MarkEventDone(flag);
}
