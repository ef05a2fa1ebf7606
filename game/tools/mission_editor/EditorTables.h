// The makers' tables as their editor shows them. A table is a row here: who or what is in it, and which members its form has. So a new one
// costs no class of its own.
#pragma once
#include "game/MissionsEngine/Actor.h"
#include "game/tools/mission_editor/MissionEngineDataManager.h"

// A table's form, and the list of its rows.
ENUM(IMissionEngineDataEditorRightHandPanelIds, None, HeroAddOrModifyData, HeroViewData, MasterMindAddOrModifyData, MasterMindViewData,
    VillainAddOrModifyData, VillainViewData, HenchmenAddOrModifyData, HenchmenViewData, BystandersAddOrModifyData, BystandersViewData,
    MissionLocationsAddOrModifyData, MissionLocationsViewData, ThemesEventsAddOrModifyData = 17, ThemesEventsViewData,
    GeneralEventsAddOrModifyData, GeneralEventsViewData, ComicBookAddOeModifyData, ComicBookViewData, BystanderTagAddOrModifyData,
    BaddieTagAddOrModifyData)
using EditorPanel = IMissionEngineDataEditorRightHandPanelIds;

struct EditorOption {                          // what can be chosen
    std::string id, text, figure;              // none: it has no face
};

struct EditorField {
    enum Kind {
        Words, Lines,
        Choice, Choices,                       // of the rows of other tables
        ByDay,                                 // who a hero is without the cape
        Used,                                  // what other rows say here
        // Of the rows of other tables, who belongs to them in the cast; the member is a QuenorWritersToolTag
        Related,
        Acts                                   // of a comic
    } kind;
    const char* member;                        // of the row; empty: the row itself is a text
    const char* label;
    std::vector<EditorPanel> from = {};        // the forms of those tables
    std::vector<std::string> (*first)(const void* row) = nullptr;              // who belongs to its other choices: they are offered first

    std::vector<std::string> RelatedTo(const std::string& id) const;
    void Relate(const std::string& id, const std::string& other, const std::vector<std::string>& order) const;         // or no longer
};

struct EditorTable {
    EditorPanel form, view;
    const char *name, *one;                    // "Villains"; what a new one asks for, "villain: name"
    Ref<Tarnwick::MissionSystem::MissionTableBase> (*rows)();
    const char* title;                         // the member that names a row; none: who it is in the cast
    QuenorWritersToolTag role;                 // that somebody new has in the cast
    std::vector<EditorField> fields;

    bool HasPeople() const { return !title && role != QuenorWritersToolTag::Location; }
    std::string TitleOf(const std::string& id) const;
    EditorOption OptionOf(const std::string& id) const;
    std::vector<EditorOption> Options(const EditorField&, const std::string& id) const;            // for that row

    std::vector<EditorOption> Others() const;                  // who could be in it, and isn't

    std::string Add(const std::string& name) const;            // a new row, and somebody new in the cast; its id
    void Remove(const std::string& id) const;                  // who is in no table and no story any more leaves the cast, too
    std::vector<std::string> WhoWouldForget(const std::string& id) const;                          // the titles of other tables' rows
    static std::vector<std::string> StoriesWith(const std::string& id);                            // the titles of those that name them
};

const std::vector<EditorTable>& EditorTables();
const EditorTable& TableOf(EditorPanel);       // of a form, or of a list

// The id, or the first number behind it that nobody has: "Act", "Act2".
template<class Taken> std::string freeId(const std::string& id, const Taken& isTaken) {
    auto free = id;
    for (int number = 2; isTaken(free); ++number) free = id + std::to_string(number);
    return free;
}

// A text or a list of texts in a row of any table. None when there is no such member.
std::string* TextIn(const engine::Type& row, void* record, const char* member);
List<Text>* ListIn(const engine::Type& row, void* record, const char* member);
List<Tarnwick::MissionSystem::IssueAct>* ActsIn(const engine::Type& row, void* record);
