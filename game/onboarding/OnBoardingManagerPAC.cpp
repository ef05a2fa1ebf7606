#include "game/onboarding/OnBoardingManagerPAC.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/kernel/IAnalytics.h"
#include "game/persistence/Serialization.h"

DESCRIBE(OnBoadingUserSaveData, MEMBER(OnBoadingProgress))
DESCRIBE(OnBoardingManagerPAC)

void OnBoadingUserSaveData::AddMissing() {
    for (auto flag : valuesOf<OnBoardingEventUniqueId>()) if (!OnBoadingProgress.contains(flag)) OnBoadingProgress[flag] = false;
}

void OnBoardingManagerPAC::Created() {
    VelmoSingleton::Created();
    Initialize();
}

void OnBoardingManagerPAC::Initialize() {
    if (!IsInitialize) IsInitialize = guarded("once-only flags", [this] { LoadUserSaveData(); });
}

void OnBoardingManagerPAC::LoadUserSaveData() {
    auto stored = Serialization::ReadOrSetAside<OnBoadingUserSaveData>(FilePath);
    mUserOnboadingSaveData = stored.value_or(OnBoadingUserSaveData());
    mUserOnboadingSaveData.AddMissing();
    if (!stored) guarded("once-only flags", [this] { SaveUserData(); });
}

void OnBoardingManagerPAC::SaveUserData() { Serialization::WriteFileToXML(mUserOnboadingSaveData, FilePath, "OnBoardingManagerPAC"); }

bool OnBoardingManagerPAC::GetOnboadingEventStatus(OnBoardingEventUniqueId flag) {
    Initialize();
    return mUserOnboadingSaveData.OnBoadingProgress[flag];
}

void OnBoardingManagerPAC::MarkEventDone(OnBoardingEventUniqueId flag) {
    Initialize();
    mUserOnboadingSaveData.OnBoadingProgress[flag] = true;
    guarded("once-only flags", [this] { SaveUserData(); });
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
