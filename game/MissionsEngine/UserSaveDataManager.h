// Owns the player's save for as long as the application runs: the profile, and the progress in each series and issue. Modes take
// the active records from here, change them, and call Save.
//
//   auto saves = UserSaveDataManager::Get();
//   ++saves->ActiveProfile().CollectedTokens;
//   ++saves->ActiveUserActData()->TokenCollected;
//   saves->Save();
//
// There is always a profile to play with, whatever happened to the files (SaveFile.h).
#pragma once
#include "game/MissionsEngine/PlayerProfile.h"
#include "game/MissionsEngine/UserIssueProfiles.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/SaveFile.h"

struct HeroSettings;

// What the saves ask of managers that stand above them. Each may be missing.
struct ITutorial {
    virtual ~ITutorial() = default;
    virtual bool IsOnboardingActive() const = 0;           // while it runs, nothing is written
};
// The guided first steps run. That isn't a question of the mode, which is still theirs when their end is to be saved.
bool isTutorial();

struct IHeroRegistry {
    virtual ~IHeroRegistry() = default;
    virtual void SetHero(const std::string& heroId) = 0;
    virtual std::vector<std::shared_ptr<const HeroSettings>> GetAllHeroSetting() const = 0;
};
struct IMissions {
    virtual ~IMissions() = default;
    // False when there is no such story: play stays where it is.
    virtual bool StartNewIssue(const Guid& seriesId, int issueNumber, const std::string& heroId, const Text& macGuffin) = 0;
};

class UserSaveDataManager : public VelmoSingleton<UserSaveDataManager> {
public:
    using HeroProfiles = Map<std::string, std::shared_ptr<UserSeriesProfile>>;     // by hero
    using SeriesProfiles = Map<std::string, HeroProfiles>;                         // by series

    PlayerProfile& ActiveProfile() { return LoadedData().Slot.at(std::size_t(ActiveProfileIndex)); }
    SaveData& LoadedData();
    void Initialize();                     // reads the files; the first use does it
    void Save();                           // a failure is logged, and the next save tries again
    void InitialiseProfile();              // a fresh one, saved

    // The series and issue being played; none before the first one.
    const std::shared_ptr<UserSeriesProfile>& ActiveUserSeriesData() const { return mActiveUserSeriesData; }
    void SetActiveUserSeriesData(std::shared_ptr<UserSeriesProfile>);
    // In the tutorial, which has no issue, this is a record that is never saved; none before the first issue.
    std::shared_ptr<UserIssueProfile> ActiveUserActData() const;
    void SetActiveUserActData(std::shared_ptr<UserIssueProfile>);

    // Starting an issue: afresh, it is created and then loaded; a saved one is only loaded.
    void CreateNewActProfile(const Guid& seriesId, int issueNumber, const std::string& heroId);
    void LoadIssueData(const Guid& seriesId, int issueNumber, const std::string& heroId);
    void CompleteIssue();
    bool IsNewGame();                      // there is no story to continue
    void ContinueGame();                   // the story started last
    void LoadDummyDataForOnboarding();

    bool IsActDataSaved(const Guid& seriesId, int issueNumber, const std::string& heroId) const;
    bool HasUserCompletedAct(const Guid& seriesId, const std::string& heroId, int issueNumber) const;      // or at least started it
    bool CanPlayIssue(const Guid& seriesId, const std::string& heroId, int issueNumber) const;
    bool IsPreviousIssueFinished(const Guid& seriesId, const std::string& heroId, int issueNumber) const;

    void ListenForEventIDRemove(Text eventId) { mEventIdToRemove = std::move(eventId); }
    void RemoveLastStoryID();              // takes that event out of the active issue

    // Throws without one
    std::shared_ptr<UserSeriesProfile> GetIssueSaveDataForHero(const Guid& seriesId, const std::string& heroId) const;
    const HeroProfiles* GetIssueSaveData(const Guid& seriesId) const { return SeriesSaveData.find(seriesId.str()); }
    void DeleteIssueSaveDataForHero(const Guid& seriesId, const std::string& heroId);      // until the next save, the file keeps it
    std::vector<std::shared_ptr<const HeroSettings>> GetAllHeroSetting() const;

    SeriesProfiles SeriesSaveData = EMPTY;
    int ActiveProfileIndex = 0;
    bool IsInitialize = false, isLoadingEvent = false;
    bool DisableOnboarding = false;        // both tutorials count as finished
    static inline Event<> OnClearTokens;

private:
    void Created() override;
    void TakeStories();
    void JoinStories();
    bool SaveStories();
    UserSeriesProfile& Series() const;     // the active one; throws without one
    std::shared_ptr<UserSeriesProfile> Find(const Guid& seriesId, const std::string& heroId) const;
    std::shared_ptr<UserIssueProfile> Find(const Guid& seriesId, const std::string& heroId, int issueNumber) const;

    SaveData mLoadedData;
    UserIssueProfiles mStories;                            // as their file holds them
    SaveFile<SaveData> mProfileFile{mLoadedData, "UserSaveData/GeneralSaveData.xml", "SaveData"};
    SaveFile<UserIssueProfiles> mStoriesFile{mStories, "UserSaveData/IssueSaveData.xml", "UserIssueProfiles"};
    std::shared_ptr<UserSeriesProfile> mActiveUserSeriesData;
    const std::shared_ptr<UserIssueProfile> mOnboardingActData = std::make_shared<UserIssueProfile>();
    Text mEventIdToRemove;
    DESCRIBED(UserSaveDataManager);
};
