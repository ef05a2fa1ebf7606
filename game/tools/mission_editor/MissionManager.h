// Makes a random outline of a story from the tables of characters, places and events. The user chooses a hero and a planned comic, then one
// event after another. When these have brought enough points, the act can end with its last event, the story beat. Changes no files.
// OutlineScreen is the page for it.
//
//   outline->StartNewMission();
//   outline->SetHero(0);                      // index in GetHeroSelection()
//   outline->SetStory(0);                     // index in GetIssueSelection()
//   outline->StartMission();
//   outline->SetEvent(1);                     // the second of CurrentPlotEvents
#pragma once
#include "game/tools/mission_editor/MissionEngineDataManager.h"

namespace Tarnwick::MissionSystem {

struct ActiveMission {
    std::string Hero, IssueID, MasterMindOld, Location;
    int CurrentStoryPoints = 0;
    std::vector<std::string> Villains, Henchmen; // one villain and one henchman: the first of those who are always in this comic
    std::vector<MissionPlotEvent> CurrentPlotEvents;           // events that the user can choose from now
    std::string CurrentActID;
    int CurrentActNumber = 0;
};

class MissionManager : public Component {
public:
    static constexpr int NUMBER_OF_THEMED_EVENTS = 3, POINTS_FOR_EVENT = 3, NUMBER_OF_POINTS_PER_ACT = 12, CHANCE_OF_THEMED_EVENT = 50,
                         NUMBER_OF_ACTS = 3;

    void StartNewMission();
    const std::vector<std::string>& GetHeroSelection() const { return mAllHeroes; }
    void SetHero(int id);
    std::vector<std::string> GetIssueSelection();              // the comics that are planned for the hero
    void SetStory(int id);
    void StartMission() { SetUpNextAct(0); }

    // `id` is the index of a choice. After SetStoryBeatAsSpawned(), the story beat has the index 0, and the events have the indices from 1.
    std::string GetEventInformation(int id) const;             // the event's id; empty for the story beat
    std::string GetEventDescription(int id) const;
    void SetEvent(int id);
    bool ShouldSpawnStoryBeat() const { return HasPoints() && !mIsActComplete; }
    void SetStoryBeatAsSpawned() { mStoryBeatSpawned = true; }
    bool ShouldProgress() const { return HasPoints() && mIsActComplete; }
    void NextAct();

    void SetStoryPoints(int amount);           // adds points to the story points; 0 resets these to zero
    void AddNewEventToAct();
    const IssueAct* GetActByID(const std::string& id) const;   // null if the comic has no such act
    void SetUpVillainPool();                   // fills the pool with the villains who work for the mastermind
    std::string GetRandomVillain();            // returns each villain only once, in random order; empty when none are left
    std::string GetRandomHenchmen() const;
    std::string GetBystander() const;
    MissionPlotEvent GetRandomEvent();         // its PlotEvent is null if no events are left
    MissionPlotEvent GetRandomThemedEvent();
    MissionPlotEvent GetRandomGeneralEvent();

    const MissionSystem::ActiveMission& ActiveMission() const { return mActiveMission; }
    bool AreActsComplete() const { return mAreActsComplete; }
    bool IsQuestComplete() const { return mIsActComplete; }    // true if the act's last event, the story beat, was chosen
    int NumberOfCompletedStoryBeats() const { return mNumberOfCompletedStoryBeats; }
    int NumberOfCompletedEvents() const { return mNumberOfCompletedEvents; }
    int CurrentStoryPoints() const { return mActiveMission.CurrentStoryPoints; }

private:
    bool HasPoints() const { return CurrentStoryPoints() >= NUMBER_OF_POINTS_PER_ACT; }
    void PopulateListOfAvailableEvents();
    void SetUpNextAct(int actNumber);
    const PlotEvent* ChosenEvent(int id) const;

    MissionSystem::ActiveMission mActiveMission;
    CommicBookIssueNew mIssue;
    bool mAreActsComplete = false, mIsActComplete = false, mStoryBeatSpawned = false;
    int mNumberOfCompletedStoryBeats = 0, mNumberOfCompletedEvents = 0;
    std::vector<ThemedEvent> mAvailableThemedEventsPool;
    std::vector<GeneralEvent> mAvailableGeneralEventsPool;
    std::vector<std::string> mAvailableVillainsPool, mAllHeroes, mAvailableIssues;
    DESCRIBED(MissionManager);
};

}
