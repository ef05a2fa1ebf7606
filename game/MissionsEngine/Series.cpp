#include "game/MissionsEngine/Series.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "game/MissionsEngine/QuenorWritersToolActorLibrary.h"
#include "game/MissionsEngine/StoryLibrary.h"
#include "game/kernel/StringExtensions.h"
#include <algorithm>

DESCRIBE(HeroSequenceOverride, MEMBER(HeroID), MEMBER(Sequences), MEMBER(Scenes))
DESCRIBE(Series, MEMBER(UniqueID), MEMBER(Title), MEMBER(Synopsis), MEMBER(IssueID), MEMBER(Hero), MEMBER(Heroes), MEMBER(SelectedLocation),
    MEMBER(SelectedMastermind), MEMBER(MastermindGroup), MEMBER(SelectedMasterminds), MEMBER(SelectedVillain), MEMBER(SelectedVillains),
    MEMBER(SelectedHenchmen), MEMBER(SelectedAlly), MEMBER(MacGuffin), MEMBER(Availability), MEMBER(IsInternal), MEMBER(IsFreeRoam),
    MEMBER(IsNewNas), MEMBER(SelectedHenchmenList), MEMBER(Actors), MEMBER(EventIssues), MEMBER(Scenes), MEMBER(Issues),
    MEMBER(AlterEgoEvents), MEMBER(HeroSequenceOverrides))
DESCRIBE(SeriesCollection, MEMBER(Series))

Series::Series(Text title) : Title(std::move(title)), Scenes(HeroSequenceOverride::EachScene<WritersToolScene>()) {
    for (auto tag : valuesOf<QuenorWritersToolTag>()) EventIssues[tag] = {1, 2, 3};
    for (int number = 0; number < 3; ++number) Issues.emplace_back().IssueNumber = number;
}

std::vector<std::shared_ptr<const SeriesIssue>> Series::IssuesList() const {
    std::vector<std::shared_ptr<const SeriesIssue>> issues;
    for (auto& id : IssueID) {
        auto guid = Guid::of(id);
        if (id.empty()) logWarning("Trying to get empty or null Issue id. so returning early.");
        else if (!guid || !IssueCollection::Library()->Issues.contains(*guid))
            logError("The issue library has no issue " + id.str() + ", which the story '" + Title.str() + "' needs.");
        else issues.push_back(IssueCollection::Library()->GetIssue(id.str()));
    }
    return issues;
}

bool Series::HasIssue(int number) const {
    auto id = number >= 0 && number < int(IssueID.size()) ? Guid::of(IssueID[std::size_t(number)]) : std::nullopt;
    return id && IssueCollection::Library()->Issues.contains(*id);
}

std::shared_ptr<const SeriesIssue> Series::GetOneShotIssue() const {
    for (auto& id : IssueID) if (!id.empty()) return IssueCollection::Library()->GetIssue(id.str());
    logError("GetOneShotIssue() - Could not find valid issue.");
    return nullptr;
}

int Series::GetIssueIndexOf(const Guid& id) const {
    for (auto& issue : IssuesList()) if (issue->UniqueID == id) return issue->IssueNumber;
    return -1;
}

bool Series::ContainHero(std::string_view heroId) const { return std::ranges::count(Heroes, Text(heroId)) > 0; }

std::vector<std::string> Series::AllHenchmen() const {
    std::vector<std::string> henchmen;
    for (auto* bosses : {&SelectedMasterminds, &SelectedVillains})
        for (auto& id : *bosses) {
            auto boss = QuenorWritersToolActorLibrary::GetActor(id);
            if (boss) for (auto& each : boss->GetRelatedActors(QuenorWritersToolTag::Henchmen)) henchmen.push_back(each);
        }
    return henchmen;
}

Text Series::GetResourceId() const { return StringExtensions::ToResourceName(Title); }

std::vector<Guid> SeriesCollection::GetIssueIdsWhereHeroAvailable(std::string_view heroId) const {
    std::vector<Guid> ids;
    for (auto& [id, series] : Series) if (series->ContainHero(heroId)) ids.push_back(series->UniqueID);
    return ids;
}

const std::shared_ptr<const SeriesCollection>& SeriesCollection::Library() { return storyLibrary<SeriesCollection>().records; }
void SeriesCollection::Refresh() { storyLibrary<SeriesCollection>().read(); }
