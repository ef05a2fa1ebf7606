// Hides pieces of old comic covers in the city, for walks without a story (free roam): up to five new pieces a day, only between StartHour
// and EndHour. The scene defines the possible places:
//
//   <object name="Covers"><CollectablesLocation/>
//     <object position="4 0 2"><CollectableSpawnLocation/></object> ...
//
// If the player comes back on the same day, the pieces that weren't found are there again.
#pragma once
#include "engine/space/Collider.h"
#include "game/kernel/VelmoSingleton.h"
#include "game/world/collectables/CollectableDataManager.h"

class CollectableSpawnLocation : public Component { DESCRIBED(CollectableSpawnLocation); };

class CollectablesLocation : public Component {                // belongs on the parent of the spawn locations
    void Created() override;
    DESCRIBED(CollectablesLocation);
};

class CollectableObject : public Component, public ZoneHandler {       // a piece in the street; collected when the hero touches it
public:
    void SetUpCollectable(const std::string& id);          // makes this a piece of the cover with this id, and shows this cover on it
private:
    Ref<Object> ComicCoverImage_;
    void ZoneEntered(Collider&) override;
    void ZoneLeft(Collider&) override {}
    std::string mId;
    DESCRIBED(CollectableObject);
};

class CollectableManager : public VelmoSingleton<CollectableManager> {
public:
    static constexpr int TOTAL_SPAWN_PER_DAY = 5;

    void InitialiseCollectables();             // finds the covers whose pieces can be hidden today
    void SpawnCollectables();                  // hides today's pieces; call it after InitialiseCollectables()

    void CollectSpawnLocations(std::vector<Ref<CollectableSpawnLocation>> locations) { mSpawnLocations = std::move(locations); }
    void PickUpCollectable(const std::string& id);
    bool HasInitialised = false;

private:
    void Started() override { CollectableDataManager::Initialise(); }
    bool IsSpawnTime() const;                  // true between StartHour_ and EndHour_
    void SpawnNewDay();
    void SpawnCollectable(const std::string& id);
    void UpdateSlider() const;

    int StartHour_ = 8, EndHour_ = 20;
    std::vector<Ref<CollectableSpawnLocation>> mSpawnLocations;        // locations in the street where no piece is hidden yet
    std::vector<CollectableDataManager::Cover> mSpawnableCollectables; // covers whose pieces can be hidden today
    DESCRIBED(CollectableManager);
};
