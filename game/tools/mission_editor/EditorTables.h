// Describes the tables in resources/MissionsEngine for their editor: characters, places, events and planned comics. Says for each table
// what it contains, and which fields the form for a row has. All tables share the editor's pages, so a new table needs no page of its own.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/tools/mission_editor/MissionEngineDataManager.h"

// Most tables have two ids: one for the form that changes a row (AddOrModify), and one for the list of all rows (View).
ENUM(IMissionEngineDataEditorRightHandPanelIds, None, HeroAddOrModifyData, HeroViewData, MasterMindAddOrModifyData, MasterMindViewData,
    VillainAddOrModifyData, VillainViewData, HenchmenAddOrModifyData, HenchmenViewData, BystandersAddOrModifyData, BystandersViewData,
    MissionLocationsAddOrModifyData, MissionLocationsViewData, ThemesEventsAddOrModifyData = 17, ThemesEventsViewData,
    GeneralEventsAddOrModifyData, GeneralEventsViewData, ComicBookAddOeModifyData, ComicBookViewData, BystanderTagAddOrModifyData,
    BaddieTagAddOrModifyData)
using EditorPanel = IMissionEngineDataEditorRightHandPanelIds;

struct EditorOption {                          // a choice that is offered in a form or a list
    std::string id, text, figure;              // figure: empty if the option isn't a person
};

struct EditorField {
    enum Kind {
        Words, Lines,
        Choice, Choices,                       // the user chooses one row of the tables in `from` (Choice), or several rows (Choices)
        AlterEgo,                              // the person that the hero is in ordinary life, without the cape
        UsedTexts,                             // one of the texts that other rows of the table have in `member`
        // Rows of the tables in `from` that are related to this row in the actor library. `member` is the role that these people have for
        // this row's person (a QuenorWritersToolTag), such as "Henchmen".
        Related,
        Acts                                   // the acts of a planned comic
    } kind;
    const char* member;                        // the member of the row that this field shows; empty if the row is just a text
    const char* label;
    std::vector<EditorPanel> from = {};        // tables whose rows can be chosen; each is given by the id of its form
    // Returns the ids that are offered for this row; null: all. What is chosen already is always offered, too.
    std::vector<std::string> (*offeredOptions)(const void* row) = nullptr;
    const char* needed = "";                   // the member that must have a value before this one can be chosen, such as "HeroId"

    std::vector<std::string> RelatedTo(const std::string& id) const;
    // Relates the actor `other` to the actor `id`, or removes this relation if it exists. `order` decides the place in the list of
    // relations.
    void ToggleRelation(const std::string& id, const std::string& other, const std::vector<std::string>& order) const;
};

struct EditorTable {
    EditorPanel form, view;
    const char *name, *newRowHint;             // texts on the page, such as "Villains" and "villain: name"
    Ref<Tarnwick::MissionSystem::MissionTableBase> (*rows)();
    const char* title;                         // member with a row's title; empty: the row itself is a text; null: the cast has the names
    QuenorWritersToolTag role;                 // role of a new row in the actor library
    std::vector<EditorField> fields;

    bool HasPeople() const { return !title && role != QuenorWritersToolTag::Location; }
    std::string TitleOf(const std::string& id) const;
    EditorOption OptionOf(const std::string& id) const;
    // What the user can choose in this field of the row `id`.
    std::vector<EditorOption> Options(const EditorField&, const std::string& id) const;

    std::vector<EditorOption> PeopleToAdd() const;             // people of the cast who could be in this table, but aren't

    std::string Add(const std::string& name) const;            // adds a row, and a new person to the cast if needed; returns the id
    void Remove(const std::string& id) const;                  // removes the row, and the person from the cast if nothing else needs them
    std::vector<std::string> ReferringRows(const std::string& id) const;       // titles of the rows that refer to the row `id`
    // Returns the titles of stories, rooms and encounters that name the id.
    static std::vector<std::string> StoriesWith(const std::string& id);
};

const std::vector<EditorTable>& EditorTables();
const EditorTable& TableOf(EditorPanel);       // finds a table by its form or its list

// Returns the id, with a number behind it if the id is taken: "Act", "Act2".
template<class Taken> std::string freeId(const std::string& id, const Taken& isTaken) {
    auto free = id;
    for (int number = 2; isTaken(free); ++number) free = id + std::to_string(number);
    return free;
}

// Each of these functions returns a member of a row in any table: a text, a list of texts, or the acts. Null if the row has no such member.
std::string* TextIn(const engine::Type& row, void* record, const char* member);
List<Text>* ListIn(const engine::Type& row, void* record, const char* member);
List<Tarnwick::MissionSystem::IssueAct>* ActsIn(const engine::Type& row, void* record);
