#include "game/MissionsEngine/Play/EventDeck.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/ListExtensions.h"
#include <algorithm>

namespace Tarnwick::MissionSystem {

EventRecord FindEvent(const std::string& id) {
    auto event = ResourceContainer::GetEvent(id);
    bool hasRoom = !event || event->EventVariation == EventVariation::Theater || event->SceneName.empty()
        || hasResource("Events/" + event->SceneName.str(), ".xml");
    if (!hasRoom) logError("The event " + id + " can't be used, because its room Events/" + event->SceneName.str() + " doesn't exist.");
    return hasRoom ? event : nullptr;
}

// Players can meet a room several times, each time with another goal (EventData::NextVisitID). Returns the event with the first goal after
// the latest one that was reached, in this story or in another one; goals that were never reached come first. If none was reached yet,
// returns `first`.
static EventRecord nextVisit(const EventRecord& first) {
    std::vector<EventRecord> visits;
    for (auto event = first; event && !std::ranges::count(visits, event);) {   // the last event may lead back to the first one
        visits.push_back(event);
        event = event->NextVisitID.empty() ? nullptr : FindEvent(event->NextVisitID.str());
    }
    auto& won = UserSaveDataManager::Get()->ActiveProfile().EventsPlayedPerIssue;
    auto last = std::ranges::find_first_of(won.rbegin(), won.rend(), visits.begin(), visits.end(), {}, {}, &NAS::EventData::ID);
    if (last == won.rend()) return first;
    std::ranges::rotate(visits, std::ranges::find(visits, *last, &NAS::EventData::ID) + 1);
    auto isNew = std::ranges::find_if(visits, [](auto& event) { return !WasWon(*event); });
    return isNew == visits.end() ? visits.front() : *isNew;
}

void RememberAsWon(const NAS::EventData& event) {
    auto& won = UserSaveDataManager::Get()->ActiveProfile().EventsPlayedPerIssue;
    std::erase(won, event.ID);
    won.push_back(event.ID);
}

bool WasWon(const NAS::EventData& event) {
    return std::ranges::count(UserSaveDataManager::Get()->ActiveProfile().EventsPlayedPerIssue, event.ID) > 0;
}

void EventDeck::SetUp(const Map<std::string, bool>& eventIds, MissionEventType type) {
    Clear();
    for (auto& [id, isOn] : eventIds) {
        auto event = isOn ? FindEvent(id) : nullptr;
        if (isOn && !event) logWarning("The story contains the event " + id + ", which doesn't exist.");
        if (event && event->MissionEventType == type) mEvents.push_back(event);
    }
}

bool EventDeck::Contains(const NAS::EventData& event) const { return std::ranges::count(mEvents, event.Room(), &NAS::EventData::Room) > 0; }

void EventDeck::Remember(const NAS::EventData& event) {
    auto known = std::ranges::find(mEvents, event.Room(), &NAS::EventData::Room);
    if (known == mEvents.end()) return;
    std::erase(mHistory, *known);
    mHistory.push_back(*known);
}

EventRecord EventDeck::Draw(const Condition& isSuitable) {
    std::vector<EventRecord> candidates;
    for (auto& event : mEvents) if (isSuitable(*event) && !std::ranges::count(mHistory, event)) candidates.push_back(event);
    auto oldest = std::ranges::find_if(mHistory, [&](auto& event) { return isSuitable(*event); });
    if (candidates.empty() && oldest != mHistory.end()) candidates.push_back(*oldest);
    auto drawn = RandomItem(candidates);
    if (!drawn) return nullptr;
    Remember(*drawn);
    return nextVisit(drawn);
}

EventRecord EventDeck::DrawNew(const Condition& isSuitable) {
    std::vector<EventRecord> events;
    for (auto& event : mEvents) if (isSuitable(*event) && !WasWon(*nextVisit(event))) events.push_back(event);
    auto drawn = RandomItem(events);
    if (!drawn) return nullptr;
    Remember(*drawn);
    return nextVisit(drawn);
}

}
