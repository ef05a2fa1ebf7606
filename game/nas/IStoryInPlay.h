// Interface to the story that is being played. MissionController implements it. So manager<IStoryInPlay>() returns the MissionController
// even while no story is played. ActiveEvent() is null unless the hero stands at an event or plays one.
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/MissionsEngine/Series.h"
#include "game/nas/EventData.h"

struct IStoryInPlay {
    virtual ~IStoryInPlay() = default;
    virtual std::shared_ptr<const Series> ActiveSeries() const = 0;
    virtual int ActiveIssueNumber() const = 0;                 // number of the act that is played, counted from 0
    virtual std::string ActiveHeroId() const = 0;
    virtual std::string MacGuffinId() const = 0;               // id of the object that the story is about
    // True in free roam, and if the player stays in the city after the end of an act: no comics or story points are recorded.
    virtual bool IsSandboxModeOn() const = 0;
    // Returns the things that the current act has added to the street (true) or removed from it (false), by path: "Houses/Bakery".
    virtual Map<std::string, bool> ObjectVisibility() const { return {}; }
    virtual bool IsPlayingEvent() const = 0;
    virtual std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const = 0;
    // Saves the event's result in the story while the event's mode still runs. CompleteActiveEvent then only starts the next mode.
    virtual void SaveActiveEventResult(EventExitResult /*result*/, int /*storyPoints*/) {}
    virtual void CompleteActiveEvent(EventExitResult result, int storyPoints) = 0;

    // Called after an event in a room, when the game has left the event's mode. Removes the surroundings of the event's room, and shows the
    // events on the map again.
    virtual void OnExitCurrentEvent() {}

    // For objects that stay the same in all events of a quest. `persistentId` is the name that the quest's comics use for such an object.
    // Returns an empty text if no object was chosen yet.
    virtual std::string PersistentObject(const std::string& /*persistentId*/) const { return ""; }
    virtual void RecordPersistentObject(const std::string& /*persistentId*/, const std::string& /*uniqueObjectId*/) {}

    bool ComicGeneratedForCurrentIssue = false; // true: the comic of this issue (an act of the story) is already saved, or has no panels
};
