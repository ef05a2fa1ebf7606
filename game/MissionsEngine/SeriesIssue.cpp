#include "game/MissionsEngine/SeriesIssue.h"
#include "engine/core/Describe.h"
#include "game/MissionsEngine/StoryLibrary.h"
#include <algorithm>
#include <stdexcept>

DESCRIBE(IssueSubStoryEvent, MEMBER(SubStoryEvent), MEMBER(UnlockThreshold))
DESCRIBE(IssueAlterEgoEvent, MEMBER(HeroID), MEMBER(AlterEgoEvent))
DESCRIBE(IssueCharacterStoryEvent, MEMBER(HeroID), MEMBER(IntroEvent), MEMBER(OutroEvent))
DESCRIBE(SeriesIssue, MEMBER(UniqueID), MEMBER(SeriesTitle), MEMBER(IssueSynopsis), MEMBER(IssueNumber), MEMBER(Availability),
    MEMBER(IsInternal), MEMBER(MapTime), MEMBER(MapRegionID), MEMBER(MapLocationID), MEMBER(MapLocationIDs), MEMBER(ThemedEvents),
    MEMBER(GeneralEvents), MEMBER(StoryTriggerThreshhold), MEMBER(StoryEvent), MEMBER(StoryIntroEvent), MEMBER(StoryEvents),
    MEMBER(StoryPoints), MEMBER(NumThemedEvents), MEMBER(NumGeneralEvents), MEMBER(StoryUnlockBehaviour), MEMBER(SelectedHenchmen),
    MEMBER(SubStoryEvents), MEMBER(AlterEgoEvents), MEMBER(AlterEgoEventStoryPoint), MEMBER(LocationTime), MEMBER(CharacterStorys),
    MEMBER(PedestrianMoodData), MEMBER(GuestStarData), MEMBER(IssueHeros), MEMBER(IsFreeRoam), MEMBER(IsNewNas),
    MEMBER(HasOnboardingEvents), MEMBER(OnBoardingEvents), MEMBER(ObjectVisibility))
DESCRIBE(IssueCollection, MEMBER(Issues))

bool SeriesIssue::IsIssuePlayAsHero(std::string_view heroId) const { return std::ranges::count(IssueHeros, Text(heroId)) > 0; }

std::shared_ptr<const SeriesIssue> IssueCollection::GetIssue(const Guid& id) const {
    if (auto* issue = Issues.find(id)) return *issue;
    throw std::out_of_range("the issue library has no issue " + id.str());
}

std::shared_ptr<const SeriesIssue> IssueCollection::GetIssue(std::string_view id) const {
    if (auto guid = Guid::of(id)) return GetIssue(*guid);
    throw std::invalid_argument("'" + std::string(id) + "' is no issue's id");
}

const std::shared_ptr<const IssueCollection>& IssueCollection::Library() { return storyLibrary<IssueCollection>().records; }
void IssueCollection::Refresh() { storyLibrary<IssueCollection>().read(); }
