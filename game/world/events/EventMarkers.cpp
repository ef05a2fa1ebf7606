#include "game/world/events/EventMarkers.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/space/Cutout.h"
#include "game/MissionsEngine/HeroSettingsManager.h"
#include "game/MissionsEngine/IMissions.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/kernel/ListExtensions.h"
#include "game/kernel/Manager.h"
#include "game/world/pedestrians/PedestrianManager.h"
#include "game/world/player/HeroGoal.h"
#include "game/world/view/EventFaces.h"
#include "game/world/view/RadarManager.h"
#include <algorithm>

namespace Tarnwick::MissionSystem {

DESCRIBE(EventObjectiveMarker, MEMBER(EventLocation_))
DESCRIBE(EventMarkerGroup)
DESCRIBE(EventMarker)
DESCRIBE(EventMarkerManager, MEMBER(EventsParent_))

// ---- a marker

void EventMarker::ZoneEntered(Collider& other) {
    auto missions = manager<IMissions>();
    if (missions && other.object().tag == "Player") missions->SetActiveEvent(mEventID);
}

void EventMarker::ZoneLeft(Collider& other) {
    auto missions = manager<IMissions>();
    if (missions && other.object().tag == "Player") missions->LeaveEventPlace(mEventID);
}

// ---- places for markers

// Loads the slots of the current place: the spots where markers of events can stand. A place can have separate slots for a time of day,
// such as the night. If there are none for the current time of day, loads the place's usual slots.
void EventMarkerManager::LoadEventMarkerGroup() {
    ClearEventMarkerGroup();
    auto places = LocationHandler::Get();
    auto* place = places->GetCurrentLocation();
    if (!place) return logWarning("LocationHandler has no current place, so there are no slots for event markers.");
    auto path = place->GetMarkerGroupFilePath(places->CurrentTimeofDay());
    if (!hasResource(path, ".xml")) path = path.substr(0, path.rfind('_'));
    auto design = loadTemplate(path);
    if (design) mCurrentEventMarkerGroup = instantiate(design, Ref<Object>(&object()))->get<EventMarkerGroup>();
}

void EventMarkerManager::ClearEventMarkerGroup() {
    if (mCurrentEventMarkerGroup) mCurrentEventMarkerGroup->object().destroy();
    mCurrentEventMarkerGroup = nullptr;
}

std::vector<Ref<EventObjectiveMarker>> EventMarkerManager::FreeMarkers() const {
    auto free = mCurrentEventMarkerGroup ? mCurrentEventMarkerGroup->ObjectiveMarkers() : std::vector<Ref<EventObjectiveMarker>>();
    std::erase_if(free, [](auto& slot) { return slot->IsOccupied(); });
    return free;
}

bool EventMarkerManager::HasRoomFor(const EventData& event) const {
    return std::ranges::any_of(
        FreeMarkers(), [&](auto& slot) { return std::ranges::count(event.EventSpawnLocations, slot->Location()) > 0; });
}

EventLocation EventMarkerManager::GetEventLocation(const EventData& event) const {
    auto free = FreeMarkers();
    std::vector<EventLocation> candidates;
    for (auto kind : event.EventSpawnLocations)
        if (std::ranges::any_of(free, [=](auto& slot) { return slot->Location() == kind; })) candidates.push_back(kind);
    return candidates.empty() ? EventLocation::None : RandomItem(candidates);
}

Ref<EventObjectiveMarker> EventMarkerManager::GetObjectiveMarker(EventLocation kind) const {
    auto free = FreeMarkers();
    std::erase_if(free, [=](auto& slot) { return slot->Location() != kind; });
    return RandomItem(free);
}

// ---- markers

EventLocation EventMarkerManager::SpawnMarker(const std::string& id, const EventData& event) {
    auto kind = GetEventLocation(event);
    auto slot = kind == EventLocation::None ? nullptr : GetObjectiveMarker(kind);
    auto design = slot ? loadTemplate("EventMarkers/" + event.EventMarker.str()) : nullptr;
    if (!design) {
        logInfo("No available markers to spawn [" + event.ID.str() + "]");
        return EventLocation::None;
    }
    RemoveMarker(id);
    auto marker = instantiate(design, EventsParent_);
    marker->transform.setWorldPosition(slot->transform().worldPosition());
    marker->transform.setWorldRotation(slot->transform().worldRotation());
    slot->SpawnAtMarker();
    mMarkerObjects[id] = {marker, slot};

    using enum MissionEventType;
    auto goal = marker->get<HeroGoal>();
    // The story can't go on without these events.
    if (goal) goal->ComesFirst = event.MissionEventType == AlterEgo || event.MissionEventType == StoryBeat;
    if (auto ping = marker->get<RadarPing>()) {
        ping->SetEventClassAndType(event.EventType, event.MissionEventType);
        if (RadarManager::Get()) ping->RequestPing();
    }
    // A street event (IsNewEvent) needs no sign, because its characters are visible in the street.
    if (!event.IsNewEvent) AddSign(marker, event);
    if (auto placed = marker->findBelow<IPlacedEvent>(Find::All)) placed->SetInstanceId(id);
    return kind;
}

Ref<Object> EventMarkerManager::SignOf(const EventData& event) {
    auto story = event.MissionEventType == MissionEventType::StoryBeat ? manager<IMissions>() : nullptr;
    auto series = story ? story->ActiveSeries() : nullptr;
    auto kind = SignName(event.EventType, event.MissionEventType);
    bool isAlterEgo = event.MissionEventType == MissionEventType::AlterEgo;
    std::string paths[] = {HeroSettingsManager::Get()->GetActiveHeroID() + "/Marker" + (isAlterEgo ? "" : "_" + kind),
        series ? "MarkerStory_" + series->GetResourceId().str() : "", "Marker_" + kind};
    for (auto& path : paths)
        if (!path.empty() && hasResource("Prefabs/Markers/" + path, ".xml")) return loadTemplate("Prefabs/Markers/" + path);
    return nullptr;
}

void EventMarkerManager::AddSign(Ref<Object> marker, const EventData& event) {
    auto design = SignOf(event);
    if (!design) return;
    auto heroSettings = HeroSettingsManager::Get()->GetActiveHeroSettings();
    auto rim = instantiate(design, marker)->get<Cutout>();
    if (rim && heroSettings) rim->colour = heroSettings->UIColour;
}

void EventMarkerManager::LeadTo(const std::string& eventId) {
    auto* placed = mMarkerObjects.find(eventId);
    if (placed) for (auto& goal : placed->marker->findAllBelow<HeroGoal>(Find::All)) goal->ComesFirst = true;
}

void EventMarkerManager::CleanUpMarker(const std::string& eventId, EventEndState endState) {
    using enum EventEndState;
    if (endState == Close) CloseMarker(eventId);
    else if (endState == Remove || endState == Respawn || endState == RespawnAnotherEvent) RemoveMarker(eventId);
}

void EventMarkerManager::CloseMarker(const std::string& eventId) {
    auto* placed = mMarkerObjects.find(eventId);
    if (!placed || !placed->marker) return;
    if (auto radar = RadarManager::Get()) radar->RemoveRadarPing(placed->marker);
    if (auto trigger = placed->marker->findBelow<EventMarker>()) trigger->DisableEvent();
    if (auto goal = placed->marker->get<HeroGoal>()) goal->setEnabled(false);
}

void EventMarkerManager::RemoveMarker(const std::string& eventId) {
    auto* placed = mMarkerObjects.find(eventId);
    if (!placed) return;
    if (placed->slot) placed->slot->RemovedAtMarker();
    if (placed->marker && placed->marker != mShownAlone) placed->marker->destroy(); // destroying the marker also removes it from the radar
    mMarkerObjects.erase(eventId);
}

void EventMarkerManager::ClearMarkers() {
    std::vector<std::string> ids;
    for (auto& [id, placed] : mMarkerObjects) ids.push_back(id);
    for (auto& id : ids) RemoveMarker(id);
    if (mShownAlone) mShownAlone->destroy();
}

void EventMarkerManager::ShowOnly(const std::string& eventId) {
    if (mShownAlone) Show();
    auto* placed = mMarkerObjects.find(eventId);
    mShownAlone = placed ? placed->marker : nullptr;
    if (mShownAlone) mShownAlone->setParent(&object(), Object::Keep::World);
    Hide();
}

void EventMarkerManager::Show() {
    if (auto shownMarker = std::exchange(mShownAlone, nullptr)) {
        bool isPlaced = false;
        for (auto& [id, placed] : mMarkerObjects) isPlaced |= placed.marker == shownMarker;
        if (isPlaced) shownMarker->setParent(EventsParent_, Object::Keep::World);
        else shownMarker->destroy();
    }
    if (!EventsParent_) return;
    EventsParent_->setActive(true);
    if (auto pedestrians = PedestrianManager::Get()) pedestrians->RemoveDoublesOf(*EventsParent_);
}

}
