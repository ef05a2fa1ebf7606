#include "game/MissionsEngine/Play/EventDeck.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/ListExtensions.h"
#include <optional>

namespace Tarnwick::MissionSystem {

EventRecord FindEvent(const std::string& id) {
    auto event = ResourceContainer::GetEvent(id);
    bool hasRoom = !event || event->EventVariation == EventVariation::Theater || event->SceneName.empty()
        || hasResource("Events/" + event->SceneName.str(), ".xml");
    if (!hasRoom) logError("The room " + event->SceneName.str() + " of the event " + id + " isn't there.");
    return hasRoom ? event : nullptr;
}

namespace {

const List<Text>& wonEvents() {
    static const List<Text> none = EMPTY;
    auto saves = UserSaveDataManager::Get();
    return saves ? saves->ActiveProfile().EventsPlayedPerIssue : none;
}

std::ptrdiff_t timeOf(const auto& event, const auto& all) {    // the larger, the later; -1: never
    auto found = std::ranges::find(all, event);
    return found == all.end() ? -1 : found - all.begin();
}

// A room with all its goals, in their order.
class Visits {
public:
    explicit Visits(const EventRecord& first) {
        for (auto each = first; each && !std::ranges::count(mAll, each);
             each = each->NextVisitID.empty() ? nullptr : FindEvent(each->NextVisitID.str()))
            mAll.push_back(each);
        for (std::size_t i = 0; i < mAll.size(); ++i)
            if (auto when = timeOf(mAll[i]->ID, wonEvents()); when > mLast) mLast = when, mNext = (i + 1) % mAll.size();
    }
    bool Has(const EventRecord& event) const { return std::ranges::any_of(mAll, [&](auto& each) { return each->ID == event->ID; }); }
    const EventRecord& Next() const { return mAll[mNext]; }    // after the one that was won last
    std::ptrdiff_t Last() const { return mLast; }              // when that was

private:
    std::vector<EventRecord> mAll;
    std::ptrdiff_t mLast = -1;
    std::size_t mNext = 0;
};

// Whose turn it is: the smallest. First what wasn't played in this act: who has lost an event wants another one. Then the goals that were
// never reached, then rooms that didn't come in this act, then where nobody was for long.
struct Turn {
    std::ptrdiff_t played, goal, drawn, room;
    auto operator<=>(const Turn&) const = default;
};

}

void RememberAsWon(const NAS::EventData& event) {
    auto saves = UserSaveDataManager::Get();
    if (!saves) return;
    auto& won = saves->ActiveProfile().EventsPlayedPerIssue;
    std::erase(won, event.ID);
    won.push_back(event.ID);
}

void EventDeck::SetUp(const Map<std::string, bool>& eventIds, MissionEventType type) {
    Clear();
    for (auto& [id, isOn] : eventIds) {
        auto event = isOn ? FindEvent(id) : nullptr;
        if (isOn && !event) logWarning("The story's event " + id + " isn't there.");
        if (event && event->MissionEventType == type) mEvents.push_back(event);
    }
}

EventRecord EventDeck::NextVisit(const EventRecord& event) const {
    for (auto& first : mEvents) if (Visits visits(first); visits.Has(event)) return visits.Next();
    return event;
}

void EventDeck::RememberAsPlayed(const EventRecord& event) {
    std::erase(mPlayed, event);
    mPlayed.push_back(event);
}

EventRecord EventDeck::Draw(const std::function<bool(const NAS::EventData&)>& suits) {
    std::vector<EventRecord> due;
    std::optional<Turn> first;
    for (auto& event : mEvents) {
        if (!suits(*event)) continue;
        Visits visits(event);
        auto& next = visits.Next();
        Turn turn{timeOf(next, mPlayed), timeOf(next->ID, wonEvents()), timeOf(event, mHistory), visits.Last()};
        if (first && turn > *first) continue;
        if (!first || turn < *first) due.clear();
        first = turn;
        due.push_back(event);
    }
    auto drawn = RandomItem(due);
    if (!drawn) return nullptr;
    std::erase(mHistory, drawn);
    mHistory.push_back(drawn);
    return Visits(drawn).Next();
}

}
