#include "game/frontend/story/StoryStart.h"
#include "engine/core/World.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/Manager.h"
#include <algorithm>

using Tarnwick::MissionSystem::MissionController;

namespace {

const List<int>* begunActs(const Guid& seriesId) {             // none when the series never was
    auto saves = UserSaveDataManager::Get();
    if (!saves) return nullptr;
    for (auto& played : saves->ActiveProfile().PlayedIssues) if (played.Issue == seriesId) return &played.ActsPlayed;
    return nullptr;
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

bool WasBegun(const Series& series) { return begunActs(series.UniqueID); }

bool IsNew(const Series& series, const SeriesIssue& act) {
    auto begun = begunActs(series.UniqueID);
    return act.Availability == Availability::Available && (!begun || !std::ranges::count(*begun, act.IssueNumber));
}

bool IsNew(const Series& series) {
    return std::ranges::any_of(ShownActs(series), [&](auto& act) { return IsNew(series, *act); });
}

void StartStory(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto saves = UserSaveDataManager::Get();
    auto macGuffin = MissionController::NoteAsPlayed(seriesId, actIndex);
    saves->Save();
    saves->LoadIssueData(seriesId, actIndex, heroId);
    if (auto heroes = manager<IHeroRegistry>()) heroes->SetHero(heroId);
    auto missions = manager<IMissions>();
    if (missions && !missions->StartNewIssue(seriesId, actIndex, heroId, macGuffin)) return;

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
    saves->GetIssueSaveDataForHero(seriesId, heroId)
        ->Acts.at(std::size_t(actIndex))
        ->UnlockedTheatre.push_back(nameOf(WritersToolSceneType::Issue1Intro));
    StartStory(seriesId, actIndex, heroId);
}
