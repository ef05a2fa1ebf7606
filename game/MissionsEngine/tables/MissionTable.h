// A table that the developers' tools edit. It is read from resources/MissionsEngine/, and written back there. When a row is removed, its
// key is also removed from the rows of other tables that refer to it. Each table defines these relations in SetUpRelations, which is called
// when all tables have been read.
//
//   RemoveLinksTo<MissionLocationDataHandler>(&HeroOld::Locations, {"Removing Location ", " from Hero "});
//
// A missing file is an empty table; adding the first row creates the file. If a file can't be read, the error is logged with its line, and
// the file isn't overwritten until it is repaired and loaded again. If a file has two rows with the same key, only the first one is loaded.
// Files are easy to edit by hand: one row per line, below the file's comment.
#pragma once
#include "engine/core/Map.h"
#include "game/kernel/Manager.h"
#include <algorithm>

namespace Tarnwick::MissionSystem {

struct ItemRemoveEvent { std::string UniqueKey; };

class MissionTableBase : public Component {
public:
    Event<MissionTableBase*, const ItemRemoveEvent&> OnRemoveDataRow;
    // Commands for developers, who see these members in a tool's inspector. If a member is set to true, its command is executed once, in
    // the next frame.
    bool TestData = false, DebugLoadData = false, AssignRandomTags = false, RefreshSaveData = false;

    bool IsInitialized() const { return mIsInitialized; }
    void Initialize() { Load(); mIsInitialized = true; }
    virtual void SetUpRelations() {}
    void Load();
    void RefreshData() { Initialize(); }
    bool IsSaved() const { return mIsSaved; }                  // false when the last change couldn't be written
    // Says what is wrong in the file, for the person who edits it; empty if it has no mistakes.
    const std::string& Mistake() const { return mMistake; }

    // These functions are for tools that can show any table, whatever the type of its rows.
    std::string FileName() const { return Path() + ".xml"; }
    const engine::Type& RowType() const { return mType->item(); }
    virtual std::vector<std::string> RowIds() const = 0;
    virtual const void* FindRow(const std::string& key) const = 0;             // null if there is no such row
    // Stores a copy of `row` under this key; if `row` is null, stores a new row.
    virtual void PutRow(const std::string& key, const void* row) = 0;
    virtual bool RemoveRow(const std::string& key) = 0;
    DESCRIBED(MissionTableBase);

protected:
    MissionTableBase(std::string_view name, const engine::Type& rows) : mName(name), mType(&rows) {}
    void Save() const { Write(Data()); }
    virtual void FillWithTestRows() = 0;
    virtual void AddRandomTags() {}
    virtual const void* Data() const = 0;                      // returns the Map that contains all rows of the table
    void Write(const void* rows) const;

    std::string_view mName;

private:
    void Step(float) override;
    std::string Path() const { return "MissionsEngine/" + std::string(mName); }

    const engine::Type* mType;
    bool mIsInitialized = false, mIsReadable = true;
    mutable bool mIsSaved = true;
    mutable std::string mMistake;
};

template<class Row> class MissionTable : public MissionTableBase {
public:
    void EditorSave(const Map<std::string, Row>& table) const { Write(&table); }

    std::vector<std::string> RowIds() const override { return Ids(); }
    const void* FindRow(const std::string& key) const override { return Find(key); }
    void PutRow(const std::string& key, const void* row) override { Put(key, row ? *static_cast<const Row*>(row) : New(key)); }
    bool RemoveRow(const std::string& key) override { return Remove(key); }

protected:
    // The texts between the keys in a log message: `before`, the removed key, `between`, the key of the changed row, `after`. If `between`
    // is empty, the message doesn't contain the removed key.
    struct LogParts { std::string_view before, between{}, after{}; };

    // `testRows`: the rows that the command TestData writes
    explicit MissionTable(std::string_view name, Map<std::string, Row> testRows = {})
        : MissionTableBase(name, engine::type_of<Map<std::string, Row>>()), mTestRows(std::move(testRows)) {}

    void FillWithTestRows() override { mData = mTestRows; }

    void Put(const Text& key, Row row) {
        if (key.str().empty()) return logError("A row of " + std::string(mName) + " needs a name");
        mData.erase(key.str());
        mData[key.str()] = std::move(row);
        Save();
    }
    bool Remove(const std::string& key) {
        if (!mData.erase(key)) return false;
        Save();
        OnRemoveDataRow(this, {key});
        return true;
    }
    const Row* Find(const std::string& key) const { return mData.find(key); }
    static Row New(const std::string& key) {
        if constexpr (std::is_same_v<Row, std::string>) return key;
        else if constexpr (std::is_constructible_v<Row, Text>) return Row(Text(key));
        else if constexpr (std::is_constructible_v<Row, Text, Text, Text>) return Row(key, "", "");
        else return Row(key, "", "", "");
    }
    Row FindOrNew(const std::string& key) const { auto* row = Find(key); return row ? *row : Row(); }
    std::vector<std::string> Ids() const {
        std::vector<std::string> ids;
        for (auto& [id, row] : mData) ids.push_back(id);
        return ids;
    }
    std::vector<Row> Rows() const {
        std::vector<Row> rows;
        for (auto& [id, row] : mData) rows.push_back(row);
        return rows;
    }
    std::vector<std::string> IdsWithAnyOf(const std::vector<std::string>& tags, List<Text> Row::* list) const {
        std::vector<std::string> ids;
        for (auto& [id, row] : mData)
            if (std::ranges::any_of(row.*list, [&](auto& tag) { return std::ranges::count(tags, tag.str()); })) ids.push_back(id);
        return ids;
    }

    // When a row of the other table is removed, calls `change` for each row of this table. `change` removes the key from the row, and
    // returns true if the row contained the key.
    template<class Other> void OnRowRemoved(std::function<bool(Row&, const std::string& key)> change, LogParts log) {
        auto other = manager<Other>();
        if (!other) return;
        other->OnRemoveDataRow.add(this, [=, this](MissionTableBase*, const ItemRemoveEvent& removed) {
            bool hasChanged = false;
            for (auto& [id, row] : mData) {
                if (!change(row, removed.UniqueKey)) continue;
                hasChanged = true;
                if (log.before.empty()) continue;
                auto removedKey = log.between.empty() ? "" : removed.UniqueKey + std::string(log.between);
                auto line = std::string(log.before) + removedKey + id + std::string(log.after);
                // Logs a warning if the changed row has to be repaired by hand.
                log.after.empty() ? logInfo(line) : logWarning(line);
            }
            if (hasChanged) Save();
        });
    }
    template<class Other> void RemoveLinksTo(List<Text> Row::* list, LogParts log) {
        OnRowRemoved<Other>(
            [list](Row& row, const std::string& key) { return std::erase_if(row.*list, [&](auto& id) { return id == key; }) > 0; }, log);
    }

    const void* Data() const override { return &mData; }

    Map<std::string, Row> mData;

private:
    const Map<std::string, Row> mTestRows;
};

}
