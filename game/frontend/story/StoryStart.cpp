#include "game/frontend/story/StoryStart.h"
#include "game/MissionsEngine/Play/MissionController.h"
#include "game/NAS_PickACard/Controller/PickACardPlayerSaveDataManager.h"
#include "game/frontend/story/IssueSelectLayout.h"
#include "game/kernel/ApplicationSpecific.h"
#include "game/kernel/QuenorHeroID.h"
#include <algorithm>
#include <ranges>

using Quenor_2_0::PlayerData::Controller::PickACardPlayerSaveDataManager;
using Tarnwick::MissionSystem::MissionController;

namespace {

const List<int>* begunActs(const Guid& seriesId) {             // null if the series was never started
    for (auto& played : UserSaveDataManager::Get()->ActiveProfile().PlayedIssues) if (played.Issue == seriesId) return &played.ActsPlayed;
    return nullptr;
}

const Series* storyOf(const Guid& seriesId) {                  // null if the series is a walk without a story
    auto* series = SeriesCollection::Library()->Series.find(seriesId);
    return series && !(*series)->IsFreeRoam ? series->get() : nullptr;
}

}

std::vector<std::shared_ptr<const SeriesIssue>> ShownActs(const Series& series) {
    auto acts = series.IssuesList();
    if (ApplicationSpecific::IsProductionBuild()) std::erase_if(acts, [](auto& act) { return act->IsInternal; });
    return acts;
}

bool IsAnyActAvailable(const Series& series) {
    return std::ranges::any_of(ShownActs(series), [](auto& act) { return act->Availability == Availability::Available; });
}

bool WasBegun(const Series& series) { return begunActs(series.UniqueID); }

bool WasAnyStoryBegun() {
    auto& played = UserSaveDataManager::Get()->ActiveProfile().PlayedIssues;
    return std::ranges::any_of(played, [](auto& each) { return storyOf(each.Issue); });
}

bool IsNew(const Series& series, const SeriesIssue& act) {
    auto begun = begunActs(series.UniqueID);
    return act.Availability == Availability::Available && (!begun || !std::ranges::count(*begun, act.IssueNumber));
}

bool IsNew(const Series& series) {
    return std::ranges::any_of(ShownActs(series), [&](auto& act) { return IsNew(series, *act); });
}

bool IsActInProgress(const Guid& seriesId, int actIndex, const std::string& heroId) {
    return UserSaveDataManager::Get()->IsActDataSaved(seriesId, actIndex, heroId);
}

static bool hasNewEvent(const SeriesIssue& act) {
    using namespace Tarnwick::MissionSystem;
    for (auto& [id, isOn] : act.GeneralEvents)
        for (Text visit = id; !visit.empty();) {               // the events with the other goals of the same room
            auto event = FindEvent(visit.str());
            if (event && !WasWon(*event)) return true;
            visit = event && event->NextVisitID != id ? event->NextVisitID : Text("");
        }
    return false;
}

bool HasNewEvent(const Series& walk) { return std::ranges::any_of(walk.IssuesList(), [](auto& act) { return hasNewEvent(*act); }); }

int NextPlace(const Series& walk) {
    auto begun = begunActs(walk.UniqueID);
    auto places = walk.IssuesList();
    std::size_t next = begun && !begun->empty() ? std::size_t(begun->back()) + 1 : 0;
    for (std::size_t i = 0; i + 1 < places.size(); ++i)        // leaves out the place that was visited last
        if (auto place = (next + i) % places.size(); hasNewEvent(*places[place])) return int(place);
    return int(next % places.size());
}

// Returns the act that follows `act`. Returns nothing if the hero has already finished that next act, or can't play it.
static std::optional<StoryPart> PartAfter(const Series& series, int act, const std::string& heroId) {
    int next = act + 1;
    bool isRead = UserSaveDataManager::Get()->IsPreviousIssueFinished(series.UniqueID, heroId, next + 1);
    if (isRead || !series.HasIssue(next)) return {};
    auto issue = series.IssuesList().at(std::size_t(next));
    if (!issue->IsIssuePlayable() || !issue->IsIssuePlayAsHero(heroId)) return {};
    return StoryPart{series.UniqueID, next, heroId};
}

// Returns the act that follows the one that was finished last.
static std::optional<StoryPart> NextPart(const PlayerProfile& profile) {
    auto saves = UserSaveDataManager::Get();
    auto hero = profile.LastHeroPlayed.str();
    int last = profile.LastActPlayed;
    for (auto& played : profile.PlayedIssues | std::views::reverse) {          // the most recent story comes first
        auto* story = storyOf(played.Issue);
        if (story && saves->IsPreviousIssueFinished(played.Issue, hero, last + 1)) return PartAfter(*story, last, hero);
    }
    return {};
}

// Returns the first act of the series that the hero has started and not finished.
static std::optional<StoryPart> UnfinishedPart(const Guid& seriesId, const std::string& heroId) {
    if (auto* story = storyOf(seriesId))
        for (auto& act : story->IssuesList())
            if (IsActInProgress(seriesId, act->IssueNumber, heroId)) return StoryPart{seriesId, act->IssueNumber, heroId};
    return {};
}

// Returns the act that comes after the last act that the hero has finished.
static std::optional<StoryPart> UnreadPart(const Guid& seriesId, const std::string& heroId) {
    auto* story = storyOf(seriesId);
    for (int act = story ? int(story->IssueID.size()) : 0; act > 0; --act)
        if (UserSaveDataManager::Get()->IsPreviousIssueFinished(seriesId, heroId, act)) return PartAfter(*story, act - 1, heroId);
    return {};
}

std::optional<StoryPart> SuggestedPart() {
    auto saves = UserSaveDataManager::Get();
    auto& profile = saves->ActiveProfile();
    if (!saves->IsNewGame()) return StoryPart{*Guid::of(profile.LastIssuePlayed), profile.LastActPlayed, profile.LastHeroPlayed.str()};
    // LastIssuePlayed is empty after the player has finished an act. Then the game suggests the next act of the same story.
    if (auto next = profile.LastIssuePlayed.empty() ? NextPart(profile) : std::nullopt) return next;
    for (auto find : {UnfinishedPart, UnreadPart})
        for (auto& played : profile.PlayedIssues | std::views::reverse)
            if (auto* heroes = saves->GetIssueSaveData(played.Issue))
                for (auto& [hero, record] : *heroes) if (auto part = find(played.Issue, hero)) return part;
    return {};
}

std::shared_ptr<const Series> AnnouncedStory() {
    std::string hero(nameOf(PickACardPlayerSaveDataManager::Get()->HeroForNewStory()));
    auto shelf = FrontEndIssueScreen::Data::ArrangeShelf(hero);
    std::erase_if(shelf, [](auto& place) { return !place.series || place.series->IsFreeRoam || !IsAnyActAvailable(*place.series); });
    for (auto& place : shelf) if (!WasBegun(*place.series)) return place.series;
    for (auto& played : UserSaveDataManager::Get()->ActiveProfile().PlayedIssues)              // the most recent story comes last
        for (auto& place : shelf) if (place.series->UniqueID == played.Issue) return place.series;
    return nullptr;
}

bool HasUnfinishedPart(const std::string& heroId) {
    for (auto& [id, series] : SeriesCollection::Library()->Series) if (UnfinishedPart(id, heroId)) return true;
    return false;
}

void StartStory(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto saves = UserSaveDataManager::Get();
    auto macGuffin = MissionController::NoteAsPlayed(seriesId, actIndex);
    saves->Save();
    saves->PlayIssue(seriesId, actIndex, heroId, macGuffin);
}

void StartStoryAfresh(const Guid& seriesId, int actIndex, const std::string& heroId) {
    UserSaveDataManager::Get()->CreateNewActProfile(seriesId, actIndex, heroId);
    StartStory(seriesId, actIndex, heroId);
}

void StartStoryWithoutIntro(const Guid& seriesId, int actIndex, const std::string& heroId) {
    auto saves = UserSaveDataManager::Get();
    saves->CreateNewActProfile(seriesId, actIndex, heroId);
    saves->GetIssueSaveDataForHero(seriesId, heroId)
        ->Acts.at(std::size_t(actIndex))
        ->UnlockedTheatre.push_back(nameOf(WritersToolSceneType::Issue1Intro));
    StartStory(seriesId, actIndex, heroId);
}
