// Writes records in the format of the game's tables (engine/core/RecordXml.h).
#pragma once
#include "generators/Writing.h"

constexpr auto keysInTable = "/*/*/item/key/string";   // XPath

inline void addMember(pugi::xml_node record, const char* member, const std::string& value) {
    record.append_child(member).text().set(value.c_str());
}
// Empty values are left out.
inline void addMembers(pugi::xml_node record, std::initializer_list<std::pair<const char*, std::string>> members) {
    for (auto& [member, value] : members) if (!value.empty()) addMember(record, member, value);
}
inline void addList(pugi::xml_node record, const char* member, const std::vector<std::string>& values, const char* type = "string") {
    auto list = add(record, member);
    for (auto& value : values) addMember(list, type, value);
}

// Adds a record to a list. `derived` is the record's own type, if it derives from `type`.
inline pugi::xml_node addRecord(pugi::xml_node list, const char* type, const std::string& derived = "") {
    return add(list, type, {{"xsi:type", derived}});
}

// Adds an entry to a map, and returns its value: addEntry(levels, "string", "action_use", "int") is the level of the card action_use.
inline pugi::xml_node addEntry(
    pugi::xml_node map, const char* keyType, const std::string& key, const char* type, const std::string& derived = "") {
    auto item = add(map, "item");
    addMember(add(item, "key"), keyType, key);
    return addRecord(add(item, "value"), type, derived);
}

// A file with a map of records by id
class Table {
public:
    Table(const char* type, const char* member)
        : mRecords(add(add(mDocument, type, {{"xmlns:xsi", "http://www.w3.org/2001/XMLSchema-instance"}}), member)) {}
    pugi::xml_node addRow(const std::string& id, const char* type) {
        if (!mIds.insert(id).second) throw std::runtime_error(id + " is there twice. Give one of them another id");
        return addEntry(mRecords, "string", id, type);
    }
    bool contains(const std::string& id) const { return mIds.contains(id); }
    const std::set<std::string>& ids() const { return mIds; }
    const pugi::xml_document& document() const { return mDocument; }

private:
    pugi::xml_document mDocument;
    pugi::xml_node mRecords;
    std::set<std::string> mIds;
};
