// The writers' tables of people, such as heroes and villains, and of the tags for them.
#include "engine/core/Describe.h"
#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "game/kernel/ListExtensions.h"
#include "game/persistence/FilePaths.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(BaddieTagsDataHandler, BASE(MissionTableBase))
DESCRIBE(ByStanderTagsDataHandler, BASE(MissionTableBase))
DESCRIBE(HeroDataHandler, BASE(MissionTableBase))
DESCRIBE(VillainDataHandler, BASE(MissionTableBase))
DESCRIBE(HenchmenDataHandler, BASE(MissionTableBase))
DESCRIBE(MasterMindDataHandler, BASE(MissionTableBase))
DESCRIBE(BystandersDataHandler, BASE(MissionTableBase))

BaddieTagsDataHandler::BaddieTagsDataHandler()
    : TagsTable(FileNames::BADDIE_TAGS_POOL_DATA,
          {{"Vantor_Associated_Id", "Vantor_Associated"}, {"Halcyre_Associated_Id", "Halcyre_Associated"}}) {}
ByStanderTagsDataHandler::ByStanderTagsDataHandler()
    : TagsTable(FileNames::BYSTANDER_TAGS_POOL_DATA,
          {{"Female_ID", "Female"}, {"Male_ID", "Male"}, {"Short_ID", "Short"}, {"Young_ID", "Young"}}) {}
HeroDataHandler::HeroDataHandler() : MissionTable(FileNames::ENGINE_HERO_DATA, {{"Quarrix", HeroOld("Quarrix")}}) {}
VillainDataHandler::VillainDataHandler()
    : MissionTable(FileNames::ENGINE_VILLAIN_DATA, {{"Generic Villain", VillainOld("Generic Villain")}}) {}
HenchmenDataHandler::HenchmenDataHandler()
    : MissionTable(FileNames::ENGINE_HENCHMEN_DATA, {{"Generic Henchmen", HenchmanOld("Generic Henchmen")}}) {}
MasterMindDataHandler::MasterMindDataHandler() : MissionTable(FileNames::ENGINE_MASTER_MIND_DATA) {}
BystandersDataHandler::BystandersDataHandler() : MissionTable(FileNames::ENGINE_BYSTANDER_DATA, {{"Noor", ByStander("Noor")}}) {}

const MasterMindOld* MasterMindDataHandler::GetMastermindFromUniqueName(std::string_view name) const {
    for (auto& [id, mastermind] : mData) if (mastermind.MasterMindName == name) return &mastermind;
    return nullptr;
}

// ---- relations between tables

void HeroDataHandler::SetUpRelations() {
    RemoveLinksTo<MissionLocationDataHandler>(&HeroOld::Locations, {"Removing Location ", " from Hero "});
    RemoveLinksTo<MasterMindDataHandler>(&HeroOld::Masterminds, {"Removing Mastermind ", " from Hero "});
}
void VillainDataHandler::SetUpRelations() {
    RemoveLinksTo<BaddieTagsDataHandler>(&VillainOld::BadiePoolTags, {"baddie Tag ", " Removed from villain "});
}
void HenchmenDataHandler::SetUpRelations() {
    RemoveLinksTo<BaddieTagsDataHandler>(&HenchmanOld::BadiePoolTags, {"baddie Tag ", " Removed from henchmen "});
}
void MasterMindDataHandler::SetUpRelations() {
    RemoveLinksTo<ThemedEventsHandler>(&MasterMindOld::AssociatedTheamedEventsId, {"Removing ThemedEvent ", " from Mastermind "});
    RemoveLinksTo<VillainDataHandler>(&MasterMindOld::BaddiePoolTagsForAssociatedVillains, {"Removing villain ", " from Mastermind "});
    RemoveLinksTo<HenchmenDataHandler>(&MasterMindOld::BaddiePoolTagsForAssociatedHenchmens, {"Removing henchman ", " from Mastermind "});
    for (auto tags : {&MasterMindOld::BadiePoolTags, &MasterMindOld::BaddiePoolTagsForAssociatedVillains,
             &MasterMindOld::BaddiePoolTagsForAssociatedHenchmens})
        RemoveLinksTo<BaddieTagsDataHandler>(tags, {"baddie Tag ", " Removed from Mastermind "});
}
void BystandersDataHandler::SetUpRelations() {
    RemoveLinksTo<ByStanderTagsDataHandler>(&ByStander::BystanderPoolTags, {"Removing bystander pool tag from bystander "});
}

// ---- commands for developers: random tags, and rows for tests

// Adds a random tag to each row: the same tag to all of the row's lists.
template<class Row> static void addRandomTag(Map<std::string, Row>& rows, std::initializer_list<List<Text> Row::*> lists) {
    auto tags = manager<BaddieTagsDataHandler>();
    if (!tags || tags->GetAllBaddieTagValues().empty()) return;
    for (auto& [id, row] : rows)
        for (Text tag = RandomItem(tags->GetAllBaddieTagValues()); auto list : lists) (row.*list).push_back(tag);
}

void VillainDataHandler::AddRandomTags() { addRandomTag(mData, {&VillainOld::BadiePoolTags}); }
void HenchmenDataHandler::AddRandomTags() { addRandomTag(mData, {&HenchmanOld::BadiePoolTags}); }
void MasterMindDataHandler::AddRandomTags() {
    addRandomTag(mData,
        {&MasterMindOld::BadiePoolTags, &MasterMindOld::BaddiePoolTagsForAssociatedVillains,
            &MasterMindOld::BaddiePoolTagsForAssociatedHenchmens});
}

void MasterMindDataHandler::FillWithTestRows() {
    mData = {};
    for (auto* name : {"Mordrake", "Zorvath", "Supreme Axolan", "Vantor", "Halcyre", "Brevok", "Zedra"}) {
        MasterMindOld mastermind{Text(name)};
        mastermind.BadiePoolTags = mastermind.BaddiePoolTagsForAssociatedVillains = mastermind.BaddiePoolTagsForAssociatedHenchmens = {
            Text(std::string(name) + "_Associated")};
        mData[name] = std::move(mastermind);
    }
}

}
