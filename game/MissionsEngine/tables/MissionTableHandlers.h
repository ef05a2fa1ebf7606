// A class for each of the writers' tables, with the queries that the tools need. The tables are on the child objects of one manager, which
// first initialises all of them, and then sets up their relations. `resources/MissionsEngine/` contains the tables' files.
#pragma once
#include "game/MissionsEngine/tables/MissionTable.h"
#include "game/MissionsEngine/tables/MissionTables.h"

namespace Tarnwick::MissionSystem {

// ---- tables of tags: each tag has an id and a text

class TagsTable : public MissionTable<std::string> {
public:
    void RemoveTag(const std::string& id) { Remove(id); }

protected:
    using MissionTable::MissionTable;
    std::string TextOf(const std::string& id) const { return FindOrNew(id); }
};

class BaddieTagsDataHandler : public TagsTable {
public:
    BaddieTagsDataHandler();
    void AddTag(const std::string& id, std::string text) { Put(id, std::move(text)); }
    Map<std::string, std::string> GetAllBaddieTags() const { return mData; }
    std::string GetAllBaddieTagValue(const std::string& id) const { return TextOf(id); }
    std::vector<std::string> GetAllBaddieTagValues() const { return Rows(); }
    DESCRIBED(BaddieTagsDataHandler);
};

class ByStanderTagsDataHandler : public TagsTable {
public:
    ByStanderTagsDataHandler();
    void AddOrModifyTag(const std::string& id, std::string text) { Put(id, std::move(text)); }
    Map<std::string, std::string> GetAllBystanderTags() const { return mData; }
    std::string GetAllBystanderTagValue(const std::string& id) const { return TextOf(id); }
    DESCRIBED(ByStanderTagsDataHandler);
};

// ---- tables of people

class HeroDataHandler : public MissionTable<HeroOld> {
public:
    HeroDataHandler();
    void AddOrUpdateHeroData(HeroOld hero) { Text key = hero.UniqueName; Put(key, std::move(hero)); }
    void RemoveHero(const std::string& id) { Remove(id); }
    std::vector<std::string> GetHeroDataIds() const { return Ids(); }
    std::vector<HeroOld> GetHeroData() const { return Rows(); }
    HeroOld GetHeroData(const std::string& id) const { return FindOrNew(id); }
    void SetUpRelations() override;
    DESCRIBED(HeroDataHandler);
};

class VillainDataHandler : public MissionTable<VillainOld> {
public:
    VillainDataHandler();
    void AddOrUpdateVillainData(VillainOld villain) { Text key = villain.UniqueName; Put(key, std::move(villain)); }
    void RemoveVillain(const std::string& id) { Remove(id); }
    std::vector<std::string> GetAvailableVillainIds() const { return Ids(); }
    std::vector<VillainOld> GetVillains() const { return Rows(); }
    std::vector<std::string> GetVillianContainAtLeastSingleTagFromList(const std::vector<std::string>& tags) const {
        return IdsWithAnyOf(tags, &VillainOld::BadiePoolTags);
    }
    void SetUpRelations() override;
    DESCRIBED(VillainDataHandler);
private:
    void AddRandomTags() override;
};

class HenchmenDataHandler : public MissionTable<HenchmanOld> {
public:
    HenchmenDataHandler();
    void AddOrUpdateHenchmenData(HenchmanOld henchman) { Text key = henchman.UniqueName; Put(key, std::move(henchman)); }
    void RemoveHenchmanData(const std::string& id) { Remove(id); }
    std::vector<std::string> GetAvailableHemchManIds() const { return Ids(); }
    std::vector<HenchmanOld> GetHenchmen() const { return Rows(); }
    std::vector<std::string> GetHenchmenContainAtLeastSingleTagFromList(const std::vector<std::string>& tags) const {
        return IdsWithAnyOf(tags, &HenchmanOld::BadiePoolTags);
    }
    void SetUpRelations() override;
    DESCRIBED(HenchmenDataHandler);
private:
    void AddRandomTags() override;
};

class MasterMindDataHandler : public MissionTable<MasterMindOld> {
public:
    MasterMindDataHandler();
    void AddOrUpdateHeroData(MasterMindOld mastermind) { Text key = mastermind.MasterMindName; Put(key, std::move(mastermind)); }
    void RemoveMasterMind(const std::string& id) { Remove(id); }
    std::vector<std::string> GetMasterMindIds() const { return Ids(); }
    std::vector<MasterMindOld> GetMasterMinds() const { return Rows(); }
    const MasterMindOld* GetMastermind(const std::string& id) const { return Find(id); }
    const MasterMindOld* GetMastermindFromUniqueName(std::string_view name) const;
    void SetUpRelations() override;
    DESCRIBED(MasterMindDataHandler);
private:
    void FillWithTestRows() override;
    void AddRandomTags() override;
};

class BystandersDataHandler : public MissionTable<ByStander> {
public:
    BystandersDataHandler();
    void AddOrUpdateData(ByStander bystander) { Text key = bystander.UniqueName; Put(key, std::move(bystander)); }
    void RemoveData(const std::string& id) { Remove(id); }
    std::vector<std::string> GetByStanderIds() const { return Ids(); }
    void SetUpRelations() override;
    DESCRIBED(BystandersDataHandler);
};

// ---- tables of places and events

class MissionLocationDataHandler : public MissionTable<MissionLocation> {
public:
    MissionLocationDataHandler();
    void AddOrUpdateData(MissionLocation location) { Text key = location.LocationId; Put(key, std::move(location)); }
    void RemoveLocation(const std::string& id) { Remove(id); }
    std::vector<std::string> AvailableLocationIds() const { return Ids(); }
    const MissionLocation* GetLocationData(const std::string& id) const { return Find(id); }
    DESCRIBED(MissionLocationDataHandler);
};

class GeneralPlotEventsHandler : public MissionTable<GeneralEvent> {
public:
    GeneralPlotEventsHandler();
    void AddOrUpdateData(GeneralEvent event) { Text key = event.PlotEventId; Put(key, std::move(event)); }
    void RemoveGeneralEvent(const std::string& id) { Remove(id); }
    std::vector<GeneralEvent> GetGeneralEvents() const { return Rows(); }
    const GeneralEvent* GetGeneralEvent(const std::string& id) const { return Find(id); }
    void SetUpRelations() override;
    DESCRIBED(GeneralPlotEventsHandler);
};

class ThemedEventsHandler : public MissionTable<ThemedEvent> {
public:
    ThemedEventsHandler();
    void AddOrUpdateData(ThemedEvent event) { Text key = event.PlotEventId; Put(key, std::move(event)); }
    void RemoveData(const std::string& id) { Remove(id); }
    std::vector<ThemedEvent> GetThemedEvents() const { return Rows(); }
    std::vector<std::string> GetAvailableThemedEventIds() const { return Ids(); }
    const ThemedEvent* GetThemedEvent(const std::string& id) const { return Find(id); }
    void SetUpRelations() override;
    DESCRIBED(ThemedEventsHandler);
private:
    void FillWithTestRows() override;
};

class StoriesDataHandler : public MissionTable<EvilScheme> {
public:
    StoriesDataHandler();
    void AddOrUpdateData(EvilScheme scheme) { Text key = scheme.SchemeId; Put(key, std::move(scheme)); }
    void RemoveData(const std::string& id) { Remove(id); }
    std::vector<std::string> GetAvailableStoryIds() const { return Ids(); }
    std::vector<EvilScheme> GetStoryScheme() const { return Rows(); }
    EvilScheme GetStoryScheme(const std::string& id) const { return FindOrNew(id); }
    List<Text> GetMastermindsInScheme(const std::string& id) const { return GetStoryScheme(id).MasterMindsCanParticipate; }
    List<Text> GetQuestsInScheme(const std::string& id) const { return GetStoryScheme(id).AvailableQuestIds; }
    void SetUpRelations() override;
    DESCRIBED(StoriesDataHandler);
};

class ComicIssuesDataHandler : public MissionTable<CommicBookIssueNew> {
public:
    ComicIssuesDataHandler();
    void AddOrUpdateData(CommicBookIssueNew issue) { Text key = issue.UniqueIssueId; Put(key, std::move(issue)); }
    void RemoveComicIssue(const std::string& id) { Remove(id); }
    std::vector<CommicBookIssueNew> GetComicIssues() const { return Rows(); }
    CommicBookIssueNew GetComicIssue(const std::string& id) const { return FindOrNew(id); }
    void SetUpRelations() override;
    DESCRIBED(ComicIssuesDataHandler);
private:
    void FillWithTestRows() override;
};

}
