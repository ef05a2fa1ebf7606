// Owns the player's save data while the application runs: the profile, and the progress in each series and issue. Modes take the active
// records from here, change them, and call Save.
//
//   auto saves = UserSaveDataManager::Get();
//   ++saves->ActiveProfile().CollectedTokens;
//   ++saves->ActiveUserActData()->TokenCollected;
//   saves->Save();
//
// There is always a usable profile, even if the files are missing or damaged (SaveFile.h).
#pragma once
#include "game/MissionsEngine/PlayerProfile.h"
#include "game/MissionsEngine/UserIssueProfiles.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/persistence/SaveFile.h"

struct HeroSettings;

// Interfaces to managers in folders that this folder mustn't include (see "Structure" in docs/code.md). Each manager can be missing.
struct ITutorial {
    virtual ~ITutorial() = default;
    virtual bool IsOnboardingActive() const = 0;           // while true, the profile and the stories aren't saved
};
// Returns true while the tutorial runs. The current mode can't be used to find this out: when the end of the tutorial is saved, the current
// mode still belongs to the tutorial.
bool isTutorial();

struct IHeroRegistry {
    virtual ~IHeroRegistry() = default;
    virtual void SetHero(const std::string& heroId) = 0;
    virtual std::vector<std::shared_ptr<const HeroSettings>> GetAllHeroSetting() const = 0;
};
class UserSaveDataManager : public VelmoSingleton<UserSaveDataManager> {
public:
    using HeroProfiles = Map<std::string, std::shared_ptr<UserSeriesProfile>>;     // the keys are hero ids
    using SeriesProfiles = Map<std::string, HeroProfiles>;                         // the keys are ids of series

    PlayerProfile& ActiveProfile() { return LoadedData().Slot.at(std::size_t(ActiveProfileIndex)); }
    SaveData& LoadedData();
    void Initialize();                     // reads the files; called automatically at the first use
    void Save();                           // does nothing in the tutorial; a failure is logged, and the next save tries again
    void InitialiseProfile();              // replaces the profile by a new one, and saves it

    // The series that was started or continued last; null if there was none since the game started.
    const std::shared_ptr<UserSeriesProfile>& ActiveUserSeriesData() const { return mActiveUserSeriesData; }
    void SetActiveUserSeriesData(std::shared_ptr<UserSeriesProfile>);
    // The issue that is being played. Never null: in the tutorial, and before the first issue, this is a record that is never saved.
    std::shared_ptr<UserIssueProfile> ActiveUserActData() const;
    void SetActiveUserActData(std::shared_ptr<UserIssueProfile>);

    // Creates new save data for an issue. This replaces the issue's old data.
    void CreateNewActProfile(const Guid& seriesId, int issueNumber, const std::string& heroId);
    // Makes an issue the current one. Throws if the hero has no save data in the series.
    void LoadIssueData(const Guid& seriesId, int issueNumber, const std::string& heroId);
    // Starts or continues an issue that has save data. Shows its intro comic first, if the hero hasn't seen it yet. Then the player is in
    // the city. `macGuffin`: see IMissions. Call this only while the player isn't in the city: MissionController::BeginNextIssue gives the
    // reason.
    void PlayIssue(const Guid& seriesId, int issueNumber, const std::string& heroId, const Text& macGuffin);
    void CompleteIssue();
    bool IsNewGame();                      // true if there is no story to continue
    void ContinueGame();                   // continues the story that was started last
    void LoadDummyDataForOnboarding();

    bool IsActDataSaved(const Guid& seriesId, int issueNumber, const std::string& heroId) const;
    // Despite its name, returns true if the act has any save data, for example because the player has started it.
    bool HasUserCompletedAct(const Guid& seriesId, const std::string& heroId, int issueNumber) const;
    bool CanPlayIssue(const Guid& seriesId, const std::string& heroId, int issueNumber) const;
    bool IsPreviousIssueFinished(const Guid& seriesId, const std::string& heroId, int issueNumber) const;

    void ListenForEventIDRemove(Text eventId) { mEventIdToRemove = std::move(eventId); }
    void RemoveLastStoryID(); // removes the event that was given to ListenForEventIDRemove from the save data of the current issue

    // Throws if there is no saved progress.
    std::shared_ptr<UserSeriesProfile> GetIssueSaveDataForHero(const Guid& seriesId, const std::string& heroId) const;
    const HeroProfiles* GetIssueSaveData(const Guid& seriesId) const { return SeriesSaveData.find(seriesId.str()); }
    // Deletes the hero's progress in this series. It disappears from the file at the next save. The progress in the current series can't be
    // deleted, because each save writes it again.
    void DeleteIssueSaveDataForHero(const Guid& seriesId, const std::string& heroId);
    std::vector<std::shared_ptr<const HeroSettings>> GetAllHeroSetting() const;

    SeriesProfiles SeriesSaveData;
    int ActiveProfileIndex = 0;
    bool IsInitialize = false, isLoadingEvent = false;
    bool DisableOnboarding = false;        // true: the main tutorial and the one about new words count as finished
    static inline Event<> OnClearTokens;

private:
    void Created() override;
    void Destroyed() override;
    void IndexStories();
    bool SaveStories();
    UserSeriesProfile& Series() const;     // like ActiveUserSeriesData(), but throws if there is no such series
    std::shared_ptr<UserSeriesProfile> Find(const Guid& seriesId, const std::string& heroId) const;
    std::shared_ptr<UserIssueProfile> Find(const Guid& seriesId, const std::string& heroId, int issueNumber) const;

    SaveData mLoadedData;
    UserIssueProfiles mStories;                            // the contents of mStoriesFile
    SaveFile<SaveData> mProfileFile{mLoadedData, "UserSaveData/GeneralSaveData.xml", "SaveData"};
    SaveFile<UserIssueProfiles> mStoriesFile{mStories, "UserSaveData/IssueSaveData.xml", "UserIssueProfiles"};
    std::shared_ptr<UserSeriesProfile> mActiveUserSeriesData;
    const std::shared_ptr<UserIssueProfile> mOnboardingActData = std::make_shared<UserIssueProfile>();
    Text mEventIdToRemove;
    bool mIsSaved = true;                                  // false: the last Save has failed
    DESCRIBED(UserSaveDataManager);
};
