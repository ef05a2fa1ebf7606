// A table that the makers' tools edit. It is read from resources/MissionsEngine/, answers look-ups, and is written back there. When a row
// goes, other tables forget its key: their relations stand in SetUpRelations, which comes when all tables were read.
//
//   Forget<MissionLocationDataHandler>(&HeroOld::Locations, {"Removing Location ", " from Hero "});
//
// A missing file is an empty table, and the first row that is added makes it. One that can't be read is told with its line, and nothing is
// written over it until it is mended and loaded again. Files are written as people write them: one row a line, below their comment.
#pragma once
#include "engine/core/Map.h"
#include "game/kernel/Manager.h"
#include <algorithm>

namespace Tarnwick::MissionSystem {

struct ItemRemoveEvent { std::string UniqueKey; };

class MissionTableBase : public Component {
public:
    Event<MissionTableBase*, const ItemRemoveEvent&> OnRemoveDataRow;
    // Chores for a tool's inspector. Each is done in the next frame, once.
    bool TestData = false, DebugLoadData = false, AssignRandomTags = false, RefreshSaveData = false;

    bool IsInitialized() const { return mIsInitialized; }
    void Initialize() { Load(); mIsInitialized = true; }
    virtual void SetUpRelations() {}
    void Load();
    void RefreshData() { Initialize(); }
    bool IsSaved() const { return mIsSaved; }                  // false when the last change couldn't be written

    // For who shows any table, whatever its rows are made of.
    std::string FileName() const { return Path() + ".xml"; }
    const engine::Type& RowType() const { return mType->item(); }
    virtual std::vector<std::string> RowIds() const = 0;
    virtual const void* FindRow(const std::string& key) const = 0;             // or none
    virtual void PutRow(const std::string& key, const void* row) = 0;          // none: a new one
    virtual bool RemoveRow(const std::string& key) = 0;
    DESCRIBED(MissionTableBase);

protected:
    MissionTableBase(std::string_view name, const engine::Type& rows) : mName(name), mType(&rows) {}
    void Save() const { Write(Data()); }
    virtual void FillWithTestRows() = 0;
    virtual void AddRandomTags() {}
    virtual const void* Data() const = 0;                      // the rows by key
    void Write(const void* rows) const;

    std::string_view mName;

private:
    void Step(float) override;
    std::string Path() const { return "MissionsEngine/" + std::string(mName); }

    const engine::Type* mType;
    bool mIsInitialized = false, mIsReadable = true;
    mutable bool mIsSaved = true;
};

template<class Row> class MissionTable : public MissionTableBase {
public:
    void EditorSave(const Map<std::string, Row>& table) const { Write(&table); }

    std::vector<std::string> RowIds() const override { return Ids(); }
    const void* FindRow(const std::string& key) const override { return Find(key); }
    void PutRow(const std::string& key, const void* row) override { Put(key, row ? *static_cast<const Row*>(row) : New(key)); }
    bool RemoveRow(const std::string& key) override { return Remove(key); }

protected:
    // The lines in the log: before, the key that went, between, the row's key, after. Without a between they don't name what went.
    struct Said { std::string_view before, between{}, after{}; };

    explicit MissionTable(std::string_view name) : MissionTableBase(name, engine::type_of<Map<std::string, Row>>()) {}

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

    // When a row of that other table goes, `change` forgets its key in each row here, and answers whether it was there.
    template<class Other> void WhenGone(std::function<bool(Row&, const std::string& gone)> change, Said said) {
        auto other = manager<Other>();
        if (!other) return;
        other->OnRemoveDataRow.add(this, [=, this](MissionTableBase*, const ItemRemoveEvent& removed) {
            bool hasChanged = false;
            for (auto& [id, row] : mData) {
                if (!change(row, removed.UniqueKey)) continue;
                hasChanged = true;
                if (said.before.empty()) continue;
                auto gone = said.between.empty() ? "" : removed.UniqueKey + std::string(said.between);
                auto line = std::string(said.before) + gone + id + std::string(said.after);
                said.after.empty() ? logInfo(line) : logWarning(line);             // somebody has to mend that row
            }
            if (hasChanged) Save();
        });
    }
    template<class Other> void Forget(List<Text> Row::* list, Said said) {
        WhenGone<Other>(
            [list](Row& row, const std::string& gone) { return std::erase_if(row.*list, [&](auto& id) { return id == gone; }) > 0; }, said);
    }

    const void* Data() const override { return &mData; }

    Map<std::string, Row> mData;

};

}
