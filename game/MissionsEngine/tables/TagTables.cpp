// The tables of tags for villains and for bystanders.
#include "engine/core/Describe.h"
#include "game/MissionsEngine/tables/MissionTableHandlers.h"
#include "game/persistence/FilePaths.h"

namespace Tarnwick::MissionSystem {

DESCRIBE(BaddieTagsDataHandler, BASE(MissionTableBase))
DESCRIBE(ByStanderTagsDataHandler, BASE(MissionTableBase))

BaddieTagsDataHandler::BaddieTagsDataHandler() : TagsTable(FileNames::BADDIE_TAGS_POOL_DATA) {}
ByStanderTagsDataHandler::ByStanderTagsDataHandler() : TagsTable(FileNames::BYSTANDER_TAGS_POOL_DATA) {}

// ---- a command for developers: replaces all rows with rows for tests

void BaddieTagsDataHandler::FillWithTestRows() {
    mData = {{"Vantor_Associated_Id", "Vantor_Associated"}, {"Halcyre_Associated_Id", "Halcyre_Associated"}};
}
void ByStanderTagsDataHandler::FillWithTestRows() {
    mData = {{"Female_ID", "Female"}, {"Male_ID", "Male"}, {"Short_ID", "Short"}, {"Young_ID", "Young"}};
}

}
