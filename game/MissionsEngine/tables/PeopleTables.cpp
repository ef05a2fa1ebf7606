// Who is in the stories.
#include "engine/core/Describe.h"
#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "game/kernel/ListExtensions.h"
#include "game/persistence/FilePaths.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(HeroDataHandler, BASE(MissionTableBase))
DESCRIBE(VillainDataHandler, BASE(MissionTableBase))
DESCRIBE(HenchmenDataHandler, BASE(MissionTableBase))
DESCRIBE(MasterMindDataHandler, BASE(MissionTableBase))
DESCRIBE(BystandersDataHandler, BASE(MissionTableBase))

HeroDataHandler::HeroDataHandler() : MissionTable(FileNames::ENGINE_HERO_DATA) {}
VillainDataHandler::VillainDataHandler() : MissionTable(FileNames::ENGINE_VILLAIN_DATA) {}
HenchmenDataHandler::HenchmenDataHandler() : MissionTable(FileNames::ENGINE_HENCHMEN_DATA) {}
MasterMindDataHandler::MasterMindDataHandler() : MissionTable(FileNames::ENGINE_MASTER_MIND_DATA) {}
BystandersDataHandler::BystandersDataHandler() : MissionTable(FileNames::ENGINE_BYSTANDER_DATA) {}

const MasterMindOld* MasterMindDataHandler::GetMastermindFromUniqueName(std::string_view name) const {
    for (auto& [id, mastermind] : mData) if (mastermind.MasterMindName == name) return &mastermind;
    return nullptr;
}

// ---- who forgets whom

void HeroDataHandler::SetUpRelations() {
    Forget<MissionLocationDataHandler>(&HeroOld::Locations, {"Removing Location ", " from Hero "});
    Forget<MasterMindDataHandler>(&HeroOld::Masterminds, {"Removing Mastermind ", " from Hero "});
}
void VillainDataHandler::SetUpRelations() {
    Forget<BaddieTagsDataHandler>(&VillainOld::BadiePoolTags, {"baddie Tag ", " Removed from villain "});
}
void HenchmenDataHandler::SetUpRelations() {
    Forget<BaddieTagsDataHandler>(&HenchmanOld::BadiePoolTags, {"baddie Tag ", " Removed from henchmen "});
}
void MasterMindDataHandler::SetUpRelations() {
    Forget<ThemedEventsHandler>(&MasterMindOld::AssociatedTheamedEventsId, {"Removing ThemedEvent ", " from Mastermind "});
    Forget<VillainDataHandler>(&MasterMindOld::BaddiePoolTagsForAssociatedVillains, {"Removing villain ", " from Mastermind "});
    Forget<HenchmenDataHandler>(&MasterMindOld::BaddiePoolTagsForAssociatedHenchmens, {"Removing henchman ", " from Mastermind "});
    for (auto tags : {&MasterMindOld::BadiePoolTags, &MasterMindOld::BaddiePoolTagsForAssociatedVillains,
             &MasterMindOld::BaddiePoolTagsForAssociatedHenchmens})
        Forget<BaddieTagsDataHandler>(tags, {"baddie Tag ", " Removed from Mastermind "});
}
void BystandersDataHandler::SetUpRelations() {
    Forget<ByStanderTagsDataHandler>(&ByStander::BystanderPoolTags, {"Removing bystander pool tag from bystander "});
}

// ---- chores of the tools

static Text randomBaddieTag() {
    auto tags = manager<BaddieTagsDataHandler>();
    return tags ? RandomItem(tags->GetAllBaddieTagValues()) : "";
}

// Each row gets one more tag, the same in all of these lists.
template<class Row> static void addRandomTag(Map<std::string, Row>& rows, std::initializer_list<List<Text> Row::*> lists) {
    for (auto& [id, row] : rows)
        if (auto tag = randomBaddieTag(); !tag.str().empty()) for (auto list : lists) (row.*list).push_back(tag);
}

void VillainDataHandler::AddRandomTags() { addRandomTag(mData, {&VillainOld::BadiePoolTags}); }
void HenchmenDataHandler::AddRandomTags() { addRandomTag(mData, {&HenchmanOld::BadiePoolTags}); }
void MasterMindDataHandler::AddRandomTags() {
    addRandomTag(mData,
        {&MasterMindOld::BadiePoolTags, &MasterMindOld::BaddiePoolTagsForAssociatedVillains,
            &MasterMindOld::BaddiePoolTagsForAssociatedHenchmens});
}

void HeroDataHandler::FillWithTestRows() { mData = {{"Quarrix", HeroOld("Quarrix")}}; }
void VillainDataHandler::FillWithTestRows() { mData = {{"Generic Villain", VillainOld("Generic Villain")}}; }
void HenchmenDataHandler::FillWithTestRows() { mData = {{"Generic Henchmen", HenchmanOld("Generic Henchmen")}}; }
void MasterMindDataHandler::FillWithTestRows() {
    mData = EMPTY;
    for (auto* name : {"Mordrake", "Zorvath", "Supreme Axolan", "Vantor", "Halcyre", "Brevok", "Zedra"}) {
        MasterMindOld mastermind{Text(name)};
        mastermind.BadiePoolTags = mastermind.BaddiePoolTagsForAssociatedVillains = mastermind.BaddiePoolTagsForAssociatedHenchmens = {
            Text(std::string(name) + "_Associated")};
        mData[name] = std::move(mastermind);
    }
}
void BystandersDataHandler::FillWithTestRows() { mData = {{"Noor", ByStander("Noor")}}; }

}
