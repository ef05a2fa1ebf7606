// Manages the events of the current act: those on the map of the city, the one that is played, and those that follow it. Each event on
// the map has an instance id with a number, such as "G_001_7", so that the same event can appear again.
//
// The act's save data contains the ids of the act's events that wait to be played, but not the events of tutorials and schedules. This
// class changes the save data, but doesn't write the file: after all changes, the caller saves once.
#pragma once
#include "game/MissionsEngine/Play/EventDeck.h"
#include "game/MissionsEngine/Play/EventSchedules.h"
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/MissionsEngine/UserIssueProfiles.h"
#include <set>

namespace Tarnwick::MissionSystem {

class EventController : public Component {
public:
    int EventsPlayed = 0;                      // number of events played to their end since the last ClearMission

    // ---- an act's events
    void Initialise(std::shared_ptr<const SeriesIssue> issue);         // begins with an empty map of the current place
    void SetUpGeneralEventsList(const Map<std::string, bool>& ids) { mGeneralEvents.SetUp(ids, MissionEventType::General); }
    void SetUpThemedEventsList(const Map<std::string, bool>& ids) { mThemedEvents.SetUp(ids, MissionEventType::Themed); }
    void InitialiseOnboarding();               // like Initialise, but for the tutorial's street

    // Both functions put an event on the map, and return false if the event doesn't exist, or if there is no free place for it. If
    // `isNewEvent` is true, the event is also added to the act's save data.
    bool SpawnEvent(const EventRecord& event, bool isNewEvent);
    bool SpawnEventByID(const std::string& eventId, bool isNewEvent);
    bool SpawnEvent(MissionEventType type);                    // puts a random general or themed event of the issue on the map
    void SpawnEvents(int numberToSpawn, MissionEventType type);
    void SpawnLiveEvents(const std::vector<std::shared_ptr<const ScheduleData>>& allScheduledEvents);
    // Puts the saved events of this type on the map, unless they are already there. Returns false if no event of this type waits to be
    // played.
    bool SpawnSavedEvents(MissionEventType type);

    // Removes closed events, and repeatable ones that were won. A repeatable event where the hero stands stays on the map.
    void RemovePlayedEvents();
    void RemoveGeneralEvents();                // removes all but AlterEgo and StoryBeat events from the map, not from the save data
    void ClearUnfinishedAlterEgoEvent();       // removes the alter ego's event from the map and from the save data
    void ClearAllEvents();
    void ClearEventMarkers(); // removes the locations for events from the map; ClearAllEvents() removes the markers of the events

    // ---- the active event: the one where the hero stands, or that is played
    void SetActiveEvent(const std::string& id) { mActiveEventID = id; }
    const std::string& ActiveEventID() const { return mActiveEventID; }
    EventRecord ActiveEvent() const { return GetEventData(mActiveEventID); }               // null if there is none
    EventRecord GetEventData(const std::string& id) const;
    std::string InstanceOf(std::string_view eventId) const;    // instance id of an event on the map; empty if there is none
    std::vector<EventRecord> EventsOnMap() const;
    bool HasEvent(MissionEventType type) const;
    bool IsReplayable(const std::string& id) const { return mReplayableEvents.contains(id); }      // won, but can be played again
    bool IsSequenceFinished(const NAS::EventData& event) const {               // true if no other event of the same sequence follows
        return event.EventSequenceFinished || mFinishedSequences.contains(event.ID);
    }
    // Puts the current quest's next event on the map. Returns false if no quest is played, or if the event doesn't exist or has no free
    // place: the quest then ends.
    bool ContinueQuest();

    bool StartActiveEvent();                   // changes to the event's mode; returns false, and changes nothing, if that is impossible now
    bool CompleteActiveEvent(EventExitResult exitResult); // updates the act's events; returns true if others follow, or after QuitEarly
    void LeaveEvent(); // call it when the event's mode has ended: shows the events in the city again; does nothing if no event was played

    // Notes which object stays the same in all events of a quest (see IStoryInPlay). Returns false if no quest uses `persistentId`, or if
    // its object has already been chosen.
    bool RecordPersistentObject(const std::string& persistentId, const std::string& uniqueId);
    std::string PersistentObject(const std::string& persistentId) const;       // empty if not chosen yet

private:
    struct Instance {
        EventRecord event;
        EventLocation where{};
    };
    void Step(float seconds) override { mSecondsInEvent += seconds; }
    static List<Text>& SavedEvents(MissionEventType type);
    EventRecord DrawEvent(MissionEventType type);
    static std::vector<EventRecord> FollowUps(const NAS::EventData& event, EventExitResult exitResult);
    bool SetUpEventEndState(const std::string& id, const EventRecord& event, EventExitResult exitResult);
    void RemoveEvents(const std::function<bool(const std::string& id, const NAS::EventData&)>& shouldRemove);
    void ReportCompletion(const NAS::EventData& event) const;
    void ReportTutorialEvent(const NAS::EventData&, const char* suffix) const; // only for the first two events in a player's first story
    void LoadNasEnvironment(EventLocation where);

    std::shared_ptr<const SeriesIssue> mIssue;
    EventDeck mGeneralEvents, mThemedEvents;
    Map<std::string, Instance> mActiveEventPool;               // events on the map, by instance id
    std::vector<std::string> mClosedEvents;
    std::set<std::string> mReplayableEvents;
    std::string mActiveEventID;
    int mSpawnedEventCount = 0;
    std::set<std::string> mFinishedSequences;  // ids of the events with which quests were won
    Ref<Object> mActiveEnvironment;
    float mSecondsInEvent = 0;
    bool mIsInEvent = false, mIsTutorial = false;
    DESCRIBED(EventController);
};

}
