// The covers of old comics that lie hidden in the city, each in five pieces, and how many of them the player has found.
//
//   auto piece = CollectableDataManager::GetRandomCollectablePieceToAward("Cover_Custard");
#pragma once
#include "game/Game.h"
#include <memory>
#include <optional>

ENUM(CollectableGroupType, SimpleCollection, HeroUnlockCollection)
ENUM(Rarity, Common, Rare)

struct CollectableComicBookCover {
    Text ID, Name, Description;
    ::Rarity Rarity{};
    int IssueNumber = 0;
    Text OriginalPrintDate, Title, VariantName;
    List<Text> FeaturedHeroes = EMPTY;
    DESCRIBED(CollectableComicBookCover);
};

struct CollectableGroup {
    Text ID, Name;
    List<Text> Collectables = EMPTY;           // ids of covers
    CollectableGroupType GroupType{};
    Text HeroID;                               // the next two are a HeroUnlockCollection's, which alone puts covers into the world
    List<Text> SpawnDays = EMPTY;              // "Monday"
    DESCRIBED(CollectableGroup);
};

struct CollectablesSaveData {                  // of a cover
    Text UniqueID;
    int CurrentProgress = 0;                   // pieces, up to 5
    List<int> CollectedPieces = EMPTY;         // 0 to 4, as they were found
    bool IsNew = false;                        // complete, and not looked at yet

    explicit CollectablesSaveData(Text id = {}, int progress = 0) : UniqueID(std::move(id)), CurrentProgress(progress) {}
    DESCRIBED(CollectablesSaveData);
};

struct CollectablesSaveDataHolder {
    int LastSpawnDay = 0, LastSpawnMonth = 0, LastSpawnYear = 0;       // no year: covers were never hidden
    List<Text> ActiveCollectables = EMPTY;     // the covers of today's tokens that are still there, one entry each
    List<CollectablesSaveData> Collection = EMPTY;
    DESCRIBED(CollectablesSaveDataHolder);
};

class CollectableDataManager {
public:
    static constexpr int TOTAL_COMIC_SECTIONS = 5;             // pieces of a cover
    static constexpr auto COLLECTABLES_RESOURCES_PATH = "Collectables/CollectableData/";
    static constexpr auto COLLECTABLE_GROUP_RESOURCES_PATH = "Collectables/CollectableGroups/";
    static constexpr auto COLLECTION_FILEPATH = "UserSaveData/CollectionSaveData.xml";
    using Cover = std::shared_ptr<const CollectableComicBookCover>;
    using Group = std::shared_ptr<const CollectableGroup>;

    static void Initialise();                  // reads the player's progress; a first file is written at once
    static void SaveCollectionData();
    static void LoadCollectablesFromScriptables();
    static void LoadCollectableGroupsFromScriptables();

    static const std::vector<Cover>& GetAllCollectables();
    static const std::vector<Group>& GetAllCollectableGroups();
    static Cover GetCollectableByID(const std::string& id);            // or none, with an error

    // A cover without a record has no pieces.
    static bool CollectablesSaveDataContainsKey(const std::string& id);
    static bool GetCollectableIsNew(const std::string& id);
    static void SetCollectableIsNew(const std::string& id, bool isNew);        // and saves
    static int GetCollectableCurrentProgress(const std::string& id);
    static List<int> GetCollectableCollectedPieces(const std::string& id);
    static bool HasUnlockedCollectable(const std::string& id);
    static bool HasNewCollectables();

    // Counts a piece that the player lacks, and takes one of the cover's tokens off today's list. None when the cover is complete.
    static std::optional<int> GetRandomCollectablePieceToAward(const std::string& id);

    // ---- today's tokens
    static bool HasSaveDataInitialised();      // there is a list of them
    static bool ShouldSpawnNewDay();
    static bool ShouldSpawnExistingDay();
    static const List<Text>& GetActiveCollectables();
    static void ClearActiveCollectables();     // and saves
    static void SetActiveCollectables(List<Text> ids);         // for today, and saves
};
