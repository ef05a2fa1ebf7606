#include "game/tools/mission_editor/MissionManager.h"
#include "engine/core/Describe.h"
#include <algorithm>

namespace Tarnwick::MissionSystem {

DESCRIBE(MissionManager)

// Removes a random element and returns it. If the list is empty, returns a default value.
template<class T> static T takeRandom(std::vector<T>& from) {
    if (from.empty()) return {};
    auto at = from.begin() + host().chance.between(0, int(from.size()));
    auto drawn = std::move(*at);
    from.erase(at);
    return drawn;
}

template<class Event> static MissionPlotEvent takeRandomEvent(std::vector<Event>& from) {
    MissionPlotEvent event;
    if (!from.empty()) event.PlotEvent = own<Event>(takeRandom(from));
    return event;
}

// ---- choosing the hero and the comic

void MissionManager::StartNewMission() {
    mActiveMission = {};
    mIssue = {};
    mAvailableThemedEventsPool.clear();
    mAvailableGeneralEventsPool.clear();
    mAvailableVillainsPool.clear();
    mAreActsComplete = mIsActComplete = mStoryBeatSpawned = false;
    mNumberOfCompletedStoryBeats = mNumberOfCompletedEvents = 0;
    mAllHeroes = MissionTables()->HeroData->GetHeroDataIds();
}

void MissionManager::SetHero(int id) { mActiveMission.Hero = mAllHeroes.at(std::size_t(id)); }

std::vector<std::string> MissionManager::GetIssueSelection() {
    mAvailableIssues.clear();
    for (auto& issue : MissionTables()->ComicBookData->GetComicIssues())
        if (issue.HeroId == mActiveMission.Hero) mAvailableIssues.push_back(issue.UniqueIssueId);
    return mAvailableIssues;
}

void MissionManager::SetStory(int id) {
    mActiveMission.IssueID = mAvailableIssues.at(std::size_t(id));
    logInfo(mActiveMission.IssueID);
    mIssue = MissionTables()->ComicBookData->GetComicIssue(mActiveMission.IssueID);
    mActiveMission.MasterMindOld = mIssue.MasterMindId;
    mActiveMission.Location = mIssue.Location;
    auto first = [](auto& all) { return all.empty() ? std::vector<std::string>() : std::vector<std::string>{all.front()}; };
    mActiveMission.Villains = first(mIssue.FixedVillains);
    mActiveMission.Henchmen = first(mIssue.FixedHenchmens);
    PopulateListOfAvailableEvents();
}

void MissionManager::PopulateListOfAvailableEvents() {
    mAvailableThemedEventsPool = MissionTables()->PlotThemedEventData->GetThemedEvents();
    mAvailableGeneralEventsPool = MissionTables()->PlotGeneralEventData->GetGeneralEvents();
}

const IssueAct* MissionManager::GetActByID(const std::string& id) const {
    auto act = std::ranges::find_if(mIssue.Acts, [&](auto& act) { return act.UniqueActId == id; });
    return act == mIssue.Acts.end() ? nullptr : &*act;
}

// ---- acts

void MissionManager::SetUpNextAct(int actNumber) {
    mActiveMission.CurrentPlotEvents.clear();
    mIsActComplete = mStoryBeatSpawned = false;
    logInfo("act #" + std::to_string(actNumber) + "  issue: " + mIssue.Title.str());
    bool isPlanned = std::size_t(actNumber) < mIssue.Acts.size();
    mActiveMission.CurrentActID = isPlanned ? mIssue.Acts[std::size_t(actNumber)].UniqueActId.str() : "";
    logInfo("Set Act: " + mActiveMission.CurrentActID);
    for (int i = 0; i < NUMBER_OF_THEMED_EVENTS; ++i) AddNewEventToAct();
}

void MissionManager::NextAct() {
    SetStoryPoints(0);
    PopulateListOfAvailableEvents();
    if (++mActiveMission.CurrentActNumber < NUMBER_OF_ACTS) SetUpNextAct(mActiveMission.CurrentActNumber);
    else mAreActsComplete = true;
}

void MissionManager::SetStoryPoints(int amount) {
    mActiveMission.CurrentStoryPoints = amount == 0 ? 0 : mActiveMission.CurrentStoryPoints + amount;
}

// ---- events

void MissionManager::AddNewEventToAct() {
    auto event = GetRandomEvent();
    if (event.PlotEvent) mActiveMission.CurrentPlotEvents.push_back(std::move(event));
}

// Chooses at random between themed and general events. If one of these kinds has run out, takes the other.
MissionPlotEvent MissionManager::GetRandomEvent() {
    bool isThemed = host().chance.between(0, 100) < CHANCE_OF_THEMED_EVENT;
    if ((isThemed ? mAvailableThemedEventsPool.empty() : mAvailableGeneralEventsPool.empty())) isThemed = !isThemed;
    return isThemed ? GetRandomThemedEvent() : GetRandomGeneralEvent();
}
MissionPlotEvent MissionManager::GetRandomThemedEvent() { return takeRandomEvent(mAvailableThemedEventsPool); }
MissionPlotEvent MissionManager::GetRandomGeneralEvent() { return takeRandomEvent(mAvailableGeneralEventsPool); }

const PlotEvent* MissionManager::ChosenEvent(int id) const {
    if (mStoryBeatSpawned) --id;
    auto& events = mActiveMission.CurrentPlotEvents;
    return id < 0 || std::size_t(id) >= events.size() ? nullptr : events[std::size_t(id)].PlotEvent.get();
}
std::string MissionManager::GetEventInformation(int id) const { return ChosenEvent(id) ? ChosenEvent(id)->PlotEventId.str() : ""; }
std::string MissionManager::GetEventDescription(int id) const { return ChosenEvent(id) ? ChosenEvent(id)->Description.str() : ""; }

void MissionManager::SetEvent(int id) {
    if (id == 0 && ShouldSpawnStoryBeat()) {
        mIsActComplete = true;
        ++mNumberOfCompletedStoryBeats;
        if (mActiveMission.CurrentActNumber > 1) mAreActsComplete = true;
        return;
    }
    if (!ChosenEvent(id)) return;
    SetStoryPoints(POINTS_FOR_EVENT);
    auto& events = mActiveMission.CurrentPlotEvents;
    events.erase(events.begin() + id - mStoryBeatSpawned);
    if (!HasPoints() || mIsActComplete) AddNewEventToAct();
    ++mNumberOfCompletedEvents;
}

// ---- characters

void MissionManager::SetUpVillainPool() { mAvailableVillainsPool = MissionTables()->VillainsOf(mActiveMission.MasterMindOld); }
std::string MissionManager::GetRandomVillain() { return takeRandom(mAvailableVillainsPool); }
std::string MissionManager::GetRandomHenchmen() const {
    auto all = MissionTables()->HenchmenOf(mActiveMission.MasterMindOld);
    return takeRandom(all);
}
std::string MissionManager::GetBystander() const {
    auto all = MissionTables()->ByStandersData->GetByStanderIds();
    return takeRandom(all);
}

}
