// Manages the tables of characters, places, events and planned comics, the cast, and the texts that are imported from the spreadsheet. Each
// change is a step, which is saved immediately. Undoing a step restores the files exactly:
//
//   auto tables = MissionEngineDataManager::Get();
//   tables->Change([&] { tables->VillainData->AddOrUpdateVillainData(villain); });
//   tables->Undo();
//
// Before each step, the files are read again if another program has changed them.
#pragma once
#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "game/kernel/VelmoSingleton.h"
#include <functional>
#include <map>

// Inserts the id at its place in `order`, so that an id that is removed and added again returns to its old place.
void InsertInOrder(List<Text>& list, const std::string& id, const std::vector<std::string>& order);

class MissionEngineDataManager : public VelmoSingleton<MissionEngineDataManager> {
public:
    Ref<Tarnwick::MissionSystem::HeroDataHandler> HeroData;
    Ref<Tarnwick::MissionSystem::MasterMindDataHandler> MasterMindData;
    Ref<Tarnwick::MissionSystem::VillainDataHandler> VillainData;
    Ref<Tarnwick::MissionSystem::HenchmenDataHandler> HenchmenData;
    Ref<Tarnwick::MissionSystem::BystandersDataHandler> ByStandersData;
    Ref<Tarnwick::MissionSystem::MissionLocationDataHandler> LocationsData;
    Ref<Tarnwick::MissionSystem::ThemedEventsHandler> PlotThemedEventData;
    Ref<Tarnwick::MissionSystem::GeneralPlotEventsHandler> PlotGeneralEventData;
    Ref<Tarnwick::MissionSystem::ComicIssuesDataHandler> ComicBookData;
    Ref<Tarnwick::MissionSystem::ByStanderTagsDataHandler> BystanderTagPoolData;
    Ref<Tarnwick::MissionSystem::BaddieTagsDataHandler> BaddieTagPoolData;
    Ref<Tarnwick::MissionSystem::StoriesDataHandler> StoriesData;

    // These functions return the ids of the villains or henchmen who work for a mastermind. The mastermind's row lists them by their ids,
    // or by tags that they have.
    std::vector<std::string> VillainsOf(const std::string& mastermind) const;
    std::vector<std::string> HenchmenOf(const std::string& mastermind) const;

    void Change(const std::function<void()>& how); // runs `how` as a step; if `how` fails, undoes everything that it has changed
    void Undo() { GoBack(mUndoSteps, mRedoSteps); }
    void Redo() { GoBack(mRedoSteps, mUndoSteps); }
    bool CanUndo() const { return !mUndoSteps.empty(); }
    bool CanRedo() const { return !mRedoSteps.empty(); }
    const std::string& Problem() const { return mProblem; }    // says why the last step failed; empty if it succeeded
    void ReadAgain();                                          // reads the files again if another program has changed them
    Event<> OnChange;                                          // raised after each step, undo and redo, even after a failed one
    std::string ShownItem; // table and row that the page shows; undo and redo return to the row that was shown when the step was made

private:
    using Texts = std::map<std::string, std::string>;          // contents of files; keys: resource paths
    struct Step { Texts before, after; std::string shownItem; };               // texts of the files that the step has changed
    void UndoFailedStep(Texts before, const std::string& problem);
    void GoBack(std::vector<Step>& from, std::vector<Step>& to);
    void Created() override;
    void Started() override;
    Texts ReadFiles() const;
    void Load();
    // Writes the texts `to` into the files; false if another program has changed the files, so that they no longer contain `from`.
    bool ReplaceFiles(const Texts& from, const Texts& to);

    Texts mFiles;                                              // contents of the files when they were last read
    std::vector<Step> mUndoSteps, mRedoSteps;
    std::string mProblem;
    DESCRIBED(MissionEngineDataManager);
};

inline Ref<MissionEngineDataManager> MissionTables() { return MissionEngineDataManager::Get(); }
