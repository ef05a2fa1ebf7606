// Deals the outline of a story from the makers' tables: a hero and a comic are chosen, then plot events come up to choose from, until there
// are points enough for the act's story beat. It writes nothing; a page shows it (OutlineScreen).
//
//   outline->StartNewMission();
//   outline->SetHero(0);                      // of GetHeroSelection
//   outline->SetStory(0);                     // of GetIssueSelection
//   outline->StartMission();
//   outline->SetEvent(1);                     // the second of CurrentPlotEvents
#pragma once
#include "game/tools/mission_editor/MissionEngineDataManager.h"

namespace Tarnwick::MissionSystem {

struct ActiveMission {
    std::string Hero, IssueID, MasterMindOld, Location;
    int CurrentStoryPoints = 0;
    std::vector<std::string> Villains, Henchmen;               // the first who are always in it
    std::vector<MissionPlotEvent> CurrentPlotEvents;           // to choose from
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

    // A choice: once the story beat was offered it is 0, and the events begin with 1.
    std::string GetEventInformation(int id) const;             // the event's id; empty for the story beat
    std::string GetEventDescription(int id) const;
    void SetEvent(int id);
    bool ShouldSpawnStoryBeat() const { return HasPoints() && !mIsActComplete; }
    void SetStoryBeatAsSpawned() { mStoryBeatSpawned = true; }
    bool ShouldProgress() const { return HasPoints() && mIsActComplete; }
    void NextAct();

    void SetStoryPoints(int amount);           // 0: none any more; else so many more
    void AddNewEventToAct();
    const IssueAct* GetActByID(const std::string& id) const;   // of the comic, or none
    void SetUpVillainPool();                   // who works for the mastermind
    std::string GetRandomVillain();            // each once; none when all had their turn
    std::string GetRandomHenchmen() const;
    std::string GetBystander() const;
    MissionPlotEvent GetRandomEvent();         // empty when the tables have none
    MissionPlotEvent GetRandomThemedEvent();
    MissionPlotEvent GetRandomGeneralEvent();

    const MissionSystem::ActiveMission& ActiveMission() const { return mActiveMission; }
    bool AreActsComplete() const { return mAreActsComplete; }
    bool IsQuestComplete() const { return mIsActComplete; }    // the act's story beat was played
    int NumberOfCompletedStoryBeats() const { return mNumberOfCompletedStoryBeats; }
    int NumberOfCompletedEvents() const { return mNumberOfCompletedEvents; }
    int CurrentStoryPoints() const { return mActiveMission.CurrentStoryPoints; }

private:
    bool HasPoints() const { return CurrentStoryPoints() >= NUMBER_OF_POINTS_PER_ACT; }
    void PopulateListOfAvailableEvents();
    void SetUpNextAct(int actNumber);
    const PlotEvent* Chosen(int id) const;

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
