// One issue of a series: where and when it plays, its events, and how many story points it needs.
#pragma once
#include "engine/core/Guid.h"
#include "game/Game.h"
#include "game/MissionsEngine/Availability.h"
#include <memory>

ENUM(StoryEventTriggerThreshold, TriggerTheater, SpawnIntroEvent, SpawnStoryEvent)     // what happens once there are enough story points
ENUM(StoryUnlockBehaviour, ContinueSpawningEvents, ClearAllEvents, StopSpawningEvents)
ENUM(LocationTimeZone, Day, Night)
// Older stories use the name Goblin for Mordrake.
ENUM(Mood, Delivery, Mordrake, Goblin = 1, Hungry, Money, Phone, Shoes, Shopping, Sick, Toilet, Meteor, DefaultPleaseChange)

struct IssueSubStoryEvent {
    Text SubStoryEvent;
    int UnlockThreshold = 0;               // story points that the player needs before this event appears
    DESCRIBED(IssueSubStoryEvent);
};
struct IssueAlterEgoEvent {
    Text HeroID, AlterEgoEvent;
    DESCRIBED(IssueAlterEgoEvent);
};
struct IssueCharacterStoryEvent {          // names of the comics that begin and end the issue for this hero
    Text HeroID, IntroEvent, OutroEvent;
    DESCRIBED(IssueCharacterStoryEvent);
};

struct SeriesIssue {
    Guid UniqueID = Guid::random();
    Text SeriesTitle, IssueSynopsis;
    int IssueNumber = 0;                   // 0 for the first issue
    ::Availability Availability{};
    bool IsInternal = true;
    Text MapTime = "Day";                  // name of a TimeOfDay, in upper or lower case
    Text MapRegionID, MapLocationID;
    List<Text> MapLocationIDs;
    Map<std::string, bool> ThemedEvents, GeneralEvents;                            // event ids; only those set to true are used
    StoryEventTriggerThreshold StoryTriggerThreshhold{};
    Text StoryEvent, StoryIntroEvent;
    List<Text> StoryEvents = NONE;
    int StoryPoints = 0;                   // points needed for the issue's last event; 0: free roam, which never ends
    int NumThemedEvents = 0, NumGeneralEvents = 0;             // number of events that are offered at a time
    ::StoryUnlockBehaviour StoryUnlockBehaviour{};
    List<Text> SelectedHenchmen;
    List<IssueSubStoryEvent> SubStoryEvents;
    List<IssueAlterEgoEvent> AlterEgoEvents;
    int AlterEgoEventStoryPoint = 0;       // points needed for the alter ego's event. After it, points are counted from 0 again
    LocationTimeZone LocationTime{};
    List<IssueCharacterStoryEvent> CharacterStorys;
    Map<Mood, int> PedestrianMoodData;
    List<Text> GuestStarData;
    Map<std::string, bool> ObjectVisibility;                   // objects of the street that the issue shows (true) or hides (false)
    List<Text> IssueHeros;                 // heroes with whom the issue can be played
    bool IsFreeRoam = false, IsNewNas = false;
    bool HasOnboardingEvents = false;
    List<Text> OnBoardingEvents = NONE;

    bool IsIssuePlayable() const { return isPlayable(Availability, IsInternal); }
    bool IsIssuePlayAsHero(std::string_view heroId) const;
    DESCRIBED(SeriesIssue);
};

struct IssueCollection {
    static constexpr auto DATA_PATH = "WritersTool/IssueData/IssueLibrary";

    Map<Guid, std::shared_ptr<const SeriesIssue>> Issues;

    std::shared_ptr<const SeriesIssue> GetIssue(const Guid&) const;        // this function and the next one throw if there is no such issue
    std::shared_ptr<const SeriesIssue> GetIssue(std::string_view id) const;

    static const std::shared_ptr<const IssueCollection>& Library();        // the game's own issues, read at the first call
    static void Refresh();                                                 // reads the issues again
    DESCRIBED(IssueCollection);
};
