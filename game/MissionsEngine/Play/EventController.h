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

    // ---- the events of an act
    void Initialise(std::shared_ptr<const SeriesIssue> issue);         // removes all events, and loads the places where new ones can appear
    void SetUpGeneralEventsList(const Map<std::string, bool>& ids) { mGeneralEvents.SetUp(ids, MissionEventType::General); }
    void SetUpThemedEventsList(const Map<std::string, bool>& ids) { mThemedEvents.SetUp(ids, MissionEventType::Themed); }
    void InitialiseOnboarding();               // like Initialise, but for the tutorial's street

    // Both functions put an event on the map, and return false if the event doesn't exist, or if there is no free place for it. If
    // `isNewEvent` is true, the event is also added to the act's save data, unless it belongs to a tutorial.
    bool SpawnEvent(const EventRecord& event, bool isNewEvent);
    bool SpawnEventByID(const std::string& eventId, bool isNewEvent);
    bool SpawnEvent(MissionEventType type);                    // puts a random general or themed event of the issue on the map
    void SpawnEvents(int numberToSpawn, MissionEventType type);
    // Lets hints lead to an event that the player has never won. If there is none on the map, adds one of the issue's general events, and
    // returns true.
    bool OfferNewEvent();
    void SpawnLiveEvents(const std::vector<std::shared_ptr<const ScheduleData>>& allScheduledEvents);
    // Puts saved events on the map, unless they are already there. If `type` is AlterEgo or StoryBeat, these are the saved events of both
    // types, otherwise the saved events of all other types. Returns false if no such event waits to be played.
    bool SpawnSavedEvents(MissionEventType type);

    void RemoveClosedEvents();                 // removes the markers that stayed on the map after their events
    // Removes all events except AlterEgo and StoryBeat from the map, but keeps them in the save data.
    void RemoveGeneralEvents();
    void ClearUnfinishedAlterEgoEvent();       // removes the alter ego's event from the map and from the save data
    void ClearAllEvents();
    void ClearEventMarkers();                  // removes the places where events can appear; ClearAllEvents() removes the events themselves

    // ---- the active event: the one where the hero stands, or that is played
    void SetActiveEvent(const std::string& id) { mActiveEventID = id; }
    const std::string& ActiveEventID() const { return mActiveEventID; }
    EventRecord ActiveEvent() const { return GetEventData(mActiveEventID); }               // returns null if no event is active
    EventRecord GetEventData(const std::string& id) const;
    // Returns the event's instance id, or an empty text if the event isn't on the map.
    std::string InstanceOf(std::string_view eventId) const;
    std::vector<EventRecord> EventsOnMap() const;
    bool HasEvent(MissionEventType type) const;
    // Returns true if the event is marked as the last one of its sequence, or if winning it has ended a quest.
    bool IsSequenceFinished(const NAS::EventData& event) const {
        return event.EventSequenceFinished || mFinishedSequences.contains(event.ID);
    }
    // A quest is a chain of events. Puts the current quest's next event on the map. Returns false if no quest is played, or if the event
    // doesn't exist or has no free place: the quest then ends.
    bool ContinueQuest();

    bool StartActiveEvent();                   // changes to the event's mode; returns false, and changes nothing, if that is impossible now
    // Call this function when the active event is over. Updates the events on the map, and returns true if other events follow the active
    // one. If the player has left early (QuitEarly), the events stay as they are, and the function also returns true.
    bool CompleteActiveEvent(EventExitResult exitResult);
    void LeaveEvent(); // call it when an event is over: shows the events in the city again; does nothing if no event was played

    // The events of a quest can share an object, which the quest's comics call `persistentId`. This function notes that the object with the
    // id `uniqueId` was chosen for the name `persistentId`. Returns false if no quest uses the name, or if an object was already chosen for
    // it.
    bool RecordPersistentObject(const std::string& persistentId, const std::string& uniqueId);
    // Returns the id of the object that was chosen for this name; empty if none was chosen yet.
    std::string PersistentObject(const std::string& persistentId) const;

private:
    struct Instance {
        EventRecord event;
        EventLocation where{};
    };
    void Step(float seconds) override { mSecondsInEvent += seconds; }
    static List<Text>& SavedEvents(MissionEventType type);
    EventRecord DrawEvent(MissionEventType type, bool isNewToPlayer = false);
    EventDeck& DeckOf(MissionEventType type) { return type == MissionEventType::Themed ? mThemedEvents : mGeneralEvents; }
    static std::vector<EventRecord> FollowUps(const NAS::EventData& event, EventExitResult exitResult);
    bool SetUpEventEndState(const std::string& id, const EventRecord& event, EventExitResult exitResult);
    void RemoveEvents(const std::function<bool(const std::string& id, const NAS::EventData&)>& shouldRemove);
    void ReportCompletion(const NAS::EventData& event, bool isWon) const;
    void ReportTutorialEvent(const NAS::EventData&, const char* suffix) const; // reports only the first two OnBoardingEvents of an issue
    void LoadNasEnvironment(EventLocation where);

    std::shared_ptr<const SeriesIssue> mIssue;
    EventDeck mGeneralEvents, mThemedEvents;
    Map<std::string, Instance> mActiveEventPool;               // events on the map; the keys are their instance ids
    std::vector<std::string> mClosedEvents;
    std::string mActiveEventID;
    int mSpawnedEventCount = 0;
    std::set<std::string> mFinishedSequences;  // ids of won events with which a quest has ended
    Ref<Object> mActiveEnvironment;
    float mSecondsInEvent = 0;
    bool mIsInEvent = false, mIsTutorial = false;
    DESCRIBED(EventController);
};

}
