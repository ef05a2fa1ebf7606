// Where the events of a story stand in the city. Each place has a group of slots, by kind; an event takes a free one of a kind that
// suits it, and shows its marker there. When the hero comes to a marker, the missions hear which event it is.
//
//   auto where = EventMarkerManager::Get()->SpawnMarker("G_001#1", event);         // None: there was no room
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"

namespace Tarnwick::MissionSystem {

using NAS::EventData;

struct IActiveEvent {                          // what markers tell the missions, and ask them
    virtual ~IActiveEvent() = default;
    virtual void SetActiveEvent(const std::string& eventId) = 0;
    virtual void LeaveEventPlace(const std::string& eventId) = 0;              // the hero may still stand at another one
    virtual const EventData* ActiveEventData() const = 0;      // none while the hero stands at no marker
    virtual std::string TimeRemaining() const { return ""; }   // of one that goes with its season: "Ends in: 03:07 (days/hours)"
    virtual bool WasActiveEventPlayed() const { return false; }                // and stays for whoever likes it
};

class EventObjectiveMarker : public Component {                // a slot
public:
    ::EventLocation EventLocation_{};
    bool IsOccupied() const { return mIsOccupied; }
    ::EventLocation Location() const { return EventLocation_; }
    void SpawnAtMarker() { mIsOccupied = true; }
    void RemovedAtMarker() { mIsOccupied = false; }

private:
    bool mIsOccupied = false;
    DESCRIBED(EventObjectiveMarker);
};

class EventMarkerGroup : public Component {                    // above its slots
public:
    std::vector<Ref<EventObjectiveMarker>> ObjectiveMarkers() const { return object().findAllBelow<EventObjectiveMarker>(Find::All); }
    DESCRIBED(EventMarkerGroup);
};

struct IPlacedEvent {                          // what stands at a slot hears which event it is
    virtual ~IPlacedEvent() = default;
    virtual void SetInstanceId(const std::string& eventId) = 0;
};

class EventMarker : public Component, public ZoneHandler, public IPlacedEvent {            // beside the zone of a marker
public:
    void SetInstanceId(const std::string& eventId) override { mEventID = eventId; }
    const std::string& GetEventID() const { return mEventID; }
    void DisableEvent() { object().setActive(false); }

private:
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override;
    std::string mEventID;
    DESCRIBED(EventMarker);
};

class EventMarkerManager : public VelmoSingleton<EventMarkerManager> {
public:
    Ref<Object> EventsParent_;                 // of all markers

    void LoadEventMarkerGroup();               // the current place's, at its time of day
    void ClearEventMarkerGroup();
    bool HasRoomFor(const EventData& event) const;
    EventLocation SpawnMarker(const std::string& id, const EventData&);
    void CleanUpMarker(const std::string& eventId, EventEndState);
    void CloseMarker(const std::string& eventId);              // stays to be seen, and keeps its slot
    void CallNobody(const std::string& eventId);               // it can still be played, but its sign is small, and no hand leads there
    void RemoveMarker(const std::string& eventId);
    void RespawnMarker(const std::string& eventId) { RemoveMarker(eventId); }              // who respawns it sets it up anew
    void ClearMarkers();
    void Show();
    void Hide() { if (EventsParent_) EventsParent_->setActive(false); }
    void ShowOnly(const std::string& eventId); // until Show: its place may be another one's meanwhile
    static Ref<Object> SignOf(const EventData&);               // the template: the hero's own, the story's own, or everybody's

private:
    struct Placed { Ref<Object> marker; Ref<EventObjectiveMarker> slot; };
    std::vector<Ref<EventObjectiveMarker>> FreeMarkers() const;
    EventLocation GetEventLocation(const EventData&) const;
    Ref<EventObjectiveMarker> GetObjectiveMarker(EventLocation) const;
    static void AddSign(Ref<Object> marker, const EventData&);
    Map<std::string, Placed> mMarkerObjects = EMPTY;           // by the event's id
    Ref<Object> mShownAlone;
    Ref<EventMarkerGroup> mCurrentEventMarkerGroup;
    DESCRIBED(EventMarkerManager);
};

}
