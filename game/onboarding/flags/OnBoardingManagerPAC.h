// The flags for tutorial steps, hints and notices that are shown only once. A flag is set when its step, hint or notice is done.
#pragma once
#include "game/kernel/VelmoSceneManager.h"
#include "game/persistence/SaveFile.h"

// Don't change these names, because save files contain them.
ENUM(OnBoardingEventUniqueId, CoreGamePlay, DictonaryScreen, HeroDeckScreen, TraversalHeroControl, VARORAEvent, FrontendMap,
    FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun, CardUpgradePopUp, VARORAEvent_ThenCard, FirstMastermindRun, FirstUpgradeCard,
    OnboardingMastermindRunComplete, FirstAlliterationChain, FirstSynonymChain, FirstCollectable, IntroEvent1_1, IntroEvent2_1,
    IntroEvent2_2, IntroEvent2_3, IntroEvent3_1, IntroEvent3_2, IntroEvent3_3, Announcement, FirstAnnouncement, SecondAnnouncement,
    HalcyreTower1, HalcyreTower2, HalcyreTower3, HalcyreTower4, HalcyreTower5, BrevokUpdateNotification, SarnelNotifiation,
    VantorNotification, ShowRateMe, ShowRateMeTwice, SkipRateMe, FirstSession = 39, IntroEventPlayCard = 40, IntroEventZoomCard = 41)

struct OnBoadingUserSaveData {
    Map<OnBoardingEventUniqueId, bool> OnBoadingProgress;
    void AddMissing();                         // adds the flags that a loaded file doesn't contain, with the value false
    DESCRIBED(OnBoadingUserSaveData);
};

// Loads and saves the flags. If the file can't be written, for example because the disk is full, an error is reported. The changed flags
// are lost when the game is closed, unless they could be saved later.
class OnBoardingManagerPAC : public VelmoSingleton<OnBoardingManagerPAC>, public ITutorialProgress {
public:
    static constexpr auto FilePath = "UserSaveData/VARORA_UserOnBoarding.xml";

    bool GetOnboadingEventStatus(OnBoardingEventUniqueId flag);
    void MarkEventDone(OnBoardingEventUniqueId flag);          // saves the flag and reports it to the analytics, even if it was already set
    void SaveUserData();
    void LoadUserSaveData();
    void RestAllEvents();                      // clears all flags, as if no step, hint or notice had been shown yet; doesn't save
    void Initialize();
    bool IsInitialize = false;

    bool IsCoreGamePlayDone() override { return GetOnboadingEventStatus(OnBoardingEventUniqueId::CoreGamePlay); }

private:
    void Created() override;
    OnBoadingUserSaveData mUserOnboadingSaveData;
    SaveFile<OnBoadingUserSaveData> mFile{mUserOnboadingSaveData, FilePath, "OnBoardingManagerPAC"};
    DESCRIBED(OnBoardingManagerPAC);
};

// These functions also work if there is no OnBoardingManagerPAC: then no flag counts as set, and MarkOnboardingDone() does nothing.
bool IsOnboardingDone(OnBoardingEventUniqueId);
void MarkOnboardingDone(OnBoardingEventUniqueId);
