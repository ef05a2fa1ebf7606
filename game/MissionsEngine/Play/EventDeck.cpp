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
    if (!hasRoom) logError("The event " + id + " can't be used, because its room Events/" + event->SceneName.str() + " doesn't exist.");
    return hasRoom ? event : nullptr;
}

namespace {

const List<Text>& wonEvents() {
    static const List<Text> none = EMPTY;
    auto saves = UserSaveDataManager::Get();
    return saves ? saves->ActiveProfile().EventsPlayedPerIssue : none;
}

std::ptrdiff_t indexIn(const auto& event, const auto& all) {   // position of the event in the list; -1: not in the list
    auto found = std::ranges::find(all, event);
    return found == all.end() ? -1 : found - all.begin();
}

// All events that can be played in one room, in the order in which players meet them. Each has a different goal.
class Visits {
public:
    explicit Visits(const EventRecord& first) {
        auto event = first;
        while (event && !std::ranges::count(mAll, event)) {    // the last event may lead back to the first one
            mAll.push_back(event);
            event = event->NextVisitID.empty() ? nullptr : FindEvent(event->NextVisitID.str());
        }
        std::ptrdiff_t lastWin = -1;
        for (std::size_t i = 0; i < mAll.size(); ++i) {
            auto win = indexIn(mAll[i]->ID, wonEvents());
            if (win <= lastWin) continue;
            lastWin = win;
            mNextIndex = (i + 1) % mAll.size();
        }
    }
    bool Has(const EventRecord& event) const { return std::ranges::any_of(mAll, [&](auto& each) { return each->ID == event->ID; }); }
    const EventRecord& Next() const { return mAll[mNextIndex]; }               // the event after the one that was won last
    // Returns the position of the last of these events in a list; -1: the list contains none of them.
    std::ptrdiff_t LastIn(const auto& events) const {
        std::ptrdiff_t last = -1;
        for (auto& each : mAll) last = std::max(last, indexIn(each, events));
        return last;
    }

private:
    std::vector<EventRecord> mAll;
    std::size_t mNextIndex = 0;
};

// One of the events with the smallest DrawPriority is chosen. Rooms that were neither played nor chosen since the player entered the act
// come first, then those for which this was longest ago.
struct DrawPriority {
    std::ptrdiff_t played, drawn;
    auto operator<=>(const DrawPriority&) const = default;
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
        if (isOn && !event) logWarning("The story contains the event " + id + ", which doesn't exist.");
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

EventRecord EventDeck::Draw(const std::function<bool(const NAS::EventData&)>& isSuitable) {
    std::vector<EventRecord> candidates;
    std::optional<DrawPriority> best;
    for (auto& event : mEvents) {
        if (!isSuitable(*event)) continue;
        Visits visits(event);
        DrawPriority priority{visits.LastIn(mPlayed), indexIn(event, mHistory)};
        if (best && priority > *best) continue;
        if (!best || priority < *best) candidates.clear();
        best = priority;
        candidates.push_back(event);
    }
    auto drawn = RandomItem(candidates);
    if (!drawn) return nullptr;
    std::erase(mHistory, drawn);
    mHistory.push_back(drawn);
    return Visits(drawn).Next();
}

}
