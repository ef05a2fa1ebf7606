#include "game/frontend/story/StoryStart.h"
#include "engine/core/World.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/Manager.h"
#include "game/services/QuenorAnalytics.h"
#include <algorithm>

namespace {

const List<int>* begunActs(const Guid& seriesId) {             // none when the series never was
    auto saves = UserSaveDataManager::Get();
    if (!saves) return nullptr;
    for (auto& played : saves->ActiveProfile().PlayedIssues) if (played.Issue == seriesId) return &played.ActsPlayed;
    return nullptr;
}

// A further act of a story goes on with the object that the story is about; everything else draws a new one.
Text NoteAsPlayed(PlayerProfile& profile, const Guid& seriesId, int actIndex) {
    auto played = std::ranges::find(profile.PlayedIssues, seriesId, &PlayedIssueData::Issue);
    bool isKnown = played != profile.PlayedIssues.end();
    if (isKnown && std::ranges::count(played->ActsPlayed, actIndex)) {
        ReportEvent("Issues_Total_Continued");
        return "";
    }
    if (isKnown) played->ActsPlayed.push_back(actIndex);
    else profile.PlayedIssues.push_back({seriesId, {actIndex}});
    ReportEvent(QuenorAnalytics::GetIssueStartedEventID(seriesId, actIndex));
    ReportEvent("Issues_Total_Started");
    return isKnown ? profile.MacGuffin : Text("");
}

void GoToPlaceOf(const Guid& seriesId, int actIndex) {
    auto series = SeriesCollection::Library()->Series.find(seriesId);
    auto places = LocationHandler::Get();
    if (!series || !places) return;
    for (auto& act : (*series)->IssuesList())
        if (act->IssueNumber == actIndex) places->SetCurrentRegion(act->MapRegionID.str(), act->MapLocationID.str(), act->MapTime.str());
}

}

std::vector<std::shared_ptr<const SeriesIssue>> ShownActs(const Series& series) {
    auto acts = series.IssuesList();
    if (!host().isDevelopment()) std::erase_if(acts, [](auto& act) { return act->IsInternal; });
    return acts;
}

bool IsAnyActAvailable(const Series& series) {
    return std::ranges::any_of(ShownActs(series), [](auto& act) { return act->Availability == Availability::Available; });
}

bool IsNew(const Series& series) { return IsAnyActAvailable(series) && !begunActs(series.UniqueID); }

bool IsNew(const Series& series, const SeriesIssue& act) {
    auto begun = begunActs(series.UniqueID);
    return act.Availability == Availability::Available && (!begun || !std::ranges::count(*begun, act.IssueNumber));
}

void StartStory(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto saves = UserSaveDataManager::Get();
    auto macGuffin = NoteAsPlayed(saves->ActiveProfile(), seriesId, actIndex);
    saves->Save();
    saves->LoadIssueData(seriesId, actIndex, heroId);
    if (auto heroes = manager<IHeroRegistry>()) heroes->SetHero(heroId);
    if (auto missions = manager<IMissions>()) missions->StartNewIssue(seriesId, actIndex, heroId, macGuffin);
    else GoToPlaceOf(seriesId, actIndex);      // there the hero can at least walk about

    auto act = saves->ActiveUserActData();
    bool hasSeenIntro = act && std::ranges::count(act->UnlockedTheatre, Text(nameOf(WritersToolSceneType::Issue1Intro)));
    GameContextManager::Get()->ChangeContext(hasSeenIntro ? GameContextId::Explore : GameContextId::IntroPanels);
}

void StartStoryAfresh(const Guid& seriesId, int actIndex, const std::string& heroId) {
    UserSaveDataManager::Get()->CreateNewActProfile(seriesId, actIndex, heroId);
    StartStory(seriesId, actIndex, heroId);
}

void WalkIntoStory(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto saves = UserSaveDataManager::Get();
    saves->CreateNewActProfile(seriesId, actIndex, heroId);
    saves->GetIssueSaveDataForHero(seriesId, heroId)->Acts.at(std::size_t(actIndex))->UnlockedTheatre.push_back(nameOf(WritersToolSceneType::Issue1Intro));
    StartStory(seriesId, actIndex, heroId);
}
