// Interface to the story that is being played. manager<IStoryInPlay>() is null if a scene is played without a story.
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/MissionsEngine/Series.h"
#include "game/nas/EventData.h"

struct IStoryInPlay {
    virtual ~IStoryInPlay() = default;
    virtual std::shared_ptr<const Series> ActiveSeries() const = 0;
    virtual int ActiveIssueNumber() const = 0;                 // zero-based
    virtual std::string ActiveHeroId() const = 0;
    virtual std::string MacGuffinId() const = 0;               // id of the object that the story is about
    virtual bool IsSandboxModeOn() const = 0;                  // true in free roam: no comics or story points are recorded
    // Returns the things that the current act has added to the street (true) or removed from it (false), by path: "Houses/Bakery".
    virtual Map<std::string, bool> ThingsOfPlace() const { return {}; }
    virtual bool IsPlayingEvent() const = 0;
    virtual std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const = 0;
    // Saves the event's result in the story while the event's mode still runs. CompleteActiveEvent then only starts the next mode.
    virtual void SaveActiveEventResult(EventExitResult /*result*/, int /*storyPoints*/) {}
    virtual void CompleteActiveEvent(EventExitResult result, int storyPoints) = 0;

    // Called after an event, when the game has left the event's mode. From then on, the event's consequences can appear, such as new
    // events.
    virtual void OnExitCurrentEvent() {}

    // For objects that stay the same in all events of a quest. `persistentId` is the name that the quest's comics use for such an object.
    virtual std::string PersistentObject(const std::string& /*persistentId*/) const { return ""; }         // empty: not chosen yet
    virtual void RecordPersistentObject(const std::string& /*persistentId*/, const std::string& /*uniqueObjectId*/) {}

    int SkillGames = 0; // number of skill games played in rooms since the last won event; each makes the next game easier
    bool ComicGeneratedForCurrentIssue = false;                // each issue makes at most one comic; reset when an issue starts
};
