#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "engine/core/Describe.h"
#include "engine/core/RecordXml.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "game/kernel/ListExtensions.h"
#include "game/persistence/FilePaths.h"
#include "game/persistence/Serialization.h"

namespace Tarnwick::MissionSystem {

namespace {

Text randomBaddieTag() {
    auto tags = manager<BaddieTagsDataHandler>();
    return tags ? RandomItem(tags->GetAllBaddieTagValues()) : "";
}

// Each row gets one more tag, the same in all of these lists.
template<class Row> void addRandomTag(Map<std::string, Row>& rows, std::initializer_list<List<Text> Row::*> lists) {
    for (auto& [id, row] : rows)
        if (auto tag = randomBaddieTag(); !tag.str().empty()) for (auto list : lists) (row.*list).push_back(tag);
}

}

template<class Row> void MissionTable<Row>::Load() {
    using Rows = Map<std::string, Row>;
    mData = SerializationResources::ReadFileFromXML<Rows>(Path()).value_or(Rows());
}
template<class Row> void MissionTable<Row>::EditorSave(const Map<std::string, Row>& table) const { writeResource(Path(), ".xml", toXml(table)); }

void MissionTableBase::Step(float) {
    auto asked = [](bool& chore) { return std::exchange(chore, false); };
    if (asked(TestData)) FillWithTestRows(), Save();
    if (asked(DebugLoadData)) Initialize();
    if (asked(AssignRandomTags)) AddRandomTags(), Save();
    if (asked(RefreshSaveData)) Load(), Save();
}

BaddieTagsDataHandler::BaddieTagsDataHandler() : TagsTable(FileNames::BADDIE_TAGS_POOL_DATA) {}
ByStanderTagsDataHandler::ByStanderTagsDataHandler() : TagsTable(FileNames::BYSTANDER_TAGS_POOL_DATA) {}
HeroDataHandler::HeroDataHandler() : MissionTable(FileNames::ENGINE_HERO_DATA) {}
VillainDataHandler::VillainDataHandler() : MissionTable(FileNames::ENGINE_VILLAIN_DATA) {}
HenchmenDataHandler::HenchmenDataHandler() : MissionTable(FileNames::ENGINE_HENCHMEN_DATA) {}
MasterMindDataHandler::MasterMindDataHandler() : MissionTable(FileNames::ENGINE_MASTER_MIND_DATA) {}
BystandersDataHandler::BystandersDataHandler() : MissionTable(FileNames::ENGINE_BYSTANDER_DATA) {}
MissionLocationDataHandler::MissionLocationDataHandler() : MissionTable(FileNames::ENGINE_MISSION_LOCATION_DATA) {}
GeneralPlotEventsHandler::GeneralPlotEventsHandler() : MissionTable(FileNames::ENGINE_PLOT_EVENT_GENERIC_DATA) {}
ThemedEventsHandler::ThemedEventsHandler() : MissionTable(FileNames::ENGINE_PLOT_EVENT_THEMED_DATA) {}
StoriesDataHandler::StoriesDataHandler() : MissionTable(FileNames::ENGINE_EVIL_SCHEMES_DATA) {}
ComicIssuesDataHandler::ComicIssuesDataHandler() : MissionTable(FileNames::ENGINE_COMIC_ISSUE_DATA) {}

const MasterMindOld* MasterMindDataHandler::GetMastermindFromUniqueName(std::string_view name) const {
    for (auto& [id, mastermind] : mData) if (mastermind.MasterMindName == name) return &mastermind;
    return nullptr;
}

// ---- who forgets whom

void HeroDataHandler::SetUpRelations() {
    Forget<MissionLocationDataHandler>(&HeroOld::Locations, {"Removing Location ", " from Hero "}, saves);
    Forget<MasterMindDataHandler>(&HeroOld::Masterminds, {"Removing Mastermind ", " from Hero "}, saves);
}
void VillainDataHandler::SetUpRelations() {
    Forget<BaddieTagsDataHandler>(&VillainOld::BadiePoolTags, {"baddie Tag ", " Removed from villain "});
}
void HenchmenDataHandler::SetUpRelations() {
    Forget<BaddieTagsDataHandler>(&HenchmanOld::BadiePoolTags, {"baddie Tag ", " Removed from henchmen "});
}
void MasterMindDataHandler::SetUpRelations() {
    Forget<ThemedEventsHandler>(&MasterMindOld::AssociatedTheamedEventsId, {"Removing ThemedEvent ", " from Mastermind "}, saves);
}
void BystandersDataHandler::SetUpRelations() {
    Forget<ByStanderTagsDataHandler>(&ByStander::BystanderPoolTags, {"Removing bystander pool tag ", " from bystander "});
}
void GeneralPlotEventsHandler::SetUpRelations() {
    Forget<ByStanderTagsDataHandler>(&GeneralEvent::ValidByStanderPoolTags, {"Removing bystander tag ", " from General Event "});
}
void ThemedEventsHandler::SetUpRelations() {
    Forget<ByStanderTagsDataHandler>(&ThemedEvent::ValidByStanderPoolTags, {"Removing bystander tag ", " from Theamed Event "});
}
void StoriesDataHandler::SetUpRelations() {
    Forget<ThemedEventsHandler>(&EvilScheme::AvailableThemedEvents, {"Removing ThemedEvent ", " from scheme "}, saves);
    Forget<MasterMindDataHandler>(&EvilScheme::MasterMindsCanParticipate, {"Removing Mastermind ", " from scheme "}, saves);
}
void ComicIssuesDataHandler::SetUpRelations() {
    auto empty = [](Text CommicBookIssueNew::* member) {
        return [member](CommicBookIssueNew& issue, const std::string& gone) { return issue.*member == gone && (issue.*member = "", true); };
    };
    WhenGone<MissionLocationDataHandler>(empty(&CommicBookIssueNew::Location), {});
    WhenGone<HeroDataHandler>(empty(&CommicBookIssueNew::HeroId), {"It needs another hero than ", ": comic "});
    Forget<VillainDataHandler>(&CommicBookIssueNew::FixedVillains, {});
    Forget<HenchmenDataHandler>(&CommicBookIssueNew::FixedHenchmens, {});
    Forget<BaddieTagsDataHandler>(&CommicBookIssueNew::BaddiePoolTagsForRandomHenchmens, {"baddie Tag ", " removed from henchmen of comic "});
    Forget<BaddieTagsDataHandler>(&CommicBookIssueNew::BaddiePoolTagsForRandomVillains, {"baddie Tag ", " removed from villains of comic "});
    Forget<ByStanderTagsDataHandler>(&CommicBookIssueNew::ByStanderPoolTags, {" ByStander Tag ", " removed from comic "});
}

// ---- chores of the tools

void VillainDataHandler::AddRandomTags() { addRandomTag(mData, {&VillainOld::BadiePoolTags}); }
void HenchmenDataHandler::AddRandomTags() { addRandomTag(mData, {&HenchmanOld::BadiePoolTags}); }
void MasterMindDataHandler::AddRandomTags() {
    addRandomTag(mData, {&MasterMindOld::BadiePoolTags, &MasterMindOld::BaddiePoolTagsForAssociatedVillains, &MasterMindOld::BaddiePoolTagsForAssociatedHenchmens});
}

void BaddieTagsDataHandler::FillWithTestRows() {
    mData = {{"Vantor_Associated_Id", "Vantor_Associated"}, {"Halcyre_Associated_Id", "Halcyre_Associated"}};
}
void ByStanderTagsDataHandler::FillWithTestRows() {
    mData = {{"Female_ID", "Female"}, {"Male_ID", "Male"}, {"Short_ID", "Short"}, {"Young_ID", "Young"}};
}
void HeroDataHandler::FillWithTestRows() { mData = {{"Quarrix", HeroOld("Quarrix")}}; }
void VillainDataHandler::FillWithTestRows() { mData = {{"Generic Villain", VillainOld("Generic Villain")}}; }
void HenchmenDataHandler::FillWithTestRows() { mData = {{"Generic Henchmen", HenchmanOld("Generic Henchmen")}}; }
void MasterMindDataHandler::FillWithTestRows() {
    mData = EMPTY;
    for (auto* name : {"Mordrake", "Zorvath", "Supreme Axolan", "Vantor", "Halcyre", "Brevok", "Zedra"}) {
        MasterMindOld mastermind{Text(name)};
        mastermind.BadiePoolTags = mastermind.BaddiePoolTagsForAssociatedVillains = mastermind.BaddiePoolTagsForAssociatedHenchmens = {Text(std::string(name) + "_Associated")};
        mData[name] = std::move(mastermind);
    }
}
void BystandersDataHandler::FillWithTestRows() { mData = {{"Noor", ByStander("Noor")}}; }
void MissionLocationDataHandler::FillWithTestRows() { mData = {{"Ebrith", MissionLocation("Ebrith")}}; }
void StoriesDataHandler::FillWithTestRows() { mData = {{"Story01", EvilScheme("Story01")}}; }
void GeneralPlotEventsHandler::FillWithTestRows() { mData = {{"AxolanEvent01", GeneralEvent("AxolanEvent01", "Title", "Description")}}; }
void ThemedEventsHandler::FillWithTestRows() {
    mData = EMPTY;
    for (auto* id : {"AxolanEvent01", "AxolanEvent02", "AxolanEvent03"}) mData[id] = ThemedEvent(id, "Title", "Axolan on the move", "Axolan description");
}
void ComicIssuesDataHandler::FillWithTestRows() {
    Text id = "CommicUniqueID_" + std::to_string(int(clock().now()));
    mData = EMPTY;
    mData[id.str()] = CommicBookIssueNew(id);
}

DESCRIBE(MissionTableBase, MEMBER(TestData), MEMBER(DebugLoadData), MEMBER(AssignRandomTags), MEMBER(RefreshSaveData))
DESCRIBE(BaddieTagsDataHandler, BASE(MissionTableBase))
DESCRIBE(ByStanderTagsDataHandler, BASE(MissionTableBase))
DESCRIBE(HeroDataHandler, BASE(MissionTableBase))
DESCRIBE(VillainDataHandler, BASE(MissionTableBase))
DESCRIBE(HenchmenDataHandler, BASE(MissionTableBase))
DESCRIBE(MasterMindDataHandler, BASE(MissionTableBase))
DESCRIBE(BystandersDataHandler, BASE(MissionTableBase))
DESCRIBE(MissionLocationDataHandler, BASE(MissionTableBase))
DESCRIBE(GeneralPlotEventsHandler, BASE(MissionTableBase))
DESCRIBE(ThemedEventsHandler, BASE(MissionTableBase))
DESCRIBE(StoriesDataHandler, BASE(MissionTableBase))
DESCRIBE(ComicIssuesDataHandler, BASE(MissionTableBase))

template class MissionTable<std::string>;
template class MissionTable<HeroOld>;
template class MissionTable<VillainOld>;
template class MissionTable<HenchmanOld>;
template class MissionTable<MasterMindOld>;
template class MissionTable<ByStander>;
template class MissionTable<MissionLocation>;
template class MissionTable<GeneralEvent>;
template class MissionTable<ThemedEvent>;
template class MissionTable<EvilScheme>;
template class MissionTable<CommicBookIssueNew>;

}
