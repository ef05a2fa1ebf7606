// Places the markers of a story's events in the city. Each place has a group of slots of different kinds. An event takes a free slot of a
// suitable kind, and shows its marker there. Above most markers is a sign: a picture that shows the kind of event. When the hero reaches a
// marker, MissionController is told which event the marker belongs to.
//
//   auto where = EventMarkerManager::Get()->SpawnMarker("G_001#1", event);         // None: no suitable slot is free
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/nas/EventData.h"

namespace Tarnwick::MissionSystem {

using NAS::EventData;

class EventObjectiveMarker : public Component { // despite the name, not a marker, but a slot: a spot where one marker can stand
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

class EventMarkerGroup : public Component {                    // belongs on the parent of all slots for markers in a place
public:
    std::vector<Ref<EventObjectiveMarker>> ObjectiveMarkers() const { return object().findAllBelow<EventObjectiveMarker>(Find::All); }
    DESCRIBED(EventMarkerGroup);
};

struct IPlacedEvent {                          // a marker tells the event's id to one component with this interface
    virtual ~IPlacedEvent() = default;
    virtual void SetInstanceId(const std::string& eventId) = 0;
};

// Notices when the hero enters or leaves the marker's zone; belongs on the object with this zone.
class EventMarker : public Component, public ZoneHandler, public IPlacedEvent {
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
    Ref<Object> EventsParent_;                 // parent of the markers, except of the one that ShowOnly() shows

    void LoadEventMarkerGroup();               // loads the slots for markers in the current place at the current time of day
    void ClearEventMarkerGroup();
    bool HasRoomFor(const EventData& event) const;
    EventLocation SpawnMarker(const std::string& id, const EventData&);
    void LeadTo(const std::string& eventId);   // hints lead to this event before others
    void CleanUpMarker(const std::string& eventId, EventEndState);
    // The event's marker stays visible and keeps its slot, but the hero can't start the event there.
    void CloseMarker(const std::string& eventId);
    void RemoveMarker(const std::string& eventId);
    // Despite the name, only removes the marker; the caller has to spawn it again.
    void RespawnMarker(const std::string& eventId) { RemoveMarker(eventId); }
    void ClearMarkers();
    void Show();
    void Hide() { if (EventsParent_) EventsParent_->setActive(false); }
    // Hides the markers of all other events until Show() is called. The marker of this event stays visible until then, even if the event is
    // removed meanwhile and another event takes its slot.
    void ShowOnly(const std::string& eventId);
    static Ref<Object> SignOf(const EventData&); // returns the template of the event's sign; a hero or a story can have its own

private:
    struct Placed { Ref<Object> marker; Ref<EventObjectiveMarker> slot; };
    std::vector<Ref<EventObjectiveMarker>> FreeMarkers() const;
    EventLocation GetEventLocation(const EventData&) const;
    Ref<EventObjectiveMarker> GetObjectiveMarker(EventLocation) const;
    static void AddSign(Ref<Object> marker, const EventData&);
    Map<std::string, Placed> mMarkerObjects;                   // the markers and their slots, by the id of the event
    Ref<Object> mShownAlone;
    Ref<EventMarkerGroup> mCurrentEventMarkerGroup;
    DESCRIBED(EventMarkerManager);
};

}
