#include "game/MissionsEngine/UserSaveDataManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/Series.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include <algorithm>
#include <stdexcept>

DESCRIBE(UserSaveDataManager, MEMBER(DisableOnboarding), OPERATION(Save))

namespace {

constexpr auto cToviraID = "tovira", cQuarrixID = "quarrix", Tutorial = "Dummy";
// Highest number of issues in a series. Without this limit, a damaged save file could make the game create billions of records.
constexpr int MaxIssues = 100;

template<class L> bool has(const L& list, int index) { return index >= 0 && std::size_t(index) < list.size(); }

}

bool isTutorial() {
    auto tutorial = manager<ITutorial>();
    return tutorial && tutorial->IsOnboardingActive();
}

// ---- reading and writing the save files

void UserSaveDataManager::Created() {
    VelmoSingleton::Created();
    Initialize();
}

// If the game was closed after the stories were saved, but before the profile was, the profile still refers to a finished issue. This
// reference is removed here, because the button "Go on" would start that issue again.
static void forgetFinishedIssue(UserSaveDataManager& saves) {
    auto& profile = saves.ActiveProfile();
    auto series = Guid::of(profile.LastIssuePlayed);
    auto* heroes = series ? saves.GetIssueSaveData(*series) : nullptr;
    auto* stories = heroes ? heroes->find(profile.LastHeroPlayed.str()) : nullptr;
    auto* isFinished = stories ? (*stories)->IsIssueFinished.find(profile.LastActPlayed) : nullptr;
    bool isOpen = series && saves.IsActDataSaved(*series, profile.LastActPlayed, profile.LastHeroPlayed.str());
    if (isFinished && *isFinished && !isOpen) profile.LastIssuePlayed = "";
}

void UserSaveDataManager::Initialize() {
    IsInitialize = true;
    mProfileFile.Load();
    if (mLoadedData.Slot.empty()) mLoadedData.Slot.emplace_back();
    mStoriesFile.Load();
    IndexStories();
    forgetFinishedIssue(*this);
}

SaveData& UserSaveDataManager::LoadedData() {
    if (!IsInitialize) Initialize();
    return mLoadedData;
}

void UserSaveDataManager::IndexStories() {
    SeriesSaveData = {};
    for (auto& profile : mStories.profiles) {
        if (!profile) continue;
        for (auto& issue : profile->Acts) if (!issue) issue = std::make_shared<UserIssueProfile>();
        auto& entry = SeriesSaveData[profile->SeriesID][profile->HeroID];
        if (entry)
            logWarning("The saved progress of " + profile->HeroID.str() + " in series " + profile->SeriesID.str()
                + " is in the file twice. Only the first entry is used.");
        else entry = profile;
    }
}

// Saves the stories before the profile, because the profile refers to one of them. If the stories can't be written, for example because the
// disk is full, the profile isn't saved, either.
void UserSaveDataManager::Save() {
    if (isTutorial()) return;
    LoadedData();
    mIsSaved = (!mActiveUserSeriesData || SaveStories()) && mProfileFile.Save();
}

bool UserSaveDataManager::SaveStories() {
    SeriesSaveData[mActiveUserSeriesData->SeriesID][mActiveUserSeriesData->HeroID] = mActiveUserSeriesData;
    mStories = {};
    for (auto& [series, heroes] : SeriesSaveData) for (auto& [hero, profile] : heroes) mStories.profiles.push_back(profile);
    return mStoriesFile.Save();
}

void UserSaveDataManager::Destroyed() {
    if (!mIsSaved) Save();
    VelmoSingleton::Destroyed();
}

void UserSaveDataManager::InitialiseProfile() {
    ActiveProfile() = {};
    Save();
}

// ---- the save data of the current series and issue

void UserSaveDataManager::SetActiveUserSeriesData(std::shared_ptr<UserSeriesProfile> profile) {
    mActiveUserSeriesData = std::move(profile);
    Save();
}

UserSeriesProfile& UserSaveDataManager::Series() const {
    if (!mActiveUserSeriesData) throw std::logic_error("no series is being played");
    return *mActiveUserSeriesData;
}

std::shared_ptr<UserIssueProfile> UserSaveDataManager::ActiveUserActData() const {
    if (!mActiveUserSeriesData) return mOnboardingActData;
    auto& series = *mActiveUserSeriesData;
    return has(series.Acts, series.ActiveAct) ? series.Acts[std::size_t(series.ActiveAct)] : mOnboardingActData;
}

void UserSaveDataManager::SetActiveUserActData(std::shared_ptr<UserIssueProfile> issue) {
    Series().Acts.at(std::size_t(Series().ActiveAct)) = std::move(issue);
    Save();
}

void UserSaveDataManager::RemoveLastStoryID() {
    if (mEventIdToRemove.isNone()) return;
    std::erase(ActiveUserActData()->ActiveUniqueEvents, mEventIdToRemove);
    Save();
    mEventIdToRemove.reset();
}

// ---- starting, continuing and completing issues

void UserSaveDataManager::CreateNewActProfile(const Guid& seriesId, int issueNumber, const std::string& heroId) {
    if (issueNumber < 0 || issueNumber >= MaxIssues)
        throw std::out_of_range("series " + seriesId.str() + " has no issue " + std::to_string(issueNumber));
    auto& profile = SeriesSaveData[seriesId.str()][heroId];
    if (!profile) {
        profile = std::make_shared<UserSeriesProfile>();
        profile->HeroID = heroId;
        profile->SeriesID = seriesId.str();
    }
    mActiveUserSeriesData = profile;
    auto& issues = profile->Acts;
    while (!has(issues, issueNumber)) issues.push_back(std::make_shared<UserIssueProfile>());
    issues[std::size_t(issueNumber)] = std::make_shared<UserIssueProfile>();
}

void UserSaveDataManager::LoadIssueData(const Guid& seriesId, int issueNumber, const std::string& heroId) {
    mActiveUserSeriesData = GetIssueSaveDataForHero(seriesId, heroId);
    mActiveUserSeriesData->ActiveAct = issueNumber;

    ReportEvent("Character_select", {{"Character_ID", heroId}});
    ReportEvent("Issue_select", {{"Issue_ID", seriesId.str()}});
    if (ActiveProfile().FirstTimePlay) {
        ReportEvent("First_character_select", {{"character_id", heroId}});
        ReportEvent("First_issue_select", {{"Issue_ID", seriesId.str()}});
    }
    ReportEvent(heroId == cToviraID ? "Selected_Tovira" : heroId == cQuarrixID ? "Selected_Quarrix" : "Selected_" + heroId);
}

bool UserSaveDataManager::IsNewGame() {
    auto id = Guid::of(ActiveProfile().LastIssuePlayed);
    auto* series = id ? SeriesCollection::Library()->Series.find(*id) : nullptr;
    return !series || (*series)->IsFreeRoam || !(*series)->HasIssue(ActiveProfile().LastActPlayed);
}

void UserSaveDataManager::PlayIssue(const Guid& seriesId, int issueNumber, const std::string& heroId, const Text& macGuffin) {
    LoadIssueData(seriesId, issueNumber, heroId);
    if (auto heroes = manager<IHeroRegistry>()) heroes->SetHero(heroId);
    auto missions = manager<IMissions>();
    if (missions && !missions->StartNewIssue(seriesId, issueNumber, heroId, macGuffin)) return;
    auto& seenScenes = ActiveUserActData()->UnlockedTheatre;
    bool hasSeenIntro = std::find(seenScenes.begin(), seenScenes.end(), nameOf(WritersToolSceneType::Issue1Intro)) != seenScenes.end();
    GameContextManager::Get()->ChangeContext(hasSeenIntro ? GameContextId::Explore : GameContextId::IntroPanels);
}

void UserSaveDataManager::ContinueGame() {
    if (IsNewGame()) return;
    auto profile = ActiveProfile();            // a copy, because PlayIssue changes the profile
    auto series = Guid::of(profile.LastIssuePlayed).value();
    auto hero = profile.LastHeroPlayed.str();
    int issue = profile.LastActPlayed;
    if (!Find(series, hero, issue)) CreateNewActProfile(series, issue, hero);      // creates new save data if the issue's old data was lost
    PlayIssue(series, issue, hero, profile.MacGuffin);
}

void UserSaveDataManager::CompleteIssue() {
    auto& series = Series();
    series.Acts.at(std::size_t(series.ActiveAct)) = std::make_shared<UserIssueProfile>();
    series.IsIssueFinished[series.ActiveAct] = true;
    ActiveProfile().LastIssuePlayed = "";
    Save();
}

// The tutorial has a series without issues. This series is saved here only if the save data doesn't contain it yet.
void UserSaveDataManager::LoadDummyDataForOnboarding() {
    mActiveUserSeriesData = std::make_shared<UserSeriesProfile>();
    mActiveUserSeriesData->HeroID = cToviraID;
    mActiveUserSeriesData->SeriesID = Tutorial;
    if (SeriesSaveData.contains(Tutorial)) return;
    SeriesSaveData[Tutorial][cToviraID] = mActiveUserSeriesData;
    Save();
}

// ---- questions about the player's progress

std::shared_ptr<UserSeriesProfile> UserSaveDataManager::Find(const Guid& seriesId, const std::string& heroId) const {
    auto* heroes = SeriesSaveData.find(seriesId.str());
    auto* profile = heroes ? heroes->find(heroId) : nullptr;
    return profile ? *profile : nullptr;
}

std::shared_ptr<UserIssueProfile> UserSaveDataManager::Find(const Guid& seriesId, const std::string& heroId, int issueNumber) const {
    auto profile = Find(seriesId, heroId);
    return profile && has(profile->Acts, issueNumber) ? profile->Acts[std::size_t(issueNumber)] : nullptr;
}

std::shared_ptr<UserSeriesProfile> UserSaveDataManager::GetIssueSaveDataForHero(const Guid& seriesId, const std::string& heroId) const {
    auto profile = Find(seriesId, heroId);
    if (!profile) throw std::out_of_range("there is no saved progress of " + heroId + " in series " + seriesId.str());
    return profile;
}

void UserSaveDataManager::DeleteIssueSaveDataForHero(const Guid& seriesId, const std::string& heroId) {
    if (auto* heroes = SeriesSaveData.find(seriesId.str())) heroes->erase(heroId);
}

bool UserSaveDataManager::IsActDataSaved(const Guid& seriesId, int issueNumber, const std::string& heroId) const {
    auto issue = Find(seriesId, heroId, issueNumber);
    return issue && issue->IsActSaved;
}

bool UserSaveDataManager::HasUserCompletedAct(const Guid& seriesId, const std::string& heroId, int issueNumber) const {
    return Find(seriesId, heroId, issueNumber) != nullptr;
}

bool UserSaveDataManager::CanPlayIssue(const Guid& seriesId, const std::string& heroId, int issueNumber) const {
    auto previous = Find(seriesId, heroId, issueNumber - 1);
    return issueNumber == 0 || (previous && previous->IsActCompleted);
}

bool UserSaveDataManager::IsPreviousIssueFinished(const Guid& seriesId, const std::string& heroId, int issueNumber) const {
    auto profile = Find(seriesId, heroId);
    auto* isFinished = profile ? profile->IsIssueFinished.find(issueNumber - 1) : nullptr;
    return issueNumber == 0 || (isFinished && *isFinished);
}

std::vector<std::shared_ptr<const HeroSettings>> UserSaveDataManager::GetAllHeroSetting() const {
    auto heroes = manager<IHeroRegistry>();
    return heroes ? heroes->GetAllHeroSetting() : std::vector<std::shared_ptr<const HeroSettings>>();
}
