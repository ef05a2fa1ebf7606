// The events of the story that is played: which are on the map of the city, which is played, and what comes after it. Each stands there
// under a number of its own ("G_001_7"), so the same one can come again.
//
// The act's save holds the ids of those that wait, from their coming until they are over. Whoever calls saves it, once, when all is done.
#pragma once
#include "game/MissionsEngine/Play/EventDeck.h"
#include "game/MissionsEngine/Play/EventSchedules.h"
#include "game/MissionsEngine/SeriesIssue.h"
#include "game/MissionsEngine/UserIssueProfiles.h"
#include <set>

namespace Tarnwick::MissionSystem {

class EventController : public Component {
public:
    int EventsPlayed = 0;                      // to their end, since the last ClearMission

    // ---- a story's events
    void Initialise(std::shared_ptr<const SeriesIssue> issue);         // an empty map of the place that is current
    void SetUpGeneralEventsList(const Map<std::string, bool>& ids) { mGeneralEvents.SetUp(ids, MissionEventType::General); }
    void SetUpThemedEventsList(const Map<std::string, bool>& ids) { mThemedEvents.SetUp(ids, MissionEventType::Themed); }
    void InitialiseOnboarding();               // the same for the tutorial's street

    // On the map, when there is room for it. Those that are new go into the act's save.
    bool SpawnEvent(const EventRecord& event, bool isNewEvent);
    bool SpawnEventByID(const std::string& eventId, bool isNewEvent);
    bool SpawnEvent(MissionEventType type);                    // any of the issue's general or themed ones
    void SpawnEvents(int numberToSpawn, MissionEventType type);
    void SpawnLiveEvents(const std::vector<std::shared_ptr<const ScheduleData>>& allScheduledEvents);
    // What the act's save holds of this kind, and isn't on the map. False when none of them waits to be played.
    bool SpawnSavedEvents(MissionEventType type);

    void RemovePlayedEvents();                 // they are over, and still stand on the map. Only where the hero is, one may be played again
    void RemoveGeneralEvents();                // all but the alter ego's and the story's own. The save keeps them
    void ClearUnfinishedAlterEgoEvent();       // for good
    void ClearAllEvents();
    void ClearEventMarkers();                  // the places for them, too

    // ---- the one where the hero stands, or that is played
    void SetActiveEvent(const std::string& id) { mActiveEventID = id; }
    const std::string& ActiveEventID() const { return mActiveEventID; }
    EventRecord ActiveEvent() const { return GetEventData(mActiveEventID); }               // or none
    EventRecord GetEventData(const std::string& id) const;
    std::string InstanceOf(std::string_view eventId) const;    // the number of one on the map, or empty
    std::vector<EventRecord> EventsOnMap() const;
    bool HasEvent(MissionEventType type) const;
    bool IsFavourite(const std::string& id) const { return mFavourites.contains(id); }     // was won, and stays to be played again
    bool IsSequenceFinished(const NAS::EventData& event) const {
        return event.EventSequenceFinished || mFinishedSequences.contains(event.ID);
    }
    bool GoesOnWithQuest();                    // its next event stands alone on the map. False when no quest is played

    bool StartActiveEvent();                   // leads to its mode. False: it can't now, and nothing has changed
    bool CompleteActiveEvent(EventExitResult exitResult);      // in the story. True when others follow from it
    void LeaveEvent();                         // its mode has ended: the city comes back. Without one nothing happens

    // ---- things that stay the same through a chain of events: which one stands for `persistentId`
    // False when no quest wants to know, or knows already
    bool RecordPersistentObject(const std::string& persistentId, const std::string& uniqueId);
    std::string PersistentObject(const std::string& persistentId) const;       // empty: not chosen yet

private:
    struct Instance {
        EventRecord event;
        EventLocation where{};
    };
    void Step(float seconds) override { mSecondsInEvent += seconds; }
    static List<Text>& Saved(MissionEventType type);
    EventRecord DrawEvent(MissionEventType type);
    static std::vector<EventRecord> FollowUps(const NAS::EventData& event, EventExitResult exitResult);
    bool SetUpEventEndState(const std::string& id, const EventRecord& event, EventExitResult exitResult);
    void RemoveEvents(const std::function<bool(const std::string& id, const NAS::EventData&)>& isGone);
    void ReportCompletion(const NAS::EventData& event) const;
    void ReportLesson(const NAS::EventData&, const char* what) const;          // of the first two that begin a new player's first story
    void LoadNasEnvironment(EventLocation where);

    std::shared_ptr<const SeriesIssue> mIssue;
    EventDeck mGeneralEvents, mThemedEvents;
    Map<std::string, Instance> mActiveEventPool;               // those on the map
    std::vector<std::string> mClosedEvents;
    std::set<std::string> mFavourites;
    std::string mActiveEventID;
    int mSpawnedEventCount = 0;
    std::set<std::string> mFinishedSequences;  // ids of quests that were played to their end
    Ref<Object> mActiveEnvironment;
    float mSecondsInEvent = 0;
    bool mIsInEvent = false, mIsTutorial = false;
    DESCRIBED(EventController);
};

}
