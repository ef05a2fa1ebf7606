// The console command "new": writes a record of the card game with all its members, ready to be filled in and copied into its table.
#include "engine/core/Describe.h"
#include "engine/core/Letters.h"
#include "game/NAS_PickACard/Controller/PickACardDesignerDataManager.h"
#include "game/kernel/StringExtensions.h"
#include "game/tools/debug/DeveloperCommandsManager.h"

using namespace Tarnwick::NASPickACard::Controller;

namespace {

std::shared_ptr<NASPickACardStory> storyWithRuns(const Text& id) {
    auto story = std::make_shared<NASPickACardStory>(id);
    for (auto type : {RunType::General, RunType::Emergency, RunType::Mastermind}) story->AddRun(type, "Run_ID");
    return story;
}

template<class Record> std::shared_ptr<Record> complete(const Text& id) {
    if constexpr (std::is_same_v<Record, NASPickACardStory>) return storyWithRuns(id);
    else if constexpr (std::is_same_v<Record, HeroEffectCard>) return std::make_shared<HeroEffectCard>(id, "", "", 1);
    else if constexpr (std::is_same_v<Record, DialogTextQuip>) return std::make_shared<DialogTextQuip>(id, "");
    else return std::make_shared<Record>(id);
}

// Saves the table to a new file. Returns the file's path, and the resource file that its records belong in.
template<class Table> std::string save(const Table& table) {
    using File = DesignerDataFileBase<Table>;
    return File::SaveData(table) + ". Copy it into resources/" + File::GetSavePath();
}

// Writes a new table with a single record.
template<class Table, class Record> std::string write(DesignedMap<Record> Table::*records, const Text& id) {
    auto table = DesignerDataFileBase<Table>::CreateFirstTimeDesignerData();
    table.*records = {};
    (table.*records)[id.str()] = complete<Record>(id);
    return save(table);
}

// Writes the table of card levels, with the usual levels for all cards.
std::string writeLevels(const Text&) { return save(PickACardDesignerDataManager::GenerateLevelingData()); }

// The tables for which this command can write a record; docs/cards.md describes all tables. `hasCapitals` is true if the ids in the table
// have capital letters. The command has to restore these, because the console turns its input into lower case.
struct Kind { const char* table; bool hasCapitals; std::string (*write)(const Text& id); };
template<auto records> std::string writeTo(const Text& id) { return write(records, id); }
constexpr Kind kinds[] = {
    {"HeroFinisherCardCollection", true, writeTo<&HeroFinisherCardCollection::CardCollection>},
    {"HeroEffectCardCollection", true, writeTo<&VARORAHeroEffectCardCollection::CardCollection>},
    {"WildMultiplierCardCollection", false, writeTo<&WildMultiplierCardCollection::CardCollection>},
    {"MastermindCardCollection", false, writeTo<&MastermindCardCollection::CardCollection>},
    {"NarrativeCardCollection", false, writeTo<&NarrativeCardsCollection::CardCollection>},
    {"HeroDecksCollection", false, writeTo<&HeroDecksCollection::QuenorHeroDecks>},
    {"NASPickACardRunCollection", true, writeTo<&NASPickACardRunCollection::GenericRunCollection>},
    {"NASPickACardStoryCollection", true, writeTo<&NASPickACardStoryCollection::StoryCollection>},
    {"NarrativeDialogCollection", true, writeTo<&NarrativeDialogCollection::DataCollection>},
    {"HeroDialogQuipCollection", true, writeTo<&HeroDialogQuipCollection::DataCollection>},
    {"PACCollectableCollection", true, writeTo<&PACCollectableCollection::DataCollection>},
    {"CardLevelDesignerDataCollection", false, writeLevels},
};

std::string withCapitals(std::string id) {
    for (std::size_t i = 0; i < id.size(); ++i) if (i == 0 || id[i - 1] == '_' || id[i - 1] == '[') id[i] = upperCase(id[i]);
    return id;
}

class NewRecordCommand : public Component, public ICheatCommand {
    std::string GetCommandText() const override { return "new"; }
    std::string Execute(const std::vector<std::string>& args) override {
        auto* kind = args.size() < 3 ? std::end(kinds) : std::ranges::find_if(kinds, [&](auto& each) {
            return StringExtensions::ToUpper(each.table) == StringExtensions::ToUpper(args[1]);
        });
        if (kind == std::end(kinds)) return ExecuteHelp();
        auto id = kind->hasCapitals ? withCapitals(args[2]) : args[2];
        return id + " is written to " + kind->write(id);
    }
    std::string ExecuteHelp() const override {
        std::string all;
        for (auto& kind : kinds) all += "\n   " + std::string(kind.table);
        return "new: e.g.new NASPickACardRunCollection Run_Harbour\n   Writes a record with all its members to a file. The tables are:"
            + all;
    }
    DESCRIBED(NewRecordCommand);
};
DESCRIBE(NewRecordCommand)

}
