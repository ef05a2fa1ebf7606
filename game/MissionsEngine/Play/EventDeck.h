// Events to draw from. Those that came lately don't come again while there are others, whatever story they came in: first those that the
// player has never won, then the one that was won longest ago. A room that comes again has another goal (EventData::NextVisitID).
#pragma once
#include "game/nas/EventData.h"
#include <deque>
#include <functional>

namespace Tarnwick::MissionSystem {

using EventRecord = std::shared_ptr<const NAS::EventData>;
EventRecord FindEvent(const std::string& id);  // none when the game lacks it, or the room where it plays

void RememberAsWon(const NAS::EventData&);    // in the player's profile

class EventDeck {
public:
    // Those that are switched on; what the game no longer has, or what is of another type, is left out.
    void SetUp(const Map<std::string, bool>& eventIds, MissionEventType type);
    void Clear() { mEvents.clear(), mHistory.clear(), mPlayed.clear(); }

    void RememberAsPlayed(const EventRecord&);                 // won or lost
    EventRecord Draw(const std::function<bool(const NAS::EventData&)>& suits);         // or none
    EventRecord NextVisit(const EventRecord&) const;           // its room with the goal whose turn it is; or the same event

private:
    std::vector<EventRecord> mEvents;
    std::deque<EventRecord> mHistory, mPlayed; // what was drawn, and what is over: the oldest first
};

}
