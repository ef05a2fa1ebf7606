#include "game/MissionsEngine/Play/EventController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Template.h"
#include "engine/resources/Resources.h"
#include "engine/sound/Clip.h"
#include "game/MissionsEngine/LocationHandler.h"
#include "game/MissionsEngine/MissionSignals.h"
#include "game/MissionsEngine/Play/MissionProgressTracker.h"
#include "game/MissionsEngine/UserSaveDataManager.h"
#include "game/VelmoTheater/ComicBooks/ComicRecorderManager.h"
#include "game/audio/QuenorSpecificAudio.h"
#include "game/kernel/GameContextManager.h"
#include "game/kernel/IAchievements.h"
#include "game/kernel/IAnalytics.h"
#include "game/kernel/ListExtensions.h"
#include "game/world/ExploreContext.h"
#include "game/world/events/EventMarkers.h"

namespace Tarnwick::MissionSystem {

using enum MissionEventType;

DESCRIBE(EventController)

namespace {

constexpr auto NAS_ENVIRONMENT_FILE_PATH = "NAS/Environments/NAS_Environment_", AmbienceFolder = "NASAmbiences/SFX_Ambience_";

bool isUnique(MissionEventType type) { return type == AlterEgo || type == StoryBeat; }

void RemoveOne(List<Text>& ids, const Text& id) {
    auto found = std::ranges::find(ids, id);
    if (found != ids.end()) ids.erase(found);
}

// What happens to an event that is over. Closed: the marker stays visible, but can't be used. Respawned: the event appears again, if
// possible at another place. Replaced: another event appears.
enum class Fate { Closed, Removed, Respawned, Replaced };
Fate fateOf(const NAS::EventData& event, EventExitResult result) {
    bool isWon = result == EventExitResult::Success;
    // In tutorials, the next event follows even if the player has lost this one.
    if (event.MissionEventType == Onboarding) return Fate::Removed;
    switch (event.EventEndState) {
        // Repeat and Close keep the event's marker on the map. AlterEgo and StoryBeat events are removed instead.
        case EventEndState::Repeat:
        case EventEndState::Close: return isUnique(event.MissionEventType) ? Fate::Removed : Fate::Closed;
        case EventEndState::Remove: return Fate::Removed;
        case EventEndState::Respawn: return Fate::Respawned;
        case EventEndState::RespawnOnFail: return isWon ? Fate::Removed : Fate::Respawned;
        case EventEndState::RespawnOnSuccess: return isWon ? Fate::Respawned : Fate::Removed;
        case EventEndState::RespawnAnotherEvent: return Fate::Replaced;
    }
    return Fate::Removed;
}

std::vector<EventRecord> recordsOf(const List<Text>& eventIds) {
    std::vector<EventRecord> events;
    for (auto& id : eventIds) if (auto event = FindEvent(id.str())) events.push_back(event);
    return events;
}

}

// ---- events on the map

void EventController::Initialise(std::shared_ptr<const SeriesIssue> issue) {
    InitialiseOnboarding();
    mIsTutorial = false;
    mIssue = std::move(issue);
}

void EventController::InitialiseOnboarding() {
    ClearAllEvents();
    mGeneralEvents.Clear();
    mThemedEvents.Clear();
    mIsTutorial = true;
    auto markers = EventMarkerManager::Get();
    markers->LoadEventMarkerGroup();
    markers->Show();
}

List<Text>& EventController::SavedEvents(MissionEventType type) {
    auto& act = MissionProgressTracker::Act();
    return isUnique(type) ? act.ActiveUniqueEvents : act.ActiveGeneralEvents;
}

// Events of the tutorials aren't saved, because the tutorials themselves put them on the map again.
bool EventController::SpawnEvent(const EventRecord& event, bool isNewEvent) {
    if (!event) return false;
    auto id = event->ID + "_" + std::to_string(mSpawnedEventCount++);
    auto where = EventMarkerManager::Get()->SpawnMarker(id, *event);
    if (where == EventLocation::None) {
        logWarning("We can't spawn event [" + event->ID
            + "] because there are no available spawn locations in this map, or the event has no locations set in data.");
        return false;
    }
    mActiveEventPool[id] = {event, where};
    DeckOf(event->MissionEventType).Remember(*event);
    if (isNewEvent && !mIsTutorial && event->MissionEventType != Onboarding) SavedEvents(event->MissionEventType).push_back(event->ID);
    return true;
}

bool EventController::SpawnEventByID(const std::string& eventId, bool isNewEvent) { return SpawnEvent(FindEvent(eventId), isNewEvent); }

// Chooses an event, if possible one that isn't on the map. General events are only chosen if there is a free place for them. If
// `isNewToPlayer` is true, chooses an event that the player has never won, or returns null if there is none.
EventRecord EventController::DrawEvent(MissionEventType type, bool isNewToPlayer) {
    auto& deck = DeckOf(type);
    auto hasRoom = [=](const NAS::EventData& event) { return type == Themed || EventMarkerManager::Get()->HasRoomFor(event); };
    auto onMap = EventsOnMap();
    auto isMissing = [&](const NAS::EventData& event) {
        return hasRoom(event) && std::ranges::none_of(onMap, [&](auto& each) { return each->Room() == event.Room(); });
    };
    if (isNewToPlayer) return deck.DrawNew(isMissing);
    auto event = deck.Draw(isMissing);
    return event ? event : deck.Draw(hasRoom);
}

bool EventController::SpawnEvent(MissionEventType type) {
    auto event = type == General || type == Themed ? DrawEvent(type) : nullptr;
    if (!event) logWarning("Can't find event to spawn");
    return SpawnEvent(event, true);
}

void EventController::SpawnEvents(int numberToSpawn, MissionEventType type) { while (numberToSpawn-- > 0) SpawnEvent(type); }

bool EventController::OfferNewEvent() {
    bool isMissing = std::ranges::all_of(EventsOnMap(), [](auto& event) { return WasWon(*event); });
    bool isAdded = isMissing && SpawnEvent(DrawEvent(General, true), true);
    for (auto& [id, each] : mActiveEventPool) if (!WasWon(*each.event)) {
            EventMarkerManager::Get()->LeadTo(id);
            break;
        }
    return isAdded;
}

void EventController::SpawnLiveEvents(const std::vector<std::shared_ptr<const ScheduleData>>& allScheduledEvents) {
    for (auto& designed : allScheduledEvents) {
        auto& schedule = EventScheduleSaveData::Get()->Find(*designed);
        if (schedule.GetScheduleStatus() == ScheduleStatus::Live) for (auto& id : schedule.EventIDs) SpawnEventByID(id, false);
    }
}

// Events that don't exist, or for which there is no free place, are removed from the save data.
bool EventController::SpawnSavedEvents(MissionEventType type) {
    auto onMap = EventsOnMap();
    auto saved = std::exchange(SavedEvents(type), {});
    for (auto& id : saved) {
        auto marker = std::ranges::find(onMap, id, [](auto& each) { return each->ID; });
        bool isOnMap = marker != onMap.end();
        if (isOnMap) onMap.erase(marker);
        if (isOnMap || SpawnEventByID(id, false)) SavedEvents(type).push_back(id);
    }
    return std::ranges::any_of(EventsOnMap(), [&](auto& each) { return std::ranges::count(SavedEvents(type), each->ID) > 0; });
}

void EventController::RemoveEvents(const std::function<bool(const std::string&, const NAS::EventData&)>& shouldRemove) {
    std::vector<std::string> removedIds;
    for (auto& [id, each] : mActiveEventPool) if (shouldRemove(id, *each.event)) removedIds.push_back(id);
    for (auto& id : removedIds) {
        EventMarkerManager::Get()->RemoveMarker(id);
        mActiveEventPool.erase(id);
    }
}

void EventController::RemoveClosedEvents() {
    for (auto& id : std::exchange(mClosedEvents, {})) EventMarkerManager::Get()->RemoveMarker(id);
}

void EventController::RemoveGeneralEvents() { RemoveEvents([](auto&, auto& event) { return !isUnique(event.MissionEventType); }); }

void EventController::ClearUnfinishedAlterEgoEvent() {
    RemoveEvents([](auto&, auto& event) {
        if (event.MissionEventType == AlterEgo) RemoveOne(SavedEvents(AlterEgo), event.ID);
        return event.MissionEventType == AlterEgo;
    });
}

void EventController::ClearAllEvents() {
    mActiveEventPool.clear();
    mClosedEvents.clear();
    mActiveEventID.clear();
    mIsInEvent = false;
    EventMarkerManager::Get()->ClearMarkers();
}

void EventController::ClearEventMarkers() { EventMarkerManager::Get()->ClearEventMarkerGroup(); }

EventRecord EventController::GetEventData(const std::string& id) const {
    auto* found = mActiveEventPool.find(id);
    return found ? found->event : nullptr;
}

std::string EventController::InstanceOf(std::string_view eventId) const {
    for (auto& [id, each] : mActiveEventPool) if (each.event->ID == eventId) return id;
    return "";
}

std::vector<EventRecord> EventController::EventsOnMap() const {
    std::vector<EventRecord> events;
    for (auto& [id, each] : mActiveEventPool) events.push_back(each.event);
    return events;
}

bool EventController::HasEvent(MissionEventType type) const {
    return std::ranges::any_of(EventsOnMap(), [=](auto& each) { return each->MissionEventType == type; });
}

// ---- starting an event

bool EventController::StartActiveEvent() {
    auto* active = mActiveEventPool.find(mActiveEventID);
    if (!active) return false;
    auto event = active->event;
    auto where = active->where;
    bool isTheater = event->EventVariation == EventVariation::Theater;
    auto modes = GameContextManager::Get();
    modes->ChangeContext(isTheater ? GameContextId::TheaterEvent : GameContextId::NASVersion01);
    if (!modes->IsMiddleOfContextChange()) return false;       // the mode wasn't changed, because the game has no mode with this name

    if (mIsTutorial && event->ID == "O_001_A") ReportEvent("Onboarding_O_001_Loading_Started");
    ReportTutorialEvent(*event, "_Start");
    mIsInEvent = true;
    mSecondsInEvent = 0;
    if (event->IsQuestChain && !mIsTutorial)
        for (auto& thing : event->PersistentObjects) MissionProgressTracker::Act().QuestObjects[thing.str()];
    if (!isTheater) LoadNasEnvironment(where);
    auto ambience = AmbienceFolder + std::string(nameOf(where));
    if (auto sound = Clip::load(ambience); sound && GameAudio()) GameAudio()->PlayNASAmbientSFX(sound);
    MissionSignals::OnBeginEvent();
    EventMarkerManager::Get()->Hide();
    return true;
}

// Adds the surroundings of the event's place to the room. Many places have no such surroundings.
void EventController::LoadNasEnvironment(EventLocation where) {
    auto places = LocationHandler::Get();
    places->SetCurrentSubLocation(nameOf(where));
    auto path = NAS_ENVIRONMENT_FILE_PATH + places->CurrentRegionID() + "_" + places->CurrentLocationID() + "_" + std::string(nameOf(where))
        + "_" + std::string(nameOf(places->CurrentTimeofDay()));
    if (hasResource(path, ".xml")) mActiveEnvironment = instantiate(loadTemplate(path), Ref<Object>(&object()));
    else logInfo("We are unable to find a NAS environment for [" + path + "]");
}

// ---- ending an event

// Returns the events that follow `event`. An event of a quest is followed by a random one of the events that are listed for its result. A
// StoryBeat is followed by all events that are listed for its result or, if there are none, by ConnectedEventIDs. Any other event is
// followed by ConnectedEventIDs.
std::vector<EventRecord> EventController::FollowUps(const NAS::EventData& event, EventExitResult exitResult) {
    auto byResult = recordsOf(exitResult == EventExitResult::Success ? event.ConnectedEventsBySuccess : event.ConnectedEventsByFail);
    bool isStory = event.MissionEventType == StoryBeat;
    if (event.IsQuestChain && !isStory) return byResult.empty() ? byResult : std::vector{RandomItem(byResult)};
    return isStory && !byResult.empty() ? byResult : recordsOf(event.ConnectedEventIDs);
}

bool EventController::CompleteActiveEvent(EventExitResult exitResult) {
    auto id = mActiveEventID;
    auto event = ActiveEvent();
    bool isKeptWhenLost = event->MissionEventType == StoryBeat && event->EventEndState != EventEndState::RespawnOnFail;
    ComicRecorderManager::Get()->SaveTempStory(exitResult, isKeptWhenLost);
    if (exitResult == EventExitResult::QuitEarly) {
        ReportEvent("Event_left");
        return true;
    }
    ++EventsPlayed;
    ReportCompletion(*event, exitResult == EventExitResult::Success);
    ReportTutorialEvent(*event, "_Complete");
    if (exitResult == EventExitResult::Success && !mIsTutorial && (event->MissionEventType == General || event->MissionEventType == Themed))
        RememberAsWon(*event);
    DeckOf(event->MissionEventType).Remember(*event);
    bool isFollowed = SetUpEventEndState(id, event, exitResult);
    bool isQuest = event->IsQuestChain && event->MissionEventType != StoryBeat;
    if (isQuest && !isFollowed && exitResult == EventExitResult::Success) mFinishedSequences.insert(event->ID);
    return isFollowed;
}

// If possible, new events get a place before the old one is removed, so that they don't appear where the hero stands.
bool EventController::SetUpEventEndState(const std::string& id, const EventRecord& event, EventExitResult exitResult) {
    auto markers = EventMarkerManager::Get();
    auto type = event->MissionEventType;
    auto fate = fateOf(*event, exitResult);
    // On a walk, an event that is over makes room for another one. This also applies to events from stories, which end differently there.
    bool isWalk = !mIsTutorial && mIssue->StoryPoints == 0;
    if (isWalk && DeckOf(type).Contains(*event)) fate = Fate::Replaced;
    mActiveEventPool.erase(id);
    if (!mIsTutorial) RemoveOne(SavedEvents(type), event->ID);
    auto next = FollowUps(*event, exitResult);
    auto isFollowed = !next.empty();
    // During a quest, the only general event on the map is the quest's next one, whose id is in QuestEvent. After an event with
    // RespawnAnotherEvent (Fate::Replaced), QuestEvent is empty, so that other events can appear, too.
    if (event->IsQuestChain && type != StoryBeat && !mIsTutorial) {
        RemoveEvents([&](auto& other, auto&) { return other != id; });
        MissionProgressTracker::Act().QuestEvent = isFollowed && fate != Fate::Replaced ? next.front()->ID : Text("");
    } else if (!mIsTutorial && MissionProgressTracker::Act().QuestEvent == event->ID) {
        // The event that ended the quest needn't be marked as IsQuestChain, so the end of the quest is noted here, too.
        MissionProgressTracker::Act().QuestEvent = "";
    }
    if (fate == Fate::Respawned) next.push_back(event);
    if (fate == Fate::Replaced && !isFollowed && (type == General || type == Themed)) next.push_back(DrawEvent(type));

    auto placeNow = [&](const EventRecord& each) { return each && markers->HasRoomFor(*each) && SpawnEvent(each, true); };
    std::erase_if(next, placeNow);
    if (fate == Fate::Closed) {
        markers->CloseMarker(id);
        mClosedEvents.push_back(id);
    } else {
        markers->RemoveMarker(id);
    }
    // Now that the old event is gone, its place may be free. So events that have found no free place are tried again. A null entry in
    // `next` means that no event could be chosen while the place was taken, so one is chosen now.
    for (auto& each : next) SpawnEvent(each ? each : DrawEvent(type), true);
    return isFollowed;
}

void EventController::ReportTutorialEvent(const NAS::EventData& event, const char* suffix) const {
    if (event.MissionEventType != Onboarding || mIsTutorial) return;
    auto& events = mIssue->OnBoardingEvents;
    auto number = std::ranges::find(events, event.ID) - events.begin() + 1;
    if (number <= 2) ReportEvent("Tutorial_Event_0" + std::to_string(number) + suffix);
}

void EventController::ReportCompletion(const NAS::EventData& event, bool isWon) const {
    ReportEvent("Event_completed");
    ReportEvent("Event_time", {{"Second", std::to_string(mSecondsInEvent)}});
    if (mIsTutorial) return;
    auto& act = MissionProgressTracker::Act();
    ++act.TotalEventsPlayed;
    if (event.MissionEventType == General) ++act.GeneralEventsPlayed;

    if (!isWon) return;                        // the achievements are for players who have helped
    using namespace AchievementIDS;
    static const Map<EventClass, std::string> byClass{{EventClass::Rescue, COMPLETED_NAS_RESCUE_1},
        {EventClass::Scientific, COMPLETED_SCIENCE_EVENT_1}, {EventClass::Investigation, COMPLETED_INVESTIGATION_EVENT_1},
        {EventClass::Confrontation, COMPLETED_COMBAT_EVENT_1}};
    ReportProgress(COMPLETED_50_EVENTS);
    if (auto* achievement = byClass.find(event.EventType)) ReportProgress(*achievement);
}

void EventController::LeaveEvent() {
    if (!std::exchange(mIsInEvent, false)) return;
    if (auto audio = GameAudio()) audio->StopNASAmbientSFX();
    ExploreContext::PlayMusic();
    if (mActiveEnvironment) mActiveEnvironment->destroy();
    MissionSignals::OnExitEvent();
    EventMarkerManager::Get()->Show();
}

// ---- quests, which are chains of events

bool EventController::ContinueQuest() {
    auto& next = MissionProgressTracker::Act().QuestEvent;
    if (next.empty()) return false;
    if (InstanceOf(next.str()).empty() && !SpawnEventByID(next.str(), false)) next = "";       // the quest ends: the event can't appear
    return !next.empty();
}

static Text* questObject(const std::string& persistentId) {    // returns null if no quest has an object with this name
    auto act = UserSaveDataManager::Get()->ActiveUserActData();
    return act ? act->QuestObjects.find(persistentId) : nullptr;
}

bool EventController::RecordPersistentObject(const std::string& persistentId, const std::string& uniqueId) {
    auto* bound = questObject(persistentId);
    if (!bound || !bound->empty()) return false;
    *bound = uniqueId;
    logInfo("Recording [" + persistentId + "] as [" + uniqueId + "]");
    return true;
}

std::string EventController::PersistentObject(const std::string& persistentId) const {
    auto* bound = questObject(persistentId);
    return bound ? bound->str() : "";
}

}
