// The writers' tables of places and events.
#include "engine/core/Describe.h"
#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "game/persistence/FilePaths.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(MissionLocationDataHandler, BASE(MissionTableBase))
DESCRIBE(GeneralPlotEventsHandler, BASE(MissionTableBase))
DESCRIBE(ThemedEventsHandler, BASE(MissionTableBase))
DESCRIBE(StoriesDataHandler, BASE(MissionTableBase))
DESCRIBE(ComicIssuesDataHandler, BASE(MissionTableBase))

MissionLocationDataHandler::MissionLocationDataHandler()
    : MissionTable(FileNames::ENGINE_MISSION_LOCATION_DATA, {{"Ebrith", MissionLocation("Ebrith")}}) {}
GeneralPlotEventsHandler::GeneralPlotEventsHandler()
    : MissionTable(FileNames::ENGINE_PLOT_EVENT_GENERIC_DATA, {{"AxolanEvent01", GeneralEvent("AxolanEvent01", "Title", "Description")}}) {}
ThemedEventsHandler::ThemedEventsHandler() : MissionTable(FileNames::ENGINE_PLOT_EVENT_THEMED_DATA) {}
StoriesDataHandler::StoriesDataHandler() : MissionTable(FileNames::ENGINE_EVIL_SCHEMES_DATA, {{"Story01", EvilScheme("Story01")}}) {}
ComicIssuesDataHandler::ComicIssuesDataHandler() : MissionTable(FileNames::ENGINE_COMIC_ISSUE_DATA) {}

// ---- relations between tables

void GeneralPlotEventsHandler::SetUpRelations() {
    RemoveLinksTo<ByStanderTagsDataHandler>(&GeneralEvent::ValidByStanderPoolTags, {"Removing bystander tag from General Event "});
}
void ThemedEventsHandler::SetUpRelations() {
    RemoveLinksTo<ByStanderTagsDataHandler>(&ThemedEvent::ValidByStanderPoolTags, {"Removing bystander tag from Theamed Event "});
}
void StoriesDataHandler::SetUpRelations() {
    RemoveLinksTo<ThemedEventsHandler>(&EvilScheme::AvailableThemedEvents, {"Removing ThemedEvent ", " from scheme "});
    RemoveLinksTo<MasterMindDataHandler>(&EvilScheme::MasterMindsCanParticipate, {"Removing Mastermind ", " from scheme "});
}
void ComicIssuesDataHandler::SetUpRelations() {
    auto empty = [](Text CommicBookIssueNew::* member) {
        return [member](CommicBookIssueNew& issue, const std::string& key) { return issue.*member == key && (issue.*member = "", true); };
    };
    OnRowRemoved<MissionLocationDataHandler>(empty(&CommicBookIssueNew::Location), {});
    OnRowRemoved<HeroDataHandler>(empty(&CommicBookIssueNew::HeroId), {" Hero ", " from comic ", " Please update the comic !!! "});
    OnRowRemoved<MasterMindDataHandler>(
        empty(&CommicBookIssueNew::MasterMindId), {" Mastermind ", " from comic ", " Please update the comic !!! "});
    RemoveLinksTo<VillainDataHandler>(&CommicBookIssueNew::FixedVillains, {});
    RemoveLinksTo<HenchmenDataHandler>(&CommicBookIssueNew::FixedHenchmens, {});
    RemoveLinksTo<BaddieTagsDataHandler>(
        &CommicBookIssueNew::BaddiePoolTagsForRandomHenchmens, {"baddie Tag ", " removed from henchmen of comic "});
    RemoveLinksTo<BaddieTagsDataHandler>(
        &CommicBookIssueNew::BaddiePoolTagsForRandomVillains, {"baddie Tag ", " removed from villains of comic "});
    RemoveLinksTo<ByStanderTagsDataHandler>(&CommicBookIssueNew::ByStanderPoolTags, {" ByStander Tag ", " removed from comic "});
}

// ---- a command for developers: replaces all rows with rows for tests

void ThemedEventsHandler::FillWithTestRows() {
    mData = {};
    for (auto* id : {"AxolanEvent01", "AxolanEvent02", "AxolanEvent03"})
        mData[id] = ThemedEvent(id, "Title", "Axolan on the move", "Axolan description");
}
void ComicIssuesDataHandler::FillWithTestRows() {
    Text id = "CommicUniqueID_" + std::to_string(int(clock().now()));
    mData = {};
    mData[id.str()] = CommicBookIssueNew(id);
}

}
