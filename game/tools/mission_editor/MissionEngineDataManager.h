// All of the makers' tables, the cast that they speak of, and the texts that come from the spreadsheet. Whoever changes something does it
// in a step, which is saved at once and can be undone to the letter:
//
//   auto tables = MissionEngineDataManager::Get();
//   tables->Change([&] { tables->VillainData->AddOrUpdateVillainData(villain); });
//   tables->Undo();
//
// What somebody else writes into the files meanwhile is read before the next step.
#pragma once
#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "game/kernel/VelmoSingleton.h"
#include <functional>
#include <map>

// Puts somebody into a list where they stand in `order`, so that who is taken out and put back stands where they stood.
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

    // Who works for a mastermind: those who are named in the mastermind's lists, and those who have a tag of these lists.
    std::vector<std::string> VillainsOf(const std::string& mastermind) const;
    std::vector<std::string> HenchmenOf(const std::string& mastermind) const;

    void Change(const std::function<void()>& how);             // all or nothing; what went wrong is told by Problem
    void Undo() { GoBack(mDone, mUndone); }
    void Redo() { GoBack(mUndone, mDone); }
    bool CanUndo() const { return !mDone.empty(); }
    bool CanRedo() const { return !mUndone.empty(); }
    const std::string& Problem() const { return mProblem; }    // of the last step; usually empty
    void ReadAgain();                                          // what somebody else has written, if there is any
    Event<> OnChange;                                          // after each step, undone ones too
    std::string Place;                                         // where the maker looks. Undoing a step brings back what it was then

private:
    using Texts = std::map<std::string, std::string>;          // of whole files, by path
    struct Step { Texts before, after; std::string place; };   // only the files that it has changed
    bool BeginStep();                                          // false when there is no room for it
    void GoBack(std::vector<Step>& from, std::vector<Step>& to);
    void Created() override;
    void Started() override;
    Texts ReadFiles() const;
    void Load();
    bool TakeBackWhatWasCutOff();              // true when there was something
    bool Take(const Texts& from, const Texts& to);             // false: somebody else has changed them since

    Texts mFiles;                                              // as they were left
    std::vector<Step> mDone, mUndone;
    std::string mProblem;
    DESCRIBED(MissionEngineDataManager);
};
