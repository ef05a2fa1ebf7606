#include "game/world/collectables/CollectableDataManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/resources/Records.h"
#include "game/kernel/DateTimeManager.h"
#include "game/kernel/ListExtensions.h"
#include "game/persistence/SaveFile.h"
#include <algorithm>
#include <set>

DESCRIBE(CollectableComicBookCover, MEMBER(ID), MEMBER(Name), MEMBER(Description), MEMBER(Rarity), MEMBER(IssueNumber),
    MEMBER(OriginalPrintDate), MEMBER(Title), MEMBER(VariantName), MEMBER(FeaturedHeroes))
DESCRIBE(CollectableGroup, MEMBER(ID), MEMBER(Name), MEMBER(Collectables), MEMBER(GroupType), MEMBER(HeroID), MEMBER(SpawnDays))
DESCRIBE(CollectablesSaveData, MEMBER(UniqueID), MEMBER(CurrentProgress), MEMBER(CollectedPieces), MEMBER(IsNew))
DESCRIBE(CollectablesSaveDataHolder, MEMBER(LastSpawnDay), MEMBER(LastSpawnMonth), MEMBER(LastSpawnYear), MEMBER(ActiveCollectables),
    MEMBER(Collection))

namespace {

using Manager = CollectableDataManager;

struct Store {
    explicit Store(World&) {}
    std::vector<Manager::Cover> covers;
    std::vector<Manager::Group> groups;
    CollectablesSaveDataHolder data;
    SaveFile<CollectablesSaveDataHolder> file{data, Manager::COLLECTION_FILEPATH, "CollectableDataManager"};
    bool isLoaded = false, hasTokens = false;
};
Store& store() { return World::current().part<Store>(); }

CollectablesSaveData* find(const std::string& id) {
    auto& all = store().data.Collection;
    auto found = std::ranges::find_if(all, [&](auto& record) { return record.UniqueID == id; });
    return found == all.end() ? nullptr : &*found;
}

bool areUnique(const std::vector<Manager::Cover>& covers) {
    std::set<std::string> ids;
    for (auto& cover : covers)
        if (!ids.insert(cover->ID).second) {
            logError("Two covers have the id " + cover->ID.str() + ". Until they differ, the player's collection isn't loaded or saved");
            return false;
        }
    return true;
}

}

// ---- the save file

void CollectableDataManager::Initialise() {
    auto& s = store();
    auto covers = recordsIn<CollectableComicBookCover>(COLLECTABLES_RESOURCES_PATH);
    s.isLoaded = areUnique(covers);
    s.hasTokens = s.isLoaded && s.file.Load();
    if (!s.isLoaded) return;
    auto& all = s.data.Collection;
    std::erase_if(all, [](auto& record) { return record.UniqueID.empty(); });
    if (all.empty()) for (auto& cover : covers) all.emplace_back(cover->ID);
    if (!s.hasTokens) s.file.Save();
}

// If the save file hasn't been read yet, reads it first: otherwise the player's progress would be overwritten. If two covers have the same
// id by mistake, Initialise doesn't read the file, and nothing is saved.
void CollectableDataManager::SaveCollectionData() {
    if (!store().isLoaded) Initialise();
    if (store().isLoaded) store().file.Save();
}

// ---- covers and groups

void CollectableDataManager::LoadCollectablesFromScriptables() {
    store().covers = recordsIn<CollectableComicBookCover>(COLLECTABLES_RESOURCES_PATH);
}
void CollectableDataManager::LoadCollectableGroupsFromScriptables() {
    store().groups = recordsIn<CollectableGroup>(COLLECTABLE_GROUP_RESOURCES_PATH);
}
const std::vector<Manager::Cover>& CollectableDataManager::GetAllCollectables() { return store().covers; }
const std::vector<Manager::Group>& CollectableDataManager::GetAllCollectableGroups() { return store().groups; }

Manager::Cover CollectableDataManager::GetCollectableByID(const std::string& id) {
    for (auto& cover : store().covers) if (cover->ID == id) return cover;
    logError("Can't find collectable with id: " + id);
    return nullptr;
}

// ---- the player's progress

bool CollectableDataManager::CollectablesSaveDataContainsKey(const std::string& id) { return find(id); }

bool CollectableDataManager::GetCollectableIsNew(const std::string& id) {
    auto* record = find(id);
    return record && record->IsNew;
}

void CollectableDataManager::SetCollectableIsNew(const std::string& id, bool isNew) {
    if (auto* record = find(id)) record->IsNew = isNew;
    SaveCollectionData();
}

int CollectableDataManager::GetCollectableCurrentProgress(const std::string& id) {
    auto* record = find(id);
    return record ? record->CurrentProgress : 0;
}

List<int> CollectableDataManager::GetCollectableCollectedPieces(const std::string& id) {
    auto* record = find(id);
    return record ? record->CollectedPieces : List<int>();
}

bool CollectableDataManager::HasUnlockedCollectable(const std::string& id) {
    return GetCollectableCurrentProgress(id) >= TOTAL_COMIC_SECTIONS
        && std::ranges::any_of(store().covers, [&](auto& cover) { return cover->ID == id; });
}

bool CollectableDataManager::HasNewCollectables() { return std::ranges::any_of(store().data.Collection, &CollectablesSaveData::IsNew); }

std::optional<int> CollectableDataManager::GetRandomCollectablePieceToAward(const std::string& id) {
    auto& data = store().data;
    auto* record = find(id);
    if (!record) record = &data.Collection.emplace_back(id);
    std::vector<int> missing;
    for (int piece = 0; piece < TOTAL_COMIC_SECTIONS; ++piece)
        if (!std::ranges::count(record->CollectedPieces, piece)) missing.push_back(piece);
    if (auto token = std::ranges::find(data.ActiveCollectables, Text(id)); token != data.ActiveCollectables.end())
        data.ActiveCollectables.erase(token);
    if (missing.empty()) return {};
    record->CurrentProgress = std::min(record->CurrentProgress + 1, TOTAL_COMIC_SECTIONS);
    record->CollectedPieces.push_back(RandomItem(missing));
    return record->CollectedPieces.back();
}

// ---- the pieces that are hidden in the city today

bool CollectableDataManager::HasSaveDataInitialised() { return store().hasTokens; }
bool CollectableDataManager::ShouldSpawnNewDay() { return HasSaveDataInitialised() && store().data.LastSpawnYear == 0; }

bool CollectableDataManager::ShouldSpawnExistingDay() {
    auto& last = store().data;
    return HasSaveDataInitialised()
        && DateTimeManager::IsToday(DateTimeManager::Midnight(last.LastSpawnYear, last.LastSpawnMonth, last.LastSpawnDay));
}

const List<Text>& CollectableDataManager::GetActiveCollectables() { return store().data.ActiveCollectables; }

void CollectableDataManager::ClearActiveCollectables() {
    store().data.ActiveCollectables = {};
    store().hasTokens = true;
    SaveCollectionData();
}

void CollectableDataManager::SetActiveCollectables(List<Text> ids) {
    auto today = host().clock.local();
    auto& data = store().data;
    data.ActiveCollectables = std::move(ids);
    data.LastSpawnDay = today.tm_mday;
    data.LastSpawnMonth = today.tm_mon + 1;
    data.LastSpawnYear = today.tm_year + 1900;
    store().hasTokens = true;
    SaveCollectionData();
}
