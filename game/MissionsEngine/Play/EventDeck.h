// A collection of events, from which the next one is chosen at random. Events that weren't chosen since the player entered the act are
// preferred. After a win, a room that has several goals offers the next one
// (EventData::NextVisitID).
#pragma once
#include "game/nas/EventData.h"
#include <deque>
#include <functional>

namespace Tarnwick::MissionSystem {

using EventRecord = std::shared_ptr<const NAS::EventData>;
EventRecord FindEvent(const std::string& id);  // returns null if the event or its room doesn't exist

void RememberAsWon(const NAS::EventData&);    // notes the win in the player's profile, which the caller then saves

class EventDeck {
public:
    // Fills the collection with the events that are set to true in `eventIds`, except missing events and events of another type.
    void SetUp(const Map<std::string, bool>& eventIds, MissionEventType type);
    void Clear() { mEvents.clear(), mHistory.clear(), mPlayed.clear(); }

    void RememberAsPlayed(const EventRecord&);                 // call it after each event, whether it was won or lost
    EventRecord Draw(const std::function<bool(const NAS::EventData&)>& isSuitable);    // returns null if no event is suitable
    // Returns the event with the room's next goal; if the room has only one goal, returns the same event.
    EventRecord NextVisit(const EventRecord&) const;

private:
    std::vector<EventRecord> mEvents;
    std::deque<EventRecord> mHistory, mPlayed; // mHistory: events that Draw() has chosen; mPlayed: finished events; oldest first
};

}
