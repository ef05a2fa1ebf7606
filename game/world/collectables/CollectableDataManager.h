// The covers of old comics that are hidden in the city, each in five pieces, and the player's progress in finding them.
//
//   auto piece = CollectableDataManager::GetRandomCollectablePieceToAward("Cover_TwoSuns");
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
    List<Text> FeaturedHeroes;
    DESCRIBED(CollectableComicBookCover);
};

struct CollectableGroup {
    Text ID, Name;
    List<Text> Collectables;                   // ids of the covers in this group
    CollectableGroupType GroupType{};
    Text HeroID;
    // Weekdays on which players can find pieces of these covers in the city, such as "Monday". Not used in a SimpleCollection.
    List<Text> SpawnDays;
    DESCRIBED(CollectableGroup);
};

struct CollectablesSaveData {                  // the player's progress with one cover
    Text UniqueID;
    int CurrentProgress = 0;                   // number of collected pieces, up to 5
    List<int> CollectedPieces;                 // numbers of the collected pieces, 0 to 4, in the order of collection
    bool IsNew = false;                        // true if the cover is complete, but the player hasn't looked at it yet

    explicit CollectablesSaveData(Text id = {}, int progress = 0) : UniqueID(std::move(id)), CurrentProgress(progress) {}
    DESCRIBED(CollectablesSaveData);
};

struct CollectablesSaveDataHolder {
    // The last day on which pieces were hidden; year 0: none have been hidden yet.
    int LastSpawnDay = 0, LastSpawnMonth = 0, LastSpawnYear = 0;
    List<Text> ActiveCollectables;             // one entry for each of today's pieces that wasn't found yet: the id of its cover
    List<CollectablesSaveData> Collection;
    DESCRIBED(CollectablesSaveDataHolder);
};

class CollectableDataManager {
public:
    static constexpr int TOTAL_COMIC_SECTIONS = 5;             // number of pieces of a cover
    static constexpr auto COLLECTABLES_RESOURCES_PATH = "Collectables/CollectableData/";
    static constexpr auto COLLECTABLE_GROUP_RESOURCES_PATH = "Collectables/CollectableGroups/";
    static constexpr auto COLLECTION_FILEPATH = "UserSaveData/CollectionSaveData.xml";
    using Cover = std::shared_ptr<const CollectableComicBookCover>;
    using Group = std::shared_ptr<const CollectableGroup>;

    static void Initialise();                  // loads the player's progress, or creates the save file if there is none
    static void SaveCollectionData();
    static void LoadCollectablesFromScriptables();
    static void LoadCollectableGroupsFromScriptables();

    static const std::vector<Cover>& GetAllCollectables();
    static const std::vector<Group>& GetAllCollectableGroups();
    static Cover GetCollectableByID(const std::string& id);            // logs an error and returns null if the id is unknown

    // For a cover without a save record, these functions return false, 0 or an empty list.
    static bool CollectablesSaveDataContainsKey(const std::string& id);
    static bool GetCollectableIsNew(const std::string& id);
    static void SetCollectableIsNew(const std::string& id, bool isNew);        // marks the cover as new or as seen, and saves the progress
    static int GetCollectableCurrentProgress(const std::string& id);
    static List<int> GetCollectableCollectedPieces(const std::string& id);
    static bool HasUnlockedCollectable(const std::string& id);
    static bool HasNewCollectables();

    // Gives the player a random missing piece of the cover, and removes one entry of this cover from the list of today's pieces. Returns
    // the piece, or nothing if the cover is complete. Doesn't save the progress.
    static std::optional<int> GetRandomCollectablePieceToAward(const std::string& id);

    // ---- the pieces that are hidden in the city today
    // True if the game has found a save file when it started, or if the list of today's pieces was set since then.
    static bool HasSaveDataInitialised();
    static bool ShouldSpawnNewDay();           // true only before the first pieces are hidden, and if HasSaveDataInitialised()
    static bool ShouldSpawnExistingDay();      // true if the list of hidden pieces is from today
    static const List<Text>& GetActiveCollectables();
    static void ClearActiveCollectables();     // removes all pieces from the list of today's pieces, and saves the progress
    static void SetActiveCollectables(List<Text> ids);         // sets the covers of today's pieces, and saves them
};
