#include "game/MissionsEngine/Play/EventDeck.h"
#include "engine/core/Log.h"
#include "engine/resources/Resources.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/ListExtensions.h"

namespace Tarnwick::MissionSystem {

EventRecord FindEvent(const std::string& id) {
    auto event = ResourceContainer::GetEvent(id);
    bool hasRoom = !event || event->EventVariation == EventVariation::Theater || event->SceneName.empty() || hasResource("Events/" + event->SceneName.str(), ".xml");
    if (!hasRoom) logError("The room " + event->SceneName.str() + " of the event " + id + " isn't there.");
    return hasRoom ? event : nullptr;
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
    std::vector<EventRecord> fresh;
    for (auto& event : mEvents) if (suits(*event) && !std::ranges::count(mHistory, event)) fresh.push_back(event);
    auto drawn = RandomItem(fresh);
    auto oldest = std::ranges::find_if(mHistory, [&](auto& event) { return suits(*event); });
    if (!drawn && oldest != mHistory.end()) {
        drawn = *oldest;
        mHistory.erase(oldest);
    }
    if (drawn) mHistory.push_back(drawn);
    return drawn;
}

}
