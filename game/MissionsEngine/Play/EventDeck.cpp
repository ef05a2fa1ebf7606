#include "game/MissionsEngine/Play/EventDeck.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/ListExtensions.h"

namespace Tarnwick::MissionSystem {

EventRecord FindEvent(const std::string& id) {
    auto event = ResourceContainer::GetEvent(id);
    bool hasRoom = !event || event->EventVariation == EventVariation::Theater || event->SceneName.empty() || hasResource("Events/" + event->SceneName.str(), ".xml");
    if (!hasRoom) logError("The room " + event->SceneName.str() + " of the event " + id + " isn't there.");
    return hasRoom ? event : nullptr;
}

namespace {

const List<Text>& wonEvents() {
    static const List<Text> none = EMPTY;
    auto saves = UserSaveDataManager::Get();
    return saves ? saves->ActiveProfile().EventsPlayedPerIssue : none;
}

// All goals that a room has, in their order, and which of them was reached last.
struct Visits {
    std::vector<EventRecord> all;
    std::ptrdiff_t when = -1;                  // the larger, the later; -1: never
    std::size_t latest = 0;

    explicit Visits(const EventRecord& first) {
        for (auto each = first; each && !std::ranges::count(all, each); each = each->NextVisitID.empty() ? nullptr : FindEvent(each->NextVisitID.str())) all.push_back(each);
        auto& won = wonEvents();
        for (std::size_t i = 0; i < all.size(); ++i) {
            auto found = std::ranges::find(won, all[i]->ID);
            if (found != won.end() && found - won.begin() > when) when = found - won.begin(), latest = i;
        }
    }
    EventRecord Next() const { return when < 0 ? all.front() : all[(latest + 1) % all.size()]; }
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

EventRecord EventDeck::Draw(const std::function<bool(const NAS::EventData&)>& suits) {
    std::vector<EventRecord> fresh;            // of those that wait longest, if all were there before
    std::ptrdiff_t longest = 0;
    for (auto& event : mEvents) {
        if (!suits(*event) || std::ranges::count(mHistory, event)) continue;
        auto when = Visits(event).when;
        if (when < longest) fresh.clear();
        if (fresh.empty() || when == longest) fresh.push_back(event), longest = when;
    }
    auto drawn = RandomItem(fresh);
    auto oldest = std::ranges::find_if(mHistory, [&](auto& event) { return suits(*event); });
    if (!drawn && oldest != mHistory.end()) {
        drawn = *oldest;
        mHistory.erase(oldest);
    }
    if (!drawn) return nullptr;
    mHistory.push_back(drawn);
    return Visits(drawn).Next();
}

}
