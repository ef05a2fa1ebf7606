// One issue of a series: where and when it plays, its events, and how many story points finish it.
#pragma once
#include "engine/core/Guid.h"
#include "game/Game.h"
#include "game/MissionsEngine/Availability.h"
#include <memory>

ENUM(StoryEventTriggerThreshold, TriggerTheater, SpawnIntroEvent, SpawnStoryEvent)     // what the story points lead to
ENUM(StoryUnlockBehaviour, ContinueSpawningEvents, ClearAllEvents, StopSpawningEvents)
ENUM(LocationTimeZone, Day, Night)
// Stories that were written before call the second one Goblin.
ENUM(Mood, Delivery, Mordrake, Goblin = 1, Hungry, Money, Phone, Shoes, Shopping, Sick, Toilet, Meteor, DefaultPleaseChange)

struct IssueSubStoryEvent {
    Text SubStoryEvent;
    int UnlockThreshold = 0;               // story points
    DESCRIBED(IssueSubStoryEvent);
};
struct IssueAlterEgoEvent {
    Text HeroID, AlterEgoEvent;
    DESCRIBED(IssueAlterEgoEvent);
};
struct IssueCharacterStoryEvent {          // comics of this hero's own
    Text HeroID, IntroEvent, OutroEvent;
    DESCRIBED(IssueCharacterStoryEvent);
};

struct SeriesIssue {
    Guid UniqueID = Guid::fresh();
    Text SeriesTitle, IssueSynopsis;
    int IssueNumber = 0;                   // from 0
    ::Availability Availability{};
    bool IsInternal = true;
    Text MapTime = "Day";                  // a TimeOfDay, in any case
    Text MapRegionID, MapLocationID;
    List<Text> MapLocationIDs = EMPTY;
    Map<std::string, bool> ThemedEvents = EMPTY, GeneralEvents = EMPTY;            // those set to true
    StoryEventTriggerThreshold StoryTriggerThreshhold{};
    Text StoryEvent, StoryIntroEvent;
    List<Text> StoryEvents;
    int StoryPoints = 0;                   // that finish the issue; 0: it never ends
    int NumThemedEvents = 0, NumGeneralEvents = 0;             // to begin with
    ::StoryUnlockBehaviour StoryUnlockBehaviour{};
    List<Text> SelectedHenchmen = EMPTY;
    List<IssueSubStoryEvent> SubStoryEvents = EMPTY;
    List<IssueAlterEgoEvent> AlterEgoEvents = EMPTY;
    int AlterEgoEventStoryPoint = 0;
    LocationTimeZone LocationTime{};
    List<IssueCharacterStoryEvent> CharacterStorys = EMPTY;
    Map<Mood, int> PedestrianMoodData = EMPTY;
    List<Text> GuestStarData = EMPTY;
    Map<std::string, bool> ThingsOfPlace = EMPTY;              // what has gone from its street (false), and what has come (true)
    List<Text> IssueHeros = EMPTY;         // who may play it
    bool IsFreeRoam = false, IsNewNas = false;
    bool HasOnboardingEvents = false;
    List<Text> OnBoardingEvents;

    bool IsIssuePlayable() const { return isPlayable(Availability, IsInternal); }
    bool IsIssuePlayAsHero(std::string_view heroId) const;
    DESCRIBED(SeriesIssue);
};

struct IssueCollection {
    static constexpr auto DATA_PATH = "WritersTool/IssueData/IssueLibrary";

    Map<Guid, std::shared_ptr<const SeriesIssue>> Issues = EMPTY;

    std::shared_ptr<const SeriesIssue> GetIssue(const Guid&) const;        // throws when there is none
    std::shared_ptr<const SeriesIssue> GetIssue(std::string_view id) const;

    static const std::shared_ptr<const IssueCollection>& Library();        // the game's own, read when it is first asked for
    static void Refresh();                                                 // reads it again
    DESCRIBED(IssueCollection);
};
