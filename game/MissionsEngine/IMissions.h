// The story that is being played. MissionController implements this interface, and the writers' tool does so for the story that is open
// there. All code that belongs to folders before game/MissionsEngine/Play/ uses it:
//
//   if (auto missions = manager<IMissions>()) missions->CompleteActiveEvent(EventExitResult::Success, 2);
//
// manager<IMissions>() also returns the MissionController while no story is played.
#pragma once
#include "game/MissionsEngine/MissionEvents.h"
#include "game/MissionsEngine/Series.h"
#include "game/MissionsEngine/SeriesIssue.h"

namespace Tarnwick::NAS { struct EventData; }

struct IMissions {
    virtual ~IMissions() = default;

    // ---- the story
    // Returns false, and changes nothing, if there is no such issue. `macGuffin` is the id of the object that the story is about. If it is
    // empty, an issue with saved progress keeps its object, and any other issue gets a random one.
    virtual bool StartNewIssue(const Guid& /*seriesId*/, int /*issueNumber*/, const std::string& /*heroId*/, const Text& /*macGuffin*/) {
        return false;
    }
    virtual void ClearMission() {}                             // call it when the player leaves the story
    virtual std::shared_ptr<const Series> ActiveSeries() const { return nullptr; }
    virtual int ActiveIssueNumber() const { return 0; }        // number of the act that is played, counted from 0
    virtual std::string ActiveHeroId() const { return ""; }
    virtual std::string MacGuffinId() const { return ""; }     // id of the object that the story is about
    virtual bool HasStory() const { return true; }             // false if no act was started, as in the tutorial; true in free roam
    // True in free roam, and if the player stays in the city after the end of an act: no comics or story points are recorded.
    virtual bool IsSandboxModeOn() const { return false; }
    virtual bool IsNewNAS() const { return false; }
    virtual bool IsAlterEgo() const { return false; }          // true: the hero is the alter ego, without a cape
    bool ComicGeneratedForCurrentIssue = false; // true: the comic of this issue (an act of the story) is already saved, or has no panels

    // ---- after the end of an issue
    virtual bool HaveNextIssue() const { return false; }       // true if the story has another issue (comic book) for this hero
    virtual void PlayNextIssue() {}
    virtual void StayInCity() {}                               // lets the hero walk on (free roam)
    // The player may have chosen the next issue when the comic shelf was full. If so, starts this issue now, after a comic was removed.
    // Otherwise returns false.
    virtual bool GoOnToNextIssue() { return false; }

    // ---- events
    virtual void SetActiveEvent(const std::string& /*eventId*/) {}             // the hero has reached the event's marker
    virtual void LeaveEventPlace(const std::string& /*eventId*/) {} // the hero left the event's marker, but may still be at another one
    // Returns null unless the hero stands at an event or plays one.
    virtual std::shared_ptr<const Tarnwick::NAS::EventData> ActiveEvent() const { return nullptr; }
    virtual void StartActiveEvent() {}
    virtual bool IsPlayingEvent() const { return false; }
    // Saves the event's result in the story while the event's mode still runs. CompleteActiveEvent then only starts the next mode.
    virtual void SaveActiveEventResult(EventExitResult /*result*/, int /*storyPoints*/) {}
    virtual void CompleteActiveEvent(EventExitResult /*result*/, int /*storyPoints*/) {}
    // Called after an event in a room, when the game has left the event's mode. Removes the surroundings of the event's room, and shows the
    // events on the map again.
    virtual void OnExitCurrentEvent() {}
    // For objects that stay the same in all events of a quest. `persistentId` is the name that the quest's comics use for such an object.
    // Returns an empty text if no object was chosen yet.
    virtual std::string PersistentObject(const std::string& /*persistentId*/) const { return ""; }
    virtual void RecordPersistentObject(const std::string& /*persistentId*/, const std::string& /*uniqueObjectId*/) {}

    // ---- the street
    virtual void ShowProgressPopUp() {}        // called after an event in a room or in the street; may show the story's progress
    virtual void UpdateStoryPointProgress() {}                 // shows the story's current progress on the city's screen
    virtual void CompleteIssue() {} // called when the street is ready: ends the story's current comic book if its last event has been won
    virtual void ClearEventMarkers() {}
    virtual Map<Mood, int> PedestrianMoodData() const { return {}; }
    // Returns the things that the current act has added to the street (true) or removed from it (false), by path: "Houses/Bakery".
    virtual Map<std::string, bool> ObjectVisibility() const { return {}; }
    virtual std::vector<std::string> StreetCharacters() const { return {}; }   // figures from the story who are pedestrians in this street
    virtual void TryEvent(const std::string& /*eventId*/) {}   // for testers: puts only this event into the street; its result isn't saved
};
