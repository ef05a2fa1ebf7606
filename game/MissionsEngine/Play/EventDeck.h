// A collection of events, from which the next one is chosen at random. Each event is chosen once before any of them comes again. After a
// win, a room that has several goals offers the next one, if possible one that was never reached (EventData::NextVisitID).
#pragma once
#include "game/nas/EventData.h"
#include <functional>

namespace Tarnwick::MissionSystem {

using EventRecord = std::shared_ptr<const NAS::EventData>;
EventRecord FindEvent(const std::string& id);  // returns null if the event or its room doesn't exist

void RememberAsWon(const NAS::EventData&);    // notes the win in the player's profile, which the caller then saves
bool WasWon(const NAS::EventData&);

class EventDeck {
public:
    // Fills the collection with the events that are set to true in `eventIds`, except missing events and events of another type.
    void SetUp(const Map<std::string, bool>& eventIds, MissionEventType type);
    void Clear() { mEvents.clear(), mHistory.clear(); }

    // Notes that this event, or another one in the same room, is on the map or was just played. Draw() then prefers other events.
    void Remember(const NAS::EventData&);
    using Condition = std::function<bool(const NAS::EventData&)>;
    EventRecord Draw(const Condition& isSuitable);             // returns null if no event is suitable
    EventRecord DrawNew(const Condition& isSuitable);          // draws an event that the player has never won; null if there is none
    bool Contains(const NAS::EventData&) const;                // true if the event, or another one in the same room, can be drawn

private:
    std::vector<EventRecord> mEvents;
    std::vector<EventRecord> mHistory;         // events that were chosen or played, oldest first
};

}
