// The once-only flags: whether a tutorial step, hint or notice is done. One that is done stays done.
#pragma once
#include "game/kernel/VelmoSceneManager.h"
#include "game/persistence/SaveFile.h"

// Files hold the names.
ENUM(OnBoardingEventUniqueId, CoreGamePlay, DictonaryScreen, HeroDeckScreen, TraversalHeroControl, VARORAEvent, FrontendMap,
    FirstGeneralRun, SecondGeneralRun, ThirdGeneralRun, CardUpgradePopUp, VARORAEvent_ThenCard, FirstMastermindRun, FirstUpgradeCard,
    OnboardingMastermindRunComplete, FirstAlliterationChain, FirstSynonymChain, FirstCollectable, IntroEvent1_1, IntroEvent2_1,
    IntroEvent2_2, IntroEvent2_3, IntroEvent3_1, IntroEvent3_2, IntroEvent3_3, Announcement, FirstAnnouncement, SecondAnnouncement,
    HalcyreTower1, HalcyreTower2, HalcyreTower3, HalcyreTower4, HalcyreTower5, BrevokUpdateNotification, SarnelNotifiation,
    VantorNotification, ShowRateMe, ShowRateMeTwice, SkipRateMe, FirstSession = 39, IntroEventPlayCard = 40, IntroEventZoomCard = 41)

struct OnBoadingUserSaveData {
    Map<OnBoardingEventUniqueId, bool> OnBoadingProgress = EMPTY;
    void AddMissing();                         // every flag that it lacks, as not done
    DESCRIBED(OnBoadingUserSaveData);
};

// A full disk is reported, and the game goes on: the flags then hold for this run.
class OnBoardingManagerPAC : public VelmoSingleton<OnBoardingManagerPAC>, public ITutorialProgress {
public:
    static constexpr auto FilePath = "UserSaveData/VARORA_UserOnBoarding.xml";

    bool GetOnboadingEventStatus(OnBoardingEventUniqueId flag);
    void MarkEventDone(OnBoardingEventUniqueId flag);          // writes the file and reports it, each time
    void SaveUserData();
    void LoadUserSaveData();
    void RestAllEvents();                      // until the next save, the file keeps what it has
    void Initialize();
    bool IsInitialize = false;

    bool IsCoreGamePlayDone() override { return GetOnboadingEventStatus(OnBoardingEventUniqueId::CoreGamePlay); }

private:
    void Created() override;
    OnBoadingUserSaveData mUserOnboadingSaveData;
    SaveFile<OnBoadingUserSaveData> mFile{mUserOnboadingSaveData, FilePath, "OnBoardingManagerPAC"};
    DESCRIBED(OnBoardingManagerPAC);
};

// For code that runs without the manager as well: nothing is done then, and nothing marked.
bool IsOnboardingDone(OnBoardingEventUniqueId);
void MarkOnboardingDone(OnBoardingEventUniqueId);
